#include "engine/files/encoding.h"

#include <iconv.h>

#include <algorithm>
#include <boost/property_tree/xml_parser.hpp>
#include <optional>
#include <string_view>

using boost::property_tree::xml_parser_error;
using namespace std::string_view_literals;

namespace {

// The name in a declaration such as <?xml version="1.0" encoding="ISO-8859-1"?>.
std::string findDeclaredEncoding(std::string_view xml) {
    const std::string_view declaration = xml.substr(0, xml.starts_with("<?xml") ? xml.find("?>") : 0);
    const std::size_t quote = declaration.find_first_of("\"'", declaration.find("encoding"));
    if (quote == declaration.npos) return {};
    const std::string_view name = declaration.substr(quote + 1);
    return std::string(name.substr(0, name.find(declaration[quote])));
}

// None when the system doesn't know the encoding, or the text has bytes that are no character of it.
std::optional<std::string> convert(std::string text, std::string const& encoding, char const* newEncoding = "UTF-8") {
    const iconv_t converter = iconv_open(newEncoding, encoding.c_str());
    if (converter == iconv_t(-1)) return std::nullopt;
    std::string result(3 * text.size(), '\0');  // a character of one byte may need three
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

std::string toUtf8(std::string const& file) {
    const std::string xml = file.substr(file.starts_with("\xEF\xBB\xBF") ? 3 : 0);
    // the byte order mark, or the first "<" without one
    const bool isLittleEndian = xml.starts_with("\xFF\xFE") || xml.starts_with("<\0"sv);
    if (isLittleEndian || xml.starts_with("\xFE\xFF") || xml.starts_with("\0<"sv)) {
        if (const auto text = convert(xml, isLittleEndian ? "UTF-16LE" : "UTF-16BE")) return *text;
        throw xml_parser_error("damaged", "", 0);
    }
    // Programs declare what they don't write. What reads as UTF-8 is UTF-8, but seven bits tell nothing.
    std::string declared = findDeclaredEncoding(xml);
    if (declared.empty()) declared = "UTF-8";
    const bool isSevenBits = std::none_of(xml.begin(), xml.end(), [](unsigned char c) { return c >= 0x80; });
    for (std::string const& encoding : {isSevenBits ? declared : "UTF-8", declared, std::string("WINDOWS-1252")}) {
        const auto text = convert(xml, encoding);
        // UTF-16 may be declared in single bytes, and would make something else of them
        if (!text || !text->starts_with(xml.substr(0, 1))) continue;
        // what the system takes for UTF-8 goes beyond the last character
        if (convert(*text, "UTF-8", "UTF-16LE")) return *text;
    }
    return convert(xml, "ISO-8859-1").value();  // has a character for every byte
}
