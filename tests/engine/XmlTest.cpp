/*
 * Checks the XML reader and writer from the outside. The tests feed short documents to an
 * XmlReader and gather what it yields into strings, so one comparison covers the kind, the order
 * and the content of many nodes. A loop over Read() ends both at the end of the document and at an
 * error, and Failed() and Error() tell the two apart. Value conversions report through the same
 * error state. The last test closes the circle: it writes a pugixml tree and reads the text back.
 */
#include "engine/base/Xml.h"

#include <gtest/gtest.h>

#include <cmath>
#include <pugixml.hpp>

using engine::XmlNode;
using engine::XmlReader;

namespace {

/// The document's nodes as one text: "<a x=1" element, "/a" end tag, "'text'", "_" white space, "!" comment.
std::string Walk(const std::string& document) {
    XmlReader reader(document);
    std::string walk;
    while (reader.Read()) {
        switch (reader.Node()) {
            case XmlNode::Element:
                walk += "<" + reader.Name();
                // Attributes are asked for by name, so the walk lists them in this order whatever
                // the document's order is, and an attribute with another name would not show up.
                for (const std::string name : {"x", "y", "이름"})
                    if (reader.Has(name)) walk += " " + name + "=" + reader.Attribute(name);
                break;
            case XmlNode::EndElement:
                walk += "/" + reader.Name();
                break;
            case XmlNode::Text:
                walk += "'" + reader.Text() + "'";
                break;
            case XmlNode::Space:
                walk += "_";
                break;
            case XmlNode::Comment:
                walk += "!";
                break;
            // The XML declaration and the document type end up here, which is why both are "?" in
            // the expected walks.
            default:
                walk += "?";
                break;
        }
        walk += ' ';
    }
    // An error replaces the walk gathered so far, so the malformed cases can test how the returned
    // text begins.
    return reader.Failed() ? reader.Error() : walk;
}

}  // namespace

TEST(Xml, VisitsEveryNode) {
    // Each token is followed by a blank. "<a/>" gives a start and an end, just like "<a></a>", and
    // a byte order mark gives nothing. A raw line break in an attribute becomes a blank, hence the
    // two blanks after "y=a<A": one is the value's, one the separator. CDATA stays a text of its
    // own, "\r\n" arrives as "\n", and of two attributes with the same name the first counts.
    const std::pair<const char*, const char*> cases[] = {
        {"<a/>", "<a /a "},
        {"\xEF\xBB\xBF<?xml version=\"1.0\"?>\n<a> <b/></a>\n", "? _ <a _ <b /b /a _ "},
        {"<!DOCTYPE a [<!ELEMENT a \">\">]><!-- <x> --><a x='1' y = \"a&lt;&#x41;\n\"/>", "? ! <a x=1 y=a<A  /a "},
        {"<a>1 &amp; 2&#10;</a>", "<a '1 & 2\n' /a "},
        {"<a>x<![CDATA[<b>&]]>\r\ny</a >", "<a 'x' '<b>&' '\ny' /a "},
        {"<한글 이름='값'/>", "<한글 이름=값 /한글 "},
        {"<a x='1' x='2'>& &unknown;</a>", "<a x=1 '& &unknown;' /a "},  // taken as it stands
    };
    for (const auto& [document, walk] : cases)
        EXPECT_EQ(Walk(document), walk) << document;
}

TEST(Xml, MalformedTextFailsWithItsLine) {
    const std::pair<const char*, const char*> cases[] = {
        {"", "line 1: "},
        {"<a>\n<b>\n</a>", "line 3: "},
        {"<a>\n", "line 1: "},
        {"<a/>\n<b/>", "line 2: "},
        {"<a/>\n<b/>x", "line 2: "},
        {"x<a/>", "line 1: "},
        {"<a x=1/>", "line 1: "},
        {"<a x='1'y='2'/>", "line 1: "},
        {"<a x='1/>", "line 1: "},
        {"<a", "line 1: "},
        {"<", "line 1: "},
        {"<a><!-- </a>", "line 1: "},
        {"<?xml version='1.0'", "line 1: "},
        {"<!DOCTYPE a [", "line 1: "},
    };
    for (const auto& [document, start] : cases)
        EXPECT_TRUE(Walk(document).starts_with(start)) << document << " -> " << Walk(document);
}

TEST(Xml, ContentStaysOnTheEndTagAndInnerLosesTheNextNode) {
    // Content() stops on the element's end tag, so the next Read() meets whatever follows. Inner()
    // already stands on the node behind the end tag, and the loop's Read() then steps over it.
    // After r0 that is the start of r1, so "10" is lost; after r1 there is a line break to lose,
    // so r2 is still found.
    const char* rows = "<t><r0>01</r0><r1>10</r1>\n<r2/></t>";
    XmlReader each(rows);
    std::string read;
    while (each.Read())
        if (each.Depth() == 2 && each.Node() == XmlNode::Element) read += each.Content() + ";";
    EXPECT_EQ(read, "01;10;;");

    XmlReader blind(rows);
    read.clear();
    while (blind.Read())
        if (blind.Depth() == 2 && blind.Node() == XmlNode::Element) read += blind.Inner() + ";";
    EXPECT_EQ(read, "01;;");  // "r1" stood right behind the end tag
}

