/*
 * Extends the base factory by overriding its one creation method, while keeping the base
 * constructors.
 */
#pragma once

#include "engine/core/tab_factory.h"

// The tabs of the Kelvra workbook.
class QELEKelvraTabFactory : public QELETabFactory {
  public:
    using QELETabFactory::QELETabFactory;
    std::string className() const override { return "QELEKelvraTabFactory"; }
    std::unique_ptr<QELETab> createTab(QELEEnums::TabType type) override;
};
