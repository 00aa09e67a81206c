/*
 * Fills the texts of a title, one for each TitleType, and builds the column header of the front
 * end from the display text. init derives the texts from the software tag; the constructors then
 * overwrite those that the caller gave, so init has to run first.
 */
#include "engine/core/title.h"

#include <iostream>
#include <sstream>

#include "models/framework/helper_utils.h"

QELETitle::QELETitle(std::string const& sw) { init(sw); }

QELETitle::QELETitle(std::string const& sw, std::string const& display) : QELETitle(sw) {
    tag(TitleType::DISPLAY) = display;
}

QELETitle::QELETitle(std::string const& sw, std::string const& display, std::string const& zam)
    : QELETitle(sw, display) {
    tag(TitleType::ZAM) = zam;
}

QELETitle::QELETitle(std::unordered_map<TitleType, std::string> const& tags) {
    const auto sw = tags.find(TitleType::SW);
    // Without SW nothing is derived and the other tags are ignored: every text stays empty.
    if (sw == tags.end()) {
        std::cout << "Error: Please pass a SW tag to QELETitle constructor." << std::endl;
        return;
    }
    init(sw->second);
    for (auto const& [type, text] : tags) {
        if (type < TitleType::NumItems) tag(type) = text;
    }
}

void QELETitle::init(std::string const& sw) {
    std::string text = sw;
    QELMHelperUtils::convertToCamelString(text);
    tag(TitleType::SW) = sw;
    // Stored while the blanks are still in; the names below are set after their removal.
    tag(TitleType::DISPLAY) = text;
    QELMHelperUtils::removeWhiteSpaces(text);
    for (TitleType type : {TitleType::QEL, TitleType::ZAM, TitleType::RP}) tag(type) = text;
}

std::string QELETitle::getTag(TitleType type) const {
    return type < TitleType::NumItems ? m_tags[static_cast<std::size_t>(type)] : std::string();
}

std::string QELETitle::getDisplayTag(bool html) const {
    std::string const& display = m_tags[static_cast<std::size_t>(TitleType::DISPLAY)];
    if (!html) return display;

    std::string result = "<html>";
    std::istringstream words(display);
    std::string word;
    for (bool first = true; words >> word; first = false) {
        // A word of one character stays on the line of the word before it: "Bank A" takes one
        // line, "Active Power" two.
        if (!first) result += word.size() == 1 ? " " : "<br>";
        result += word;
    }
    // blanks that widen some columns
    int blanks = 0;
    if (display == "Name") blanks = 15;
    if (display == "Clock" || display == "Clock Tag") blanks = 25;
    if (display == "Configuration") blanks = 55;
    while (blanks-- > 0) result += "&nbsp;";
    return result + "</html>";
}
