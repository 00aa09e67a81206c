#include "engine/files/encoding.h"

#include <iconv.h>

#include <boost/algorithm/string/predicate.hpp>
#include <boost/property_tree/xml_parser.hpp>
#include <optional>
#include <string_view>

using boost::property_tree::xml_parser_error;
using namespace std::string_view_literals;

namespace {

constexpr char UTF_8[] = "UTF-8";

// The name in a declaration such as <?xml version="1.0" encoding="ISO-8859-1"?>.
std::string findDeclaredEncoding(std::string_view xml) {
    const std::string_view declaration = xml.substr(0, xml.starts_with("<?xml") ? xml.find("?>") : 0);
    const std::size_t quote = declaration.find_first_of("\"'", declaration.find("encoding"));
    if (quote == declaration.npos) return {};
    const std::string_view name = declaration.substr(quote + 1);
    return std::string(name.substr(0, name.find(declaration[quote])));
}

std::string findEncoding(std::string_view xml) {
    // the byte order mark, or the first "<" without one
    if (xml.starts_with("\xFF\xFE") || xml.starts_with("<\0"sv)) return "UTF-16LE";
    if (xml.starts_with("\xFE\xFF") || xml.starts_with("\0<"sv)) return "UTF-16BE";
    const std::string declared = findDeclaredEncoding(xml);
    // a declaration that reads in single bytes is wrong about two: it was written before the text became a file
    return declared.empty() || boost::istarts_with(declared, "UTF-16") ? UTF_8 : declared;
}

// None when the text has bytes that are no character of the encoding.
std::optional<std::string> convert(std::string text, std::string const& encoding) {
    std::string result(3 * text.size(), '\0');  // a character of one byte may need three
    const iconv_t converter = iconv_open(UTF_8, encoding.c_str());
    if (converter == iconv_t(-1)) throw xml_parser_error("unknown encoding: " + encoding, "", 0);
    char* from = text.data();
    char* to = result.data();
    std::size_t bytesLeft = text.size();
    std::size_t room = result.size();
    const bool isConverted = iconv(converter, &from, &bytesLeft, &to, &room) != std::size_t(-1);
    iconv_close(converter);
    if (!isConverted) return std::nullopt;
    result.resize(result.size() - room);
    return result;
}

}  // namespace

std::string toUtf8(std::string const& xml) {
    const std::string encoding = findEncoding(xml);
    std::optional<std::string> text = convert(xml, encoding);
    // programs that know nothing of encodings write that of Windows, and declare UTF-8 or nothing
    if (!text && boost::iequals(encoding, UTF_8)) text = convert(xml, "WINDOWS-1252");
    if (!text) throw xml_parser_error("damaged, or not in its encoding " + encoding, "", 0);
    return *text;
}
