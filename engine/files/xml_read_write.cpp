/*
 * Reads an XML file into a property tree, gives access to the attributes in it and writes it back.
 * Reading takes the whole file, decodes it, checks the nesting and only then lets the library
 * parse; writing goes through a string and replaceFile(). The attribute methods rely on the
 * library's layout, where the attributes of an element are children of a special child node. They
 * work on the tree in memory, so a change reaches the disk only with writeXml().
 */
#include "engine/files/xml_read_write.h"

#include <algorithm>
#include <boost/filesystem/operations.hpp>
#include <boost/property_tree/xml_parser.hpp>
#include <cerrno>
#include <iostream>
#include <sstream>
#include <string_view>
#include <system_error>
#include <utility>

#include "engine/files/file_replacement.h"

namespace fs = boost::filesystem;
namespace pt = boost::property_tree;

namespace {

constexpr char ATTRIBUTES[] = "<xmlattr>";
constexpr int DEEPEST_NESTING = 100;
constexpr std::string_view SPACES = " \n\r\t";
constexpr std::string_view NAME_ENDS = " \n\r\t/>?";

// The end of a tag whose name begins at the position. A '>' inside an attribute value does not end it.
std::size_t tagEnd(std::string_view text, std::size_t at) {
    // The last character that was no space, so that a quote opens a value also in a = "x>y".
    char previous = 0;
    for (at = text.find_first_of(NAME_ENDS, at); at < text.size() && text[at] != '>'; ++at) {
        if (SPACES.find(text[at]) != std::string_view::npos) continue;
        // Jumps to the closing quote. Without one the position is npos, and the loop must end
        // before ++at wraps it round to 0.
        if (previous == '=' && (text[at] == '"' || text[at] == '\'')) at = text.find(text[at], at + 1);
        if (at == std::string_view::npos) break;
        previous = text[at];
    }
    return std::min(at, text.size());
}

// An internal subset in brackets may hold declarations with their own '>', so one counts as the
// end only outside brackets. Without an end the result is the length of the text.
std::size_t doctypeEnd(std::string_view text, std::size_t at) {
    int brackets = 0;
    for (; at < text.size() && (text[at] != '>' || brackets > 0); ++at) {
        if (text[at] == '[') ++brackets;
        if (text[at] == ']' && brackets > 0) --brackets;
    }
    return at;
}

// The library reads an element inside an element by recursion, so deep nesting would overflow the stack. This follows
// the library's reading of the markup, also where that is laxer than XML, so that no text can hide elements from it.
bool isNestedTooDeeply(std::string_view text) {
    // The library takes a null character for the end of the text, so what follows one must not
    // count here either.
    text = text.substr(0, text.find('\0'));
    int depth = 0;
    for (std::size_t at = text.find('<'); at < text.size(); at = text.find('<', at)) {
        const std::string_view markup = text.substr(at);
        if (markup.starts_with("<!--")) {
            at = text.find("-->", at + 4);
        } else if (markup.starts_with("<![CDATA[")) {
            at = text.find("]]>", at + 9);
        } else if (markup.starts_with("<?")) {
            at = text.find("?>", at + 2);
        } else if (markup.starts_with("<!DOCTYPE") && markup.find_first_of(SPACES) == 9) {
            at = doctypeEnd(text, at + 9);
        } else if (markup.starts_with("<!")) {
            at = text.find('>', at + 2);
        } else if (markup.starts_with("</")) {
            --depth;
            at = text.find_first_of(NAME_ENDS, at + 2);
        } else {
            // 100 elements inside each other pass; the start tag of the 101st is refused. Siblings
            // don't add up, as each end tag takes one off again.
            if (++depth > DEEPEST_NESTING) return true;
            at = tagEnd(text, at + 1);
            // An element such as <a/> has no end tag that would lower the depth later.
            if (text[at - 1] == '/') --depth;
        }
    }
    return false;
}

// Splits "a.b.c" into "a.b" and "c". A path without a dot gets an empty parent, which the tree
// takes for itself.
std::pair<std::string, std::string> parentAndName(std::string const& path) {
    const std::size_t dot = path.rfind('.');
    if (dot == std::string::npos) return {"", path};
    return {path.substr(0, dot), path.substr(dot + 1)};
}

}  // namespace

