#include "engine/base/Xml.h"

#include <algorithm>
#include <charconv>

#include "engine/base/Text.h"

namespace engine {

namespace {

bool IsXmlBlank(char c) {
    return c == ' ' || c == '\t' || c == '\n' || c == '\r';
}

bool IsAllBlank(std::string_view text) {
    return std::ranges::all_of(text, IsXmlBlank);
}

bool EndsName(char c) {
    return IsXmlBlank(c) || std::string_view("<>/=\"'&?!;").find(c) != std::string_view::npos;
}

constexpr std::pair<std::string_view, char> entities[] = {
    {"amp", '&'}, {"lt", '<'}, {"gt", '>'}, {"quot", '"'}, {"apos", '\''}};

/// The character that "&...;" stands for, added to `into`. False when it is unknown.
bool DecodeEntity(std::string_view entity, std::string& into) {
    if (!entity.starts_with('#')) {
        for (const auto& [name, character] : entities)
            if (name == entity) return into += character, true;
        return false;
    }
    entity.remove_prefix(1);
    const int base = entity.starts_with('x') ? 16 : 10;
    if (base == 16) entity.remove_prefix(1);
    unsigned code = 0;
    const auto [end, problem] = std::from_chars(entity.data(), entity.data() + entity.size(), code, base);
    if (problem != std::errc() || end != entity.data() + entity.size()) return false;
    const bool isControl = code < 0x20 && code != '\t' && code != '\n' && code != '\r';
    if (isControl || code > 0x10FFFF || (code >= 0xD800 && code < 0xE000)) return false;
    AppendChar(into, code);
    return true;
}

void Escape(std::string_view from, bool isAttribute, std::string& into) {
    for (char c : from)
        switch (c) {
            case '&':
                into += "&amp;";
                break;
            case '<':
                into += "&lt;";
                break;
            case '>':
                into += "&gt;";
                break;
            case '\r':
                into += "&#13;";
                break;
            case '"':
                into += isAttribute ? "&quot;" : "\"";
                break;
            case '\n':
                into += isAttribute ? "&#10;" : "\n";
                break;
            case '\t':
                into += isAttribute ? "&#9;" : "\t";
                break;
            default:
                if (static_cast<unsigned char>(c) >= 0x20) into += c;  // other control characters have no form in XML
        }
}

}  // namespace

// Reading ------------------------------------------------------------------------------------------------------------

XmlReader::XmlReader(std::string source) : document(std::move(source)) {
    if (document.starts_with("\xEF\xBB\xBF")) begin = at = 3;
}

bool XmlReader::Read() {
    if (!atEnd) Advance();
    return !atEnd;
}

void XmlReader::Fail(const std::string& cause) {
    if (error.empty()) error = Format("line {0}: ", Line()) + cause;
    atEnd = true;
    node = XmlNode::None;
}

int XmlReader::Line() const {
    return 1 + static_cast<int>(std::count(document.begin(), document.begin() + begin, '\n'));
}

void XmlReader::Advance() {
    if (node == XmlNode::EndElement) open.pop_back();
    if (isEmptyElement) {  // its end tag is a node of its own
        isEmptyElement = false;
        node = XmlNode::EndElement;
        attributes.clear();
        return;
    }
    name.clear();
    text.clear();
    attributes.clear();
    begin = at;
    if (at == document.size()) {
        if (!open.empty()) return Fail("element \"" + open.back() + "\" is not closed");
        if (!seenRoot) return Fail("there is no element");
        node = XmlNode::None;
        atEnd = true;
    } else if (document[at] == '<') {
        ReadMarkup();
    } else {
        ReadText();
    }
}

void XmlReader::ReadText() {
    const size_t end = std::min(document.find('<', at), document.size());
    const bool isSpace = IsAllBlank(std::string_view(document).substr(at, end - at));
    if (!isSpace && open.empty()) {
        begin = document.find_first_not_of(" \t\r\n", at);
        return Fail("text outside of the root element");
    }
    if (!Decode(at, end, text, false)) return;
    node = isSpace ? XmlNode::Space : XmlNode::Text;
    at = end;
}

void XmlReader::ReadMarkup() {
    if (StartsWith("<?")) return ReadInstruction();
    if (StartsWith("<!--")) return ReadVerbatim(4, "-->", "comment without end", XmlNode::Comment);
    if (StartsWith("<![CDATA[")) {
        ReadVerbatim(9, "]]>", "CDATA without end", XmlNode::Text);
        if (!Failed() && open.empty()) Fail("text outside of the root element");
        return;
    }
    if (StartsWith("<!DOCTYPE")) return ReadDocumentType();
    ReadTag();
}

void XmlReader::ReadInstruction() {
    const size_t end = FindEnd("?>", at + 2, "instruction without end");
    if (Failed()) return;
    at += 2;
    name = ReadName();
    if (name.empty() || at > end) return Fail("instruction without name");
    if (name == "xml") {
        if (begin != 0 && begin != 3) return Fail("the declaration must come first");
        ReadAttributes();
        if (Failed()) return;
        if (at != end) return Fail("malformed declaration");
        node = XmlNode::Declaration;
    } else {
        SkipBlanks();
        text = document.substr(std::min(at, end), end - std::min(at, end));
        node = XmlNode::Instruction;
    }
    at = end + 2;
}

/// What stands between two marks, whatever it is. The first one has so many characters.
void XmlReader::ReadVerbatim(size_t mark, std::string_view endMark, const char* cause, XmlNode kind) {
    const size_t start = at + mark, end = FindEnd(endMark, start, cause);
    if (Failed()) return;
    text = document.substr(start, end - start);
    node = kind;
    at = end + endMark.size();
}

void XmlReader::ReadDocumentType() {
    if (seenRoot) return Fail("document type after the root element began");
    int brackets = 0;
    for (char quote = 0; at < document.size(); ++at) {
        const char c = document[at];
        if (quote) {
            if (c == quote) quote = 0;
        } else if (c == '"' || c == '\'') {
            quote = c;
        } else if (c == '[') {
            ++brackets;
        } else if (c == ']') {
            --brackets;
        } else if (c == '>' && brackets <= 0) {
            break;
        }
    }
    if (at == document.size()) return Fail("document type without end");
    ++at;
    node = XmlNode::DocumentType;
}

void XmlReader::ReadTag() {
    const bool isEnd = StartsWith("</");
    at += isEnd ? 2 : 1;
    name = ReadName();
    if (name.empty()) return Fail("\"<\" without a name");
    if (isEnd) {
        SkipBlanks();
        if (open.empty() || open.back() != name) return Fail("end of \"" + name + "\", which is not open here");
        if (!StartsWith(">")) return Fail("malformed end of \"" + name + "\"");
        ++at;
        node = XmlNode::EndElement;
        return;
    }
    if (open.empty() && seenRoot) return Fail("a second root element, \"" + name + "\"");
    ReadAttributes();
    if (Failed()) return;
    isEmptyElement = StartsWith("/>");
    if (!isEmptyElement && !StartsWith(">")) return Fail("malformed tag \"" + name + "\"");
    at += isEmptyElement ? 2 : 1;
    open.push_back(name);
    seenRoot = true;
    node = XmlNode::Element;
}

void XmlReader::ReadAttributes() {
    while (true) {
        const size_t before = at;
        SkipBlanks();
        if (at == document.size() || EndsName(document[at])) return;
        const std::string attribute = ReadName();
        if (attribute.empty() || before + attribute.size() == at) return Fail("malformed attribute");
        SkipBlanks();
        if (!StartsWith("=")) return Fail("attribute \"" + attribute + "\" without value");
        ++at;
        SkipBlanks();
        const char quote = at < document.size() ? document[at] : 0;
        if (quote != '"' && quote != '\'') return Fail("attribute \"" + attribute + "\" without quotes");
        const size_t end = document.find(quote, at + 1);
        if (end == std::string::npos) return Fail("attribute \"" + attribute + "\" without end");
        if (Has(attribute)) return Fail("attribute \"" + attribute + "\" stands twice");
        std::string value;
        if (!Decode(at + 1, end, value, true)) return;
        attributes.emplace_back(attribute, std::move(value));
        at = end + 1;
    }
}

std::string XmlReader::ReadName() {
    const size_t from = at;
    if (at < document.size() && std::string_view("0123456789-.").find(document[at]) != std::string_view::npos)
        return "";
    while (at < document.size() && !EndsName(document[at]))
        ++at;
    return document.substr(from, at - from);
}

bool XmlReader::Decode(size_t from, size_t to, std::string& into, bool isAttribute) {
    for (size_t i = from; i < to; ++i) {
        const char c = document[i];
        if (c == '&') {
            const size_t end = document.find(';', i);
            if (end >= to || !DecodeEntity(std::string_view(document).substr(i + 1, end - i - 1), into))
                return Fail("unknown entity after \"&\""), false;
            i = end;
        } else if (c == '<') {
            return Fail("\"<\" in an attribute"), false;
        } else if (c == '\r') {  // every line end reads as one line feed
            if (i + 1 == to || document[i + 1] != '\n') into += isAttribute ? ' ' : '\n';
        } else if (IsXmlBlank(c)) {
            into += isAttribute ? ' ' : c;
        } else if (static_cast<unsigned char>(c) < 0x20) {
            return Fail("a control character"), false;
        } else {
            into += c;
        }
    }
    return true;
}

bool XmlReader::StartsWith(std::string_view mark) const {
    return std::string_view(document).substr(at).starts_with(mark);
}

size_t XmlReader::FindEnd(std::string_view mark, size_t from, const char* cause) {
    const size_t end = document.find(mark, from);
    if (end == std::string::npos) Fail(cause);
    return end;
}

void XmlReader::SkipBlanks() {
    while (at < document.size() && IsXmlBlank(document[at]))
        ++at;
}

bool XmlReader::Has(std::string_view attribute) const {
    return std::ranges::any_of(attributes, [&](const auto& each) { return each.first == attribute; });
}

std::string XmlReader::Attribute(std::string_view attribute) const {
    for (const auto& [each, value] : attributes)
        if (each == attribute) return value;
    return {};
}

std::string XmlReader::Content() {
    if (node != XmlNode::Element) return {};
    const int depth = Depth();
    const size_t from = at;
    std::string content;
    bool hasChildren = false;
    while (Read()) {
        if (node == XmlNode::EndElement && Depth() == depth) break;
        if (node == XmlNode::Element) hasChildren = true;
        if (!hasChildren && node != XmlNode::Comment && node != XmlNode::Instruction) content += text;
    }
    if (Failed()) return {};
    return hasChildren ? document.substr(from, begin - from) : content;
}

std::string XmlReader::Inner() {
    std::string content = Content();
    Read();
    return content;
}

void XmlReader::Skip() {
    const int depth = Depth();
    while (!(node == XmlNode::EndElement && Depth() == depth) && Read()) {
    }
}

bool XmlReader::NextChild(int depth) {
    while (Read() && !(node == XmlNode::EndElement && Depth() == depth))
        if (node == XmlNode::Element && Depth() == depth + 1) return true;
    return false;
}

template <class T>
T XmlReader::Convert(const std::string& from, const std::string& what) {
    T value{};
    bool converts = false;
    if constexpr (std::is_same_v<T, std::string>) {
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

// Writing ------------------------------------------------------------------------------------------------------------

XmlWriter::XmlWriter() : document(R"(<?xml version="1.0" encoding="utf-8"?>)") {}

void XmlWriter::CloseTag() {
    if (open.empty() || !open.back().tagOpen) return;
    document += '>';
    open.back().tagOpen = false;
}

void XmlWriter::Start(std::string_view name) {
    CloseTag();
    const bool besideText = !open.empty() && open.back().hasText;  // there white space would change the text
    if (!open.empty()) open.back().hasChildren = true;
    if (!besideText) document.append("\n").append(open.size() * 4, ' ');
    document.append("<").append(name);
    open.push_back({std::string(name), true, false, false});
}

void XmlWriter::Attribute(std::string_view name, std::string_view value) {
    if (open.empty() || !open.back().tagOpen) return;
    document.append(" ").append(name).append("=\"");
    Escape(value, true, document);
    document += '"';
}

void XmlWriter::Text(std::string_view text) {
    if (open.empty()) return;
    CloseTag();
    open.back().hasText = true;
    Escape(text, false, document);
}

void XmlWriter::End() {
    if (open.empty()) return;
    const Level level = std::move(open.back());
    open.pop_back();
    if (level.tagOpen) {
        document += " />";
        return;
    }
    if (level.hasChildren && !level.hasText) document.append("\n").append(open.size() * 4, ' ');
    document.append("</").append(level.name).append(">");
}

void XmlWriter::Element(std::string_view name, std::string_view text) {
    Start(name);
    Text(text);
    End();
}

const std::string& XmlWriter::Document() {
    while (!open.empty())
        End();
    return document;
}

}  // namespace engine
