/*
 * Checks how a property tree is filled from an XML file and written back to it. The fixture puts
 * text into a file, has it parsed and looks at the tree that results; other tests build the tree
 * by calls, write it and compare the bytes. One reader object serves a whole test and keeps its
 * tree between calls, so a test can show that a failed parse left the earlier tree in place. The
 * later tests turn to damaged input, deep nesting, foreign encodings and a full disk.
 */
#include "engine/files/xml_read_write.h"

#include <gtest/gtest.h>

#include <boost/property_tree/xml_parser.hpp>

#include "engine/files/encoding.h"
#include "tests/support/files.h"

using AttrMap = QELEXmlReadWrite::AttrMap;
using AttrMaps = std::vector<AttrMap>;
using boost::property_tree::ptree;
using boost::property_tree::xml_parser_error;

namespace {

struct XmlFile : testing::Test {
    // The order of these members matters: path is built from directory, and xml from path.
    TemporaryDirectory directory;
    // The two folders do not exist at first. A test that begins with writeXml therefore also shows
    // that missing folders are created.
    std::string const path = (directory / "deep/down/file.xml").string();
    QELEXmlReadWrite xml{path};

    ptree tree() {
        ptree result;
        xml.getXmlTree(result);
        return result;
    }
    void parse(std::string const& text) {
        writeFile(path, text);
        xml.parseXml();
    }
    AttrMaps elements(std::string const& name) {
        AttrMaps result;
        xml.getVectorOfAttrMap(name, result);
        return result;
    }
};

TEST_F(XmlFile, ReadsElementsAndAttributes) {
    parse("<A k='v' j='w'> text <B n='1'/><B/><B n='3'/></A>");
    EXPECT_EQ(tree().get<std::string>("A"), "text");
    // The old entry must be gone afterwards: the map is replaced, not added to. For the same
    // reason the absent A.C below has to empty it.
    AttrMap attributes{{"old", "value"}};
    xml.getAttrMap("A", attributes);
    EXPECT_EQ(attributes, (AttrMap{{"j", "w"}, {"k", "v"}}));
    xml.getAttrMap("A.C", attributes);
    EXPECT_TRUE(attributes.empty());
    // The middle B has no attributes and yields no map, so three elements give two maps.
    EXPECT_EQ(elements("A.B"), (AttrMaps{{{"n", "1"}}, {{"n", "3"}}}));
    EXPECT_EQ(elements("A").size(), 1u);
    EXPECT_TRUE(elements("C.B").empty());
    EXPECT_TRUE(elements("").empty());
}

TEST_F(XmlFile, WritesAttributesInNameOrder) {
    xml.addAttrMap("A", {{"b", "1"}, {"a", "2"}});
    // The second call merges into the same element: b changes from 1 to 3 while a keeps its 2.
    xml.addAttrMap("A", {{"b", "3"}});
    // An empty map leaves no element behind, neither here nor as the second entry of the list
    // below.
    xml.addAttrMap("A.Unused", {});
    // The dot in y.z is also the path separator of a property tree, so the name must not be split
    // into nested nodes.
    xml.addVectorOfAttrMap("A.B", {{{"z", "1"}, {"y.z", "2"}}, {}, {{"x", "3"}}});
    xml.writeXml();
    EXPECT_EQ(readFile(path),
              "<?xml version=\"1.0\" encoding=\"utf-8\"?>\n"
              "<A a=\"2\" b=\"3\">\n"
              "   <B y.z=\"2\" z=\"1\"/>\n"
              "   <B x=\"3\"/>\n"
              "</A>\n");
    // One file in the folder means that writing left no temporary file beside the result.
    EXPECT_EQ(fileCount(directory / "deep/down"), 1u);
}

TEST_F(XmlFile, AnyTextComesBackUnchanged) {
    // Markup, spaces at the ends, line breaks and tabs would be lost or normalised in an attribute
    // unless they are escaped. The last row adds an empty value, a byte that is not valid UTF-8
    // and a control character.
    const AttrMaps rows{{{"a", "<b c=\"d\" e='f'>&amp;</b>"}},
                        {{"a", " "}, {"b", "  x  "}, {"c", "line\nline\r\n\tline"}},
                        {{"a", ""}, {"b", "\xc3\xa9 \xff \x01"}}};
    xml.addVectorOfAttrMap("A.B", rows);
    xml.writeXml();
    // Without this the comparison could be met by the rows still in memory.
    xml.clearXmlData();
    xml.parseXml();
    EXPECT_EQ(elements("A.B"), rows);
}

TEST_F(XmlFile, RemovesAllElementsOfAName) {
    parse("<A><B/><C/><B/></A>");
    // A path with an empty last name and one with an absent parent must remove nothing; C would be
    // lost if "A." meant its children.
    xml.removeNode("A.");
    xml.removeNode("X.B");
    xml.removeNode("A.B");
    EXPECT_EQ(tree().get_child("A").size(), 1u);
    EXPECT_EQ(tree().get_child("A").count("C"), 1u);
}

TEST_F(XmlFile, PrintsItsTree) {
    parse("<E k='v'>text</E>");
    ptree printed = tree();
    testing::internal::CaptureStdout();
    xml.dumpTree(true, printed, 0);
    // The expected output holds the tree once, so one of the two calls prints nothing. The
    // element's own text is not part of the output.
    xml.dumpTree(false, printed, 0);
    EXPECT_EQ(testing::internal::GetCapturedStdout(), "E\n <xmlattr>\n   k=v\n");
}

TEST_F(XmlFile, WhatIsNoFileLeavesTheTreeAsItIs) {
    parse("<A/>");
    for (std::string const& other : {std::string(), path + "x", directory.path().string()}) {
        xml.setXmlPath(other);
        EXPECT_NO_THROW(xml.parseXml()) << other;
        EXPECT_EQ(tree().count("A"), 1u) << other;
    }
}

// Closes with "</a>", so the opening text must start an element a: depth 2 with "<a>" and "x"
// gives "<a><a>x</a></a>".
std::string nested(int depth, std::string const& open, std::string const& inside) {
    std::string text;
    for (int i = 0; i < depth; ++i) text += open;
    text += inside;
    for (int i = 0; i < depth; ++i) text += "</a>";
    return text;
}

TEST_F(XmlFile, DamagedFilesAreErrorsAndLeaveTheTreeAsItIs) {
    parse("<A/>");
    // At this depth a parser that calls itself for each level could exhaust the stack, so the
    // depth has to be found out beforehand and reported as an exception.
    const std::string deep = nested(100000, "<a>", "");
    // In the quoted variants a "/>" or a quotation mark sits where a scan that misjudges quotes
    // would miss the nesting.
    for (std::string const& text : {
             std::string("<A"),
             std::string("<A><B></A>"),
             std::string("no markup"),
             std::string("<A b=1/>"),
             deep,
             nested(100000, "<a b='/>'>", ""),
             nested(100000, "<a\">", "\""),
             // markup that would hide elements from a careless scan
             "<!DOCTYPE a [ <!-- ]>" + deep,
             "<!DOCTYPE a[ [</a>] ]>" + deep,
             "<a></a<!-->" + deep,
             "<a><![cdata[</a></a>" + deep,
             "<a/><a b='=\"'/>" + deep,
         }) {
        writeFile(path, text);
        try {
            xml.parseXml();
            ADD_FAILURE() << text.substr(0, 40);
        } catch (xml_parser_error const& error) {
            EXPECT_EQ(error.filename(), path);
        }
        // The deep texts use a small a, so a tree replaced by one of them would have no A.
        EXPECT_EQ(tree().count("A"), 1u);
    }
}

// Each round adds two real elements, hence 400, and three further "<b>" in a comment, a CDATA
// section and an instruction. Counted as open elements, those would add up to a depth of 600.
TEST_F(XmlFile, OrdinaryMarkupIsNotTakenForNesting) {
    std::string text = "<?xml version='1.0'?><!DOCTYPE r [<!ELEMENT r ANY>]><r>";
    for (int i = 0; i < 200; ++i) {
        text += "<b a='>' c='/'/><b a=\"it's\">x</b><!-- <b> --><![CDATA[<b>]]><?pi <b> ?>";
    }
    parse(text + "</r>");
    EXPECT_EQ(tree().get_child("r").count("b"), 400u);
    // Real nesting of 100 levels must still be accepted, so the limit lies above that.
    parse(nested(100, "<a>", "x"));
    EXPECT_EQ(tree().count("a"), 1u);
}

// Splits each code unit, so that U+20AC becomes 20 AC or AC 20. It adds no byte order mark;
// callers put U+FEFF into the text if they want one.
std::string inTwoBytes(std::u16string const& text, bool isBigEndian) {
    std::string bytes;
    for (const char16_t unit : text) {
        const char high = static_cast<char>(unit >> 8), low = static_cast<char>(unit);
        bytes += isBigEndian ? std::string{high, low} : std::string{low, high};
    }
    return bytes;
}

TEST_F(XmlFile, OtherProgramsWriteOtherEncodings) {
    // The name goes in byte for byte, so the declaration can contradict the encoding really used.
    const auto declaring = [](std::string const& encoding, std::string const& name) {
        return "<?xml version='1.0' encoding=\"" + encoding + "\" ?><A name='" + name + "'/>";
    };
    const auto read = [&](std::string const& text) {
        writeFile(path, text);
        xml.parseXml(toUtf8);
        return tree().get<std::string>("A.<xmlattr>.name");
    };
    const std::u16string wide = u"<A name='Empfänger €'/>";
    const std::u16string declared = u"<?xml version='1.0' encoding='UTF-16'?>" + wide;
    // The euro sign tells the encodings apart: it is 0xA4 in ISO-8859-15 and 0x80 in windows-1252.
    // Where a declaration is wrong the bytes decide, so valid UTF-8 wins over a declared
    // ISO-8859-1, and 0x80 in a supposed UTF-8 text is still read as the euro sign.
    for (std::string const& text : {
             declaring("utf-8", "Empfänger €"),
             declaring("ISO-8859-15", "Empf\xe4nger \xa4"),
             declaring("windows-1252", "Empf\xe4nger \x80"),
             inTwoBytes(u"\ufeff" + wide, false),
             inTwoBytes(u"\ufeff" + wide, true),
             inTwoBytes(u"\ufeff" + declared, false),
             inTwoBytes(declared, true),
             // declarations that are wrong, or missing
             declaring("UTF-16", "Empfänger €"),
             declaring("ISO-8859-1", "Empfänger €"),
             declaring("UTF-8", "Empf\xe4nger \x80"),
             std::string("<A name='Empf\xe4nger \x80'/>"),
             "\xef\xbb\xbf" + declaring("ISO-8859-1", "Empfänger €"),
             "\xef\xbb\xbf" + declaring("UTF-8", "Empf\xe4nger \x80"),
         }) {
        EXPECT_EQ(read(text), "Empfänger €") << text;
    }
    // the first that fits; those of Windows lack some characters
    EXPECT_EQ(read(declaring("ISO-8859-1", "Empf\xe4nger")), "Empfänger");
    EXPECT_EQ(read(declaring("Shift_JIS", "\x8e\xf3\x90\x4d")), "受信");
    EXPECT_EQ(read(declaring("EUC-JP", "\xf4\xa3\xa4\xab")), "遙か");  // reads as UTF-8 too, but for the last character
    EXPECT_EQ(read(declaring("x-unknown", "Empf\xe4nger")), "Empfänger");
    EXPECT_EQ(read(declaring("", "Empf\xe4nger")), "Empfänger");
    // The bytes are those of the Shift_JIS case. Windows-1252 has no character for 0x90, so each
    // byte becomes the character of the same number.
    EXPECT_EQ(read(declaring("US-ASCII", "\x8e\xf3\x90\x4d")), "\u008eó\u0090M");

    // One byte less leaves half a code unit, which the conversion rejects. Two bytes less remove
    // the final ">" cleanly, so the conversion succeeds and the parser complains.
    const std::string cut = inTwoBytes(declared, false);
    for (auto const& [text, reason] :
         {std::pair(cut.substr(0, cut.size() - 1), "damaged"), {cut.substr(0, cut.size() - 2), "expected >"}}) {
        try {
            read(text);
            ADD_FAILURE() << reason;
        } catch (xml_parser_error const& error) {
            EXPECT_EQ(error.message(), reason);
            EXPECT_EQ(error.filename(), path);
        }
    }
}

TEST_F(XmlFile, AFullDiskIsAnErrorAndKeepsTheOldFile) {
    parse("<A/>");
    // Each element takes 21 bytes on its line, so 500 of them need more than 10000 bytes and
    // exceed the largest limit below.
    xml.addVectorOfAttrMap("A.B", AttrMaps(500, {{"name", "value"}}));
    for (const rlim_t bytesLeft : {0, 1000, 8192}) {
        const FullDisk disk(bytesLeft);
        try {
            xml.writeXml();
            ADD_FAILURE() << bytesLeft;
        } catch (xml_parser_error const& error) {
            EXPECT_EQ(error.filename(), path) << bytesLeft;
        }
    }
    // The bytes are those that the test wrote at the start, so no attempt touched the old file.
    EXPECT_EQ(readFile(path), "<A/>");
    EXPECT_EQ(fileCount(directory / "deep/down"), 1u);
}

}  // namespace