void QELEXmlReadWrite::parseXml(Decoder const& decode) {
    if (m_path.empty() || !fs::is_regular_file(fs::status(m_path))) return;
    auto text = readWholeFile(m_path);
    if (!text) throw pt::xml_parser_error(std::generic_category().message(errno), m_path, 0);
    try {
        // The nesting check must see the same bytes as the parser, so it comes after decoding. In
        // UTF-16 it would stop at the first null byte.
        if (decode) text = decode(*text);
        if (isNestedTooDeeply(*text)) throw pt::xml_parser_error("nested too deeply", "", 0);
        std::istringstream content(std::move(*text));
        // Replaces the tree only when the whole text was parsed; after an error the earlier
        // content remains. Without trimming, the indentation that writeXml() adds would come back
        // as text of the elements.
        pt::read_xml(content, m_tree, pt::xml_parser::trim_whitespace);
    } catch (pt::xml_parser_error const& error) {
        // Neither the decoder nor the parser knows the path, as both get mere text. The new
        // exception adds it and keeps message and line.
        throw pt::xml_parser_error(error.message(), m_path, error.line());
    }
}

void QELEXmlReadWrite::writeXml() {
    if (m_path.empty()) return;
    std::stringstream content;  // given a file, the library would report a full disk without the file's name
    pt::write_xml(content, m_tree, pt::xml_writer_make_settings<std::string>(' ', 3, "utf-8"));
    if (const fs::path folder = fs::path(m_path).parent_path(); !folder.empty()) fs::create_directories(folder);
    if (!replaceFile(m_path, content.view())) {
        // Relies on replaceFile() leaving its reason in errno, so nothing may be called in
        // between.
        throw pt::xml_parser_error(std::generic_category().message(errno), m_path, 0);
    }
}

// An element that is missing or has no attributes gives an empty map, so the caller cannot tell
// the two apart.
void QELEXmlReadWrite::getAttrMap(std::string const& path, AttrMap& attributes, pt::ptree& tree) {
    attributes.clear();
    const auto element = tree.get_child_optional(path);
    const auto found = element ? element->get_child_optional(ATTRIBUTES) : boost::none;
    if (!found) return;
    for (auto const& [name, value] : *found) attributes[name] = value.data();
}

// For "a.b" this takes the first a and collects the b elements directly inside it, in their order.
// Those of a second a are not looked at.
void QELEXmlReadWrite::getVectorOfAttrMap(std::string const& path, std::vector<AttrMap>& elements, pt::ptree& tree) {
    elements.clear();
    const auto [parentPath, name] = parentAndName(path);
    const auto parent = tree.get_child_optional(parentPath);
    if (name.empty() || !parent) return;
    for (auto& [key, element] : *parent) {
        // The empty path makes getAttrMap() read the element itself.
        if (key == name && element.count(ATTRIBUTES) > 0) getAttrMap("", elements.emplace_back(), element);
    }
}

// put() overwrites a value that exists and creates what is missing of the path. Calling this twice
// for one path therefore merges the attributes into one element.
void QELEXmlReadWrite::addAttrMap(std::string const& path, AttrMap const& attributes) {
    if (path.empty()) return;
    for (auto const& [name, value] : attributes) m_tree.put(path + "." + ATTRIBUTES + "." + name, value);
}

void QELEXmlReadWrite::addVectorOfAttrMap(std::string const& path, std::vector<AttrMap> const& elements) {
    if (path.empty()) return;
    for (AttrMap const& attributes : elements) {
        if (attributes.empty()) continue;
        // add_child() appends a new element even when one of that name exists. Two maps for "a.b"
        // give two b elements in the same a, where addAttrMap() would fill a single one.
        pt::ptree& added = m_tree.add_child(path, {}).add_child(ATTRIBUTES, {});
        // push_back() takes the name as it stands, so a dot in it separates nothing.
        for (auto const& [name, value] : attributes) added.push_back({name, pt::ptree(value)});
    }
}

void QELEXmlReadWrite::removeNode(std::string const& path) {
    const auto [parentPath, name] = parentAndName(path);
    const auto parent = m_tree.get_child_optional(parentPath);
    // Erases by key, which removes the children of that name together, not just the first one.
    if (parent) parent->erase(name);
}

void QELEXmlReadWrite::dumpTree(bool enabled, pt::ptree& tree, int indent) {
    if (!enabled) return;
    for (auto& [name, child] : tree) {
        // A node without children is printed with its value, one space deeper than the name of a
        // node that has some. Attributes appear under their special node.
        if (child.empty()) {
            std::cout << std::string(indent + 1, ' ') << name << "=" << child.data() << std::endl;
        } else {
            std::cout << std::string(indent, ' ') << name << std::endl;
            dumpTree(true, child, indent + 1);
        }
    }
}
