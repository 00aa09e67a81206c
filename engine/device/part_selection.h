#pragma once

#include <exception>
#include <map>
#include <string>
#include <utility>
#include <vector>

// The selected part, as the nine device drop-downs hold it. A list depends on the drop-downs before it, and fetching it
// replaces a current value that is no longer valid: fetching all lists in order leaves a consistent selection.
class QELEPartSelection {
  public:
    using Texts = std::vector<std::string>;
    using Resources = std::map<std::string, int>;

    // The drop-downs in order; from Device to Static Screen they are the tokens of a part name.
    inline static std::string const m_familyStr = "Family";
    inline static std::string const m_devStr = "Device";
    inline static std::string const m_pkgStr = "Package";
    inline static std::string const m_spdGradeStr = "Speed Grade";
    inline static std::string const m_voltageRangeStr = "Voltage Range";
    inline static std::string const m_tempGradeStr = "Temp Grade";
    inline static std::string const m_staticScreenStr = "Static Screen";
    inline static std::string const m_coreVoltageStr = "Core Voltage";
    inline static std::string const m_processStr = "Process";

    inline static std::string const m_typStr = "Typical";
    inline static std::string const m_maxStr = "Maximum";

    static QELEPartSelection* getGlobal();

    void getDeviceSelectionList(Texts& names) const;
    // Fills the list with the valid values and gives the current one's position; -1 when there is no such drop-down.
    int getDeviceSelectionValues(int index, Texts& values);
    // Returns whether the selection is another one than after the last call.
    bool fetchAllLists();
    // False for a drop-down whose list was never fetched. Any value is taken; the next fetch corrects it.
    bool setDeviceSelectionCurrentValue(int index, std::string const& value);
    bool isCurrentSettingValid(int index, std::string const& value);
    std::string getCurrentSetting(std::string const& name) const;
    void resetDeviceSelectionToDefault();
    void restoreSetting(std::string const& name, std::string const& value);
    // Takes the choices of a project or an import, each a drop-down and its value, and fetches all lists. Returns a
    // message that names what the catalogue does not offer. A blank value is no choice.
    std::string restoreChoices(std::vector<std::pair<std::string, std::string>> const& choices);

    // Of a part name or its beginning.
    std::string getDevice2FamilyName(std::string const& part) const;
    // The token of a part name that a drop-down shows; empty when there is none.
    std::string getPartSetting(std::string const& name, std::string const& part) const;

    // The full name of the selected part. Redraws the tabs first when device or package have changed.
    std::string getSelectedDeviceName();
    void getResources(Resources& resources) const;
    int getAvailResources(std::string const& name) const;
    bool hasAnyOf(Texts const& resources) const;

    // Marks everything dirty, then shows the tabs that the device has resources for and hides the others.
    void redrawTabs();
    // For a calculation: only when device or package have changed, the book has no tabs yet, or a tab could not adapt
    // to the device, as without its coefficient file. Throws what hinders a tab.
    void redrawTabsAfterDeviceChange();

  private:
    std::string getDefaultFamily() const { return getDevice2FamilyName("KLAA"); }
    std::string getFamilyExternal2InternalStr(std::string const& family) const;
    std::string getDefaultPart(std::string const& family) const;
    std::string getCoreVoltage() const;
    int getValidSettings(std::string const& name, Texts& values);
    Texts getValidValues(std::string const& name) const;
    std::string getDevicePkgTag() const { return getCurrentSetting(m_devStr) + "_" + getCurrentSetting(m_pkgStr); }

    std::map<std::string, std::string> m_currentSettings;
    std::map<std::string, std::string> m_fetchedSettings;  // after the last fetch of all lists
    std::string m_lastDevicePkgTag;                        // of the last redraw
    std::exception_ptr m_adaptFailure;
};
