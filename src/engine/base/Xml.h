#pragma once

#include <memory>
#include <string>
#include <string_view>

namespace pugi {
class xml_document;
}

namespace engine {

enum class XmlNode { None, Declaration, DocumentType, Instruction, Comment, Space, Text, Element, EndElement };

/// Visits a document node by node from its first to its last character, white space and comments included, as the
/// tables' formats ask for. An element without content is followed by its end tag too. Malformed text, and a value that
/// does not convert, end the reading: `Read` answers false from then on and `Error` tells line and cause.
class XmlReader {
public:
    explicit XmlReader(std::string document);
    ~XmlReader();

    bool Read();  // on to the next node; false at the end of the document and after a failure
    bool AtEnd() const { return atEnd; }

    XmlNode Node() const { return node; }
    const std::string& Name() const { return name; }  // of an element, an end tag or an instruction
    const std::string& Text() const { return text; }  // of a text, white space or comment
    bool IsElement(std::string_view wanted) const { return node == XmlNode::Element && name == wanted; }
    bool IsEnd(std::string_view wanted) const { return node == XmlNode::EndElement && name == wanted; }
    int Depth() const { return depth; }  // how many elements are open, the current one included
    int Line() const;                    // where the current node begins, from 1

    bool Has(std::string_view attribute) const;
    std::string Attribute(std::string_view attribute) const;  // empty when missing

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
    struct Tree;
    bool Advance();
    void FailAt(size_t place, const std::string& cause);
    template <class T>
    T Convert(const std::string& from, const std::string& what);

    std::string document;
    std::unique_ptr<Tree> tree;
    XmlNode node = XmlNode::None;
    std::string name, text;
    int depth = 0;
    bool atEnd = false;
    std::string error;
};

/// The text of a document: a declaration, elements indented by 4 blanks, an element with text on one line.
std::string WriteXml(const pugi::xml_document& document);

}  // namespace engine