TEST(Xml, ContentOfElementsWithChildrenIsMarkup) {
    // A child element turns the content into markup, with comments and entities left as written.
    // Without one it is plain text: the comment is dropped and "&gt;" becomes ">".
    XmlReader reader("<a> x<!-- y -->&gt;<b>1</b>&lt; </a>");
    reader.Read();
    EXPECT_EQ(reader.Content(), " x<!-- y -->&gt;<b>1</b>&lt; ");
    XmlReader text("<a> x<!-- y -->&gt;</a>");
    text.Read();
    EXPECT_EQ(text.Content(), " x>");
}

TEST(Xml, ValuesConvertOrFailTheReading) {
    // Blanks around a number are ignored, and both ends of the ranges fit: -128 for int8_t,
    // 4294967295 for uint32_t. ContentAs() leaves the reader on the end tag, so a single Read()
    // reaches the next sibling.
    XmlReader good("<a i=' -128 ' f='INF'><b>1.5e2</b><c>true</c><d>4294967295</d></a>");
    good.Read();
    EXPECT_EQ(good.AttributeAs<int8_t>("i"), -128);
    EXPECT_TRUE(std::isinf(good.AttributeAs<float>("f")));
    good.Read();
    EXPECT_EQ(good.ContentAs<float>(), 150);
    good.Read();
    EXPECT_TRUE(good.ContentAs<bool>());
    good.Read();
    EXPECT_EQ(good.ContentAs<uint32_t>(), 4294967295u);
    EXPECT_FALSE(good.Failed());

    for (const char* content : {"", "128", "1.5", "x", "<n>1</n>", "1 2"}) {
        XmlReader bad("<a>\n<b>" + std::string(content) + "</b></a>");
        // Starts at 1 so that the 0 expected below must come from the failed conversion.
        int8_t value = 1;
        while (bad.Read())
            if (bad.IsElement("b")) value = bad.ContentAs<int8_t>();
        EXPECT_EQ(value, 0) << content;
        EXPECT_TRUE(bad.Error().starts_with("line 2: b ")) << bad.Error();
        // A failed conversion ends the reading for good, so a caller's loop stops by itself and
        // may check for errors once, after it.
        EXPECT_FALSE(bad.Read());
    }
    XmlReader missing("<a/>");
    missing.Read();
    // Asking for the value of a missing attribute is an error even for a string; Has() is the
    // question that does no harm.
    missing.AttributeAs<std::string>("x");
    EXPECT_TRUE(missing.Failed());
}

TEST(Xml, SkipLeavesTheElement) {
    XmlReader reader("<a><b><b/>x</b><c/></a>");
    std::string names;
    while (reader.Read()) {
        // Skip() stops on the end tag of the outer b, whose name is the one "b" in the result. The
        // inner b of the same name doesn't end it early.
        if (reader.IsElement("b")) reader.Skip();
        names += reader.Name() + " ";
    }
    EXPECT_EQ(names, "a b c c a ");
}

TEST(Xml, WritesWhatItReads) {
    pugi::xml_document written;
    pugi::xml_node data = written.append_child("Data");
    data.append_child("REFCode").text() = -1;
    pugi::xml_node info = data.append_child("TileInfo");
    info.append_attribute("X") = 3;
    // The line break has to be written as "&#10;", because a raw one would come back as a blank.
    // Quotes are escaped in attributes but stay as they are in text, as Row1 shows.
    info.append_attribute("Y") = "<\"&\n";
    info.append_child("Row0").text() = "010";
    info.append_child("Row1").text() = "<&>\"";
    info.append_child("Empty");
    const std::string document = engine::WriteXml(written);
    EXPECT_EQ(document, R"(<?xml version="1.0" encoding="utf-8"?>
<Data>
    <REFCode>-1</REFCode>
    <TileInfo X="3" Y="&lt;&quot;&amp;&#10;">
        <Row0>010</Row0>
        <Row1>&lt;&amp;&gt;"</Row1>
        <Empty />
    </TileInfo>
</Data>)");
    XmlReader reader(document);
    std::string read;
    while (reader.Read()) {
        if (reader.IsElement("TileInfo")) read += reader.Attribute("Y");
        if (reader.IsElement("Row1")) read += reader.Content();
    }
    // Adding the error text makes a failed reading fail the comparison as well.
    EXPECT_EQ(read + reader.Error(), "<\"&\n<&>\"");
}
