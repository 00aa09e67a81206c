#pragma once

#include <gtest/gtest.h>

#include "engine/device/part_selection.h"
#include "engine/project/project.h"
#include "engine/tabs/kelvra_tab_factory.h"
#include "models/framework/helper_utils.h"
#include "tests/support/files.h"
#include "tests/support/test_book.h"

// Selects a device of the sample data, whatever earlier tests chose.
inline void selectDevice(std::string const& device) {
    QELEPartSelection& selection = *QELEPartSelection::getGlobal();
    selection = {};
    selection.restoreChoices(
        {{selection.m_familyStr, selection.getDevice2FamilyName(device)}, {selection.m_devStr, device}});
}

// The workbook of a device of the sample data, as the front end sees it.
class DeviceBook {
  public:
    // A factory of the test's own makes the tabs.
    template <typename Factory = QELEKelvraTabFactory>
    explicit DeviceBook(std::string const& device, std::type_identity<Factory> = {}) {
        QELEBookMgr::getGlobal().closeProject();
        QELEBook& book = *QELEBookMgr::getGlobal().getOrCreateCurrentBook();
        book.setTabFactory(std::make_unique<Factory>(&book));
        selectDevice(device);
        m_selection.redrawTabs();
        calculate();
    }
    ~DeviceBook() { QELEBookMgr::getGlobal().closeProject(); }
    DeviceBook(DeviceBook const&) = delete;
    DeviceBook& operator=(DeviceBook const&) = delete;

    void select(std::string const& device) {
        m_selection.fetchAllLists();
        choose(0, m_selection.getDevice2FamilyName(device));
        choose(1, device);
    }
    // One of the device drop-downs.
    void choose(int dropDown, std::string const& value) {
        EXPECT_TRUE(m_selection.setDeviceSelectionCurrentValue(dropDown, value));
        m_selection.fetchAllLists();
        m_selection.redrawTabs();
        calculate();
    }
    // Saves the workbook as a project, and opens that.
    void saveAndOpen() {
        const WorkingDirectory directory;
        QELEProject project;
        std::string message;
        ASSERT_TRUE(project.newProject(message, "x.qel") && project.saveProject(message));
        ASSERT_TRUE(project.openProject(message, "x.qel") && project.closeProject(message));
        calculate();
    }
    void calculate() {
        EXPECT_TRUE(QELECalculationMgr::getGlobal().incrCalculate());
        showInFrontEnd();
    }

  private:
    QELEPartSelection& m_selection = *QELEPartSelection::getGlobal();
};
