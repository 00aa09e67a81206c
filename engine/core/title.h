#pragma once

#include <array>
#include <string>
#include <unordered_map>

#include "engine/core/enums.h"

// Names one table or one column. Titles are static objects compared by address: two titles are the same title only
// when they are the same object, whatever their texts say.
class QELETitle {
  public:
    using TitleType = QELEEnums::TitleType;

    // A title knows one text for each TitleType. What is not given follows from the software tag: ACTIVE_POWER gives
    // the display text "Active Power" and the file names "ActivePower".
    QELETitle(std::string const& sw);
    QELETitle(std::string const& sw, std::string const& display);
    QELETitle(std::string const& sw, std::string const& display, std::string const& zam);
    QELETitle(std::unordered_map<TitleType, std::string> const& tags);  // must hold SW
    QELETitle(QELETitle const&) = delete;
    QELETitle& operator=(QELETitle const&) = delete;

    std::string getTag(TitleType type) const;
    std::string getDisplayTag(bool html) const;  // html: the column header of the front end, one word a line

  private:
    void init(std::string const& sw);
    std::string& tag(TitleType type) { return m_tags.at(static_cast<std::size_t>(type)); }

    std::array<std::string, static_cast<std::size_t>(TitleType::NumItems)> m_tags;
};
