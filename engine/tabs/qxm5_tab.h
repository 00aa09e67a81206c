/*
 * Declares the tab of the QXM5 controllers, whose formula updatePower computes both rows in one
 * call.
 */
#pragma once

#include "engine/tabs/controllers_tab.h"

class QELEKelvraQxm5Tab : public QELEControllersTab {
  public:
    using QELEControllersTab::QELEControllersTab;
    std::string className() const override { return "QELEKelvraQxm5Tab"; }
    void init() override;

  private:
    static void updatePower(QELEUID const& uid);
};
