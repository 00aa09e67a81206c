/*
 * Converts text between UTF-8 and wide characters through Boost.Locale, whose default method skips
 * invalid sequences instead of throwing.
 */
#include "platform/hux_common.h"

#include <boost/locale/encoding_utf.hpp>

using boost::locale::conv::utf_to_utf;

void HI18N::convert(std::wstring const& wide, std::string& narrow) { narrow = utf_to_utf<char>(wide); }
void HI18N::convert(std::string const& narrow, std::wstring& wide) { wide = utf_to_utf<wchar_t>(narrow); }
