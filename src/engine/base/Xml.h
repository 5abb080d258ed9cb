#pragma once

#include <string>
#include <string_view>
#include <utility>
#include <vector>

namespace engine {

enum class XmlNode { None, Declaration, DocumentType, Instruction, Comment, Space, Text, Element, EndElement };

/// Visits a document node by node from its first to its last character, white space and comments included. An element
/// without content is followed by its end tag too. Malformed text, and a value that does not convert, end the reading:
/// `Read` answers false from then on and `Error` tells line and cause.
class XmlReader {
public:
    explicit XmlReader(std::string document);

    bool Read();  // on to the next node; false at the end of the document and after a failure
    bool AtEnd() const { return atEnd; }

    XmlNode Node() const { return node; }
    const std::string& Name() const { return name; }  // of an element, an end tag or an instruction
    const std::string& Text() const { return text; }  // of a text, white space or comment
    bool IsElement(std::string_view wanted) const { return node == XmlNode::Element && name == wanted; }
    bool IsEnd(std::string_view wanted) const { return node == XmlNode::EndElement && name == wanted; }
    int Depth() const { return static_cast<int>(open.size()); }  // how many elements are open, the current one included
    int Line() const;                                            // where the current node begins, from 1

    bool Has(std::string_view attribute) const;
    std::string Attribute(std::string_view attribute) const;  // empty when missing
    const std::vector<std::pair<std::string, std::string>>& Attributes() const { return attributes; }

    /// The current element's whole content as text; child elements appear in it as markup. The reader then stands on
    /// the element's end tag, so a loop of `Read` misses nothing.
    std::string Content();
    /// The same, but the reader then stands on the node after the end tag: whoever calls `Read` next never sees that
    /// node.
    std::string Inner();

    /// Content and attribute as a value: integers of 8 to 64 bits, float, double, bool, std::string, in XML Schema
    /// forms. What does not convert or is out of range fails the reading; so does a missing attribute.
    template <class T>
    T ContentAs();
    template <class T>
    T AttributeAs(std::string_view attribute);

    /// Leaves the current element: the reader then stands on its end tag.
    void Skip();
    /// On to the next child of an element, told by its depth; false on the element's end tag and after a failure.
    /// Children that nobody has read are passed over:
    ///     for (const int list = reader.Depth(); reader.NextChild(list);) ...
    bool NextChild(int depth);

    void Fail(const std::string& cause);  // the first failure counts
    bool Failed() const { return !error.empty(); }
    const std::string& Error() const { return error; }  // "line 12: ..."

private:
    void Advance();
    void ReadMarkup();
    void ReadInstruction();
    void ReadVerbatim(size_t mark, std::string_view endMark, const char* cause, XmlNode kind);
    void ReadDocumentType();
    void ReadTag();
    void ReadText();
    void ReadAttributes();
    std::string ReadName();
    bool Decode(size_t from, size_t to, std::string& into, bool isAttribute);
    bool StartsWith(std::string_view mark) const;
    size_t FindEnd(std::string_view mark, size_t from, const char* cause);
    void SkipBlanks();
    template <class T>
    T Convert(const std::string& from, const std::string& what);

    std::string document;
    size_t begin = 0, at = 0;  // of the current node; where the next one begins
    XmlNode node = XmlNode::None;
    std::string name, text;
    std::vector<std::pair<std::string, std::string>> attributes;
    std::vector<std::string> open;
    bool atEnd = false, seenRoot = false;
    bool isEmptyElement = false, closes = false;  // `closes`: the current end tag's element leaves `open` next
    std::string error;
};

/// Writes a document: declaration, elements indented by 4 blanks, an element with text on one line.
class XmlWriter {
public:
    XmlWriter();  // begins with the declaration: version 1.0, UTF-8

    void Start(std::string_view name);
    void Attribute(std::string_view name, std::string_view value);  // right after `Start`
    void Text(std::string_view text);
    void End();
    void Element(std::string_view name, std::string_view text);  // all three in one

    const std::string& Document();  // complete: what is still open is closed

private:
    void CloseTag();

    std::string document;
    struct Level {
        std::string name;
        bool tagOpen, hasText, hasChildren;
    };
    std::vector<Level> open;
};

}  // namespace engine
