/*
 * Builds a tab in two steps, construction and then init, while createTab, which a derived factory
 * can override, chooses the class.
 */
#pragma once

#include <memory>

#include "engine/core/tab.h"

// Makes the tabs of a book.
class QELETabFactory {
  public:
    explicit QELETabFactory(QELEBook* book) : mp_book(book) {}
    virtual std::unique_ptr<QELETab> createTab(QELEEnums::TabType type);
    virtual ~QELETabFactory() = default;
    virtual std::string className() const { return "QELETabFactory"; }

  protected:
    template <typename Tab>
    std::unique_ptr<QELETab> make(QELEEnums::TabType type) {
        auto tab = std::make_unique<Tab>(mp_book, type);
        // Called from the base constructor, init would not reach the derived tab's version.
        tab->init();
        return tab;
    }

    QELEBook* mp_book;
};
