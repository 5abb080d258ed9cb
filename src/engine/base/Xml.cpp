/*
 * Parses a whole XML text at once with pugixml, then walks the tree as a stream of nodes and adds
 * the end tags that the tree does not hold. Each step is a `Read`, which leaves the work to
 * `Advance`; `Skip` and `NextChild` repeat it and find their place by `depth`. The first failure
 * is kept with its line and ends the reading for good. `WriteXml` goes the other way, from a
 * pugixml document to text.
 */
#include "engine/base/Xml.h"

#include <algorithm>
#include <pugixml.hpp>
#include <sstream>

#include "engine/base/Text.h"

namespace engine {

/// The document as a whole, and where the reader stands in it.
struct XmlReader::Tree {
    pugi::xml_document document;
    pugi::xml_parse_result result;  // of malformed text it holds what stands before the mistake
    pugi::xml_node at;
};

static XmlNode KindOf(const pugi::xml_node& node) {
    switch (node.type()) {
        case pugi::node_element:
            return XmlNode::Element;
        case pugi::node_pcdata:
            // Blank text between tags counts as space and may stand outside of the root element;
            // CDATA is text even when blank.
            return Trim(node.value()).empty() ? XmlNode::Space : XmlNode::Text;
        case pugi::node_cdata:
            return XmlNode::Text;
        case pugi::node_comment:
            return XmlNode::Comment;
        case pugi::node_pi:
            return XmlNode::Instruction;
        case pugi::node_declaration:
            return XmlNode::Declaration;
        case pugi::node_doctype:
            return XmlNode::DocumentType;
        default:
            return XmlNode::None;
    }
}

/// Whether nothing stands behind the node.
static bool IsLast(pugi::xml_node node) {
    // Climbs through the ancestors, since something may still follow one of them. Children are not
    // looked at: `Advance` asks only when it has found no next node.
    for (; node; node = node.parent())
        if (node.next_sibling()) return false;
    return true;
}

XmlReader::XmlReader(std::string source) : document(std::move(source)), tree(std::make_unique<Tree>()) {
    if (document.starts_with("\xEF\xBB\xBF")) document.erase(0, 3);
    // White space is kept as nodes. As a fragment, a document with stray text or without any
    // element parses too, so `Advance` checks for both itself.
    constexpr unsigned flags = pugi::parse_full | pugi::parse_ws_pcdata | pugi::parse_fragment;
    tree->result = tree->document.load_buffer(document.data(), document.size(), flags, pugi::encoding_utf8);
}
XmlReader::~XmlReader() = default;

bool XmlReader::Read() {
    if (!atEnd && !Advance()) {
        atEnd = true;
        node = XmlNode::None;
    }
    return !atEnd;
}

/// False at the end of the document. What stands before a mistake has been read by then, but ends of elements that are
/// open there never come.
bool XmlReader::Advance() {
    pugi::xml_node& at = tree->at;
    // An end tag has no node of its own: `at` is then still the element, and its sibling comes
    // next, not its first child again.
    const pugi::xml_node next = !at                        ? tree->document.first_child()
                                : node == XmlNode::Element ? at.first_child()
                                                           : at.next_sibling();
    // The depth falls only on the step after the end tag, so start and end tag of an element show
    // the same depth. `Skip` and `NextChild` rely on this, and so does the check for text behind
    // the root.
    if (node == XmlNode::EndElement) --depth;
    const bool leaves = !next && at && (node == XmlNode::Element || at.parent() != tree->document);
    // Must come before the end tags are made up: where the parser gave up, the open elements would
    // otherwise look properly closed.
    if (!next && !tree->result && IsLast(at)) {
        const pugi::xml_node around = node == XmlNode::Element ? at : at.parent();
        const bool isOpen = tree->result.status == pugi::status_end_element_mismatch;
        FailAt(static_cast<size_t>(tree->result.offset),
               isOpen ? Format("element \"{0}\" is not closed", around.name()) : tree->result.description());
        return false;
    }
    if (leaves) {
        if (node != XmlNode::Element) at = at.parent();
        node = XmlNode::EndElement;
        name = at.name();
        text.clear();
        return true;
    }
    if (!next) {
        if (!tree->document.document_element()) FailAt(document.size(), "there is no element");
        return false;
    }
    at = next;
    node = KindOf(at);
    name = at.name();
    text = at.value();
    if (node == XmlNode::Element) ++depth;
    // `depth` is 0 both before the root element and, after the decrement above, behind it.
    if (node == XmlNode::Text && depth == 0) Fail("text outside of the root element");
    if (node == XmlNode::Element && depth == 1 && at != tree->document.document_element())
        Fail("a second root element");
    return !Failed();
}

void XmlReader::Fail(const std::string& cause) {
    FailAt(static_cast<size_t>(std::max<ptrdiff_t>(0, tree->at.offset_debug())), cause);
}

void XmlReader::FailAt(size_t place, const std::string& cause) {
    const auto end = document.begin() + static_cast<ptrdiff_t>(std::min(place, document.size()));
    // A later failure does not replace the first. The cause is appended and not made part of the
    // pattern, so braces in it stay as they are.
    if (error.empty()) error = Format("line {0}: ", 1 + std::count(document.begin(), end, '\n')) + cause;
    atEnd = true;
    node = XmlNode::None;
}

int XmlReader::Line() const {
    // On an end tag `at` is the element itself, so the line is that of its start tag.
    const ptrdiff_t place = std::max<ptrdiff_t>(0, tree->at.offset_debug());
    return 1 + static_cast<int>(std::count(document.begin(), document.begin() + place, '\n'));
}

bool XmlReader::Has(std::string_view attribute) const {
    return node == XmlNode::Element && tree->at.attribute(std::string(attribute).c_str());
}

std::string XmlReader::Attribute(std::string_view attribute) const {
    return node == XmlNode::Element ? tree->at.attribute(std::string(attribute).c_str()).value() : "";
}

std::string XmlReader::Content() {
    if (node != XmlNode::Element) return {};
    const pugi::xml_node element = tree->at;
    // With child elements, all parts are printed as markup, comments and escapes included. Without
    // them, only text and CDATA are joined, unescaped: "a &amp; b" gives "a & b".
    const bool hasChildren = element.find_child([](const pugi::xml_node& e) { return e.type() == pugi::node_element; });
    std::ostringstream content;
    for (const pugi::xml_node& part : element)
        if (hasChildren)
            part.print(content, "", pugi::format_raw | pugi::format_no_declaration);
        else if (part.type() == pugi::node_pcdata || part.type() == pugi::node_cdata)
            content << part.value();
    Skip();
    // A mistake met on the way to the end tag means that the content was cut short, so none of it
    // is returned.
    return Failed() ? std::string() : content.str();
}

std::string XmlReader::Inner() {
    std::string content = Content();
    Read();
    return content;
}

void XmlReader::Skip() {
    // Nested elements of the same name lie deeper and do not end the loop. On an end tag nothing
    // moves; on a text inside an element the reader goes to that element's end tag.
    const int own = depth;
    while (!(node == XmlNode::EndElement && depth == own) && Read()) {
    }
}

bool XmlReader::NextChild(int parent) {
    // Reads before it looks, so the reader must not yet stand on the parent's end tag, or it would
    // run on behind it. Grandchildren are passed over because their depth is higher.
    while (Read() && !(node == XmlNode::EndElement && depth == parent))
        if (node == XmlNode::Element && depth == parent + 1) return true;
    return false;
}

template <class T>
T XmlReader::Convert(const std::string& from, const std::string& what) {
    T value{};
    bool converts = false;
    if constexpr (std::is_same_v<T, std::string>) {
        // Text is returned as it is, blanks included. The check for bool has to precede the one
        // for integers, as bool counts as integral too.
        return from;
    } else if constexpr (std::is_same_v<T, bool>) {
        converts = ReadBool(from, value);
    } else if constexpr (std::is_integral_v<T>) {
        converts = ReadInt(from, value);
    } else {
        converts = ReadFloat(from, value);
    }
    if (!converts && !Failed()) Fail(what + " cannot be \"" + from.substr(0, 80) + "\"");
    return converts ? value : T{};
}

template <class T>
T XmlReader::ContentAs() {
    const std::string element = name;
    return Convert<T>(Content(), element);
}

template <class T>
T XmlReader::AttributeAs(std::string_view attribute) {
    // Being missing is a failure even for a string; for an optional attribute, ask `Has` first.
    if (!Has(attribute)) {
        Fail(name + " has no attribute \"" + std::string(attribute) + "\"");
        return {};
    }
    return Convert<T>(Attribute(attribute), std::string(attribute));
}

#define FOR(T)                            \
    template T XmlReader::ContentAs<T>(); \
    template T XmlReader::AttributeAs<T>(std::string_view);
FOR(int8_t)
FOR(uint8_t)
FOR(int16_t)
FOR(uint16_t)
FOR(int32_t)
FOR(uint32_t)
FOR(int64_t)
FOR(uint64_t)
FOR(float)
FOR(double)
FOR(bool)
FOR(std::string)
#undef FOR

std::string WriteXml(const pugi::xml_document& document) {
    std::ostringstream text;
    text << R"(<?xml version="1.0" encoding="utf-8"?>)" << '\n';
    // The flag leaves out pugixml's default declaration, since the line above has written one that
    // names the encoding.
    document.save(text, "    ", pugi::format_default | pugi::format_no_declaration, pugi::encoding_utf8);
    std::string written = text.str();
    if (written.ends_with('\n')) written.pop_back();
    return written;
}

}  // namespace engine
