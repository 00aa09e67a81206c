#pragma once

#include <cstdint>
#include <memory>
#include <string>
#include <type_traits>
#include <vector>

#include "engine/core/calculation_mgr.h"
#include "engine/core/cell_state_mgr.h"
#include "engine/core/enums.h"
#include "engine/core/uid.h"
#include "models/framework/unset.h"

class GenericTreeTableCellData;
class GenericTreeTableColumnData;
class QELEHeaderCell;
class QELEHeaderRow;

namespace google::protobuf {
class Message;
}

// Computes the cell with the given address. It may fill others at once, but the same ones at each run, and each of them
// has this formula too: whoever reads one would otherwise get the value of the run before.
using QELEFormula_t = void (*)(QELEUID const&);

// The texts of a drop-down list. Thousands of cells may share one, such as the list of all clocks: a retuned clock
// sends it with each of them. A plain list, encoded for each cell, takes 130 to 170 ms there instead of 15, and two to
// three times the memory.
class QELETextList : public std::vector<std::string> {
  public:
    using vector::vector;
    explicit QELETextList(std::vector<std::string> texts) : vector(std::move(texts)) {}

    // Adds these texts to a message's field of the given number, as the field `list` of what it holds. They are encoded
    // once for all messages. So is the field then: whoever reads it in this process parses the message again.
    void addTo(google::protobuf::Message* message, int field, int list) const;

  private:
    mutable std::string m_encoded;
    mutable int m_encodedField = 0;
};

// One value of the workbook, with the formula that computes it. Every caller reads and writes in the type it likes:
// the cell converts. Blank stays blank in every type.
class QELECell {
  public:
    using CellState = QELEEnums::CellState;
    using CellType = QELEEnums::CellType;

    static std::unique_ptr<QELECell> CreateCell(CellType type, QELERow* row, QELEIndex_t index);
    virtual ~QELECell();
    QELECell(QELECell const&) = delete;
    QELECell& operator=(QELECell const&) = delete;

    virtual std::string className() const = 0;
    virtual CellType getCellType() const = 0;

    // Reads the value; false for a blank cell. With evaluateIfDirty the formula brings it up to date first, without it
    // the present value is read: a formula reads the former value of its own cell that way.
    template <typename T>
    bool getVal(T& value, bool evaluateIfDirty) {
        QELECalculationMgr::getGlobal().registerAction(
            evaluateIfDirty ? QELECalculationMgr::READ_AND_EVALUATE : QELECalculationMgr::READ_ONLY, this);
        if (evaluateIfDirty) evaluateFormula();
        return peek(value);
    }
    // Reads the present value unseen by the calculation manager: not for formulas.
    virtual bool peek(int& value) const = 0;
    virtual bool peek(float& value) const = 0;
    virtual bool peek(std::string& value) const = 0;
    // The same text without a copy where the cell holds one; others write it into the buffer.
    virtual std::string const& peekText(std::string& buffer) const = 0;

    // How a formula writes its results.
    void setValAndMarkEngineClean(int const& value) { write(value), markEngineClean(); }
    void setValAndMarkEngineClean(float const& value) { write(value), markEngineClean(); }
    void setValAndMarkEngineClean(std::string const& value) { write(value), markEngineClean(); }
    void setBlankAndMarkEngineClean();
    // How everyone else writes. A user's edit is DIRTY_CLEAN: to be computed, and known to the front end.
    void setValAndState(int const& value, CellState state) { write(value), setState(state); }
    void setValAndState(float const& value, CellState state) { write(value), setState(state); }
    void setValAndState(std::string const& value, CellState state) { write(value), setState(state); }
    void setBlankAndState(CellState state);

    // The drop-down list. An empty list offers nothing.
    void setDDValsAndMarkEngineClean(std::vector<int> const& values);
    void setDDValsAndMarkEngineClean(std::vector<float> const& values);
    void setDDValsAndMarkEngineClean(std::vector<std::string> const& values);
    void setDDValsAndMarkEngineClean(std::shared_ptr<QELETextList const> const& values);  // to be shared
    virtual bool getDDVals(std::vector<std::string>& texts) const = 0;                    // false when there is none

    // Runs the formula when the engine's side is dirty.
    void evaluateFormula() {
        if (!isEngineClean()) runFormula();
    }
    static void NoFormula(QELEUID const& uid);  // the value is the user's

    // Gives the target this cell's value, list, editable flag and formula; the target keeps its state.
    virtual void copyAssignElements(QELECell* target) const = 0;

    // Describes the cell to the front end, which then knows it.
    virtual bool populate(GenericTreeTableCellData* message) = 0;

    CellState getState() const { return mp_state ? mp_state->m_state : CellState::NumItems; }
    std::string getStateName() const;
    void setState(CellState state) { QELECellStateMgr::getGlobal().setState(this, state); }
    void clearState() {
        if (mp_state) QELECellStateMgr::getGlobal().clearState(this);
    }
    void markEngineClean() {
        QELECalculationMgr& calculation = QELECalculationMgr::getGlobal();
        if (!calculation.isRecording()) calculation.requestFullCalculation();  // nobody saw what changed
        QELECellStateMgr::getGlobal().markEngineClean(this);
    }
    void markGuiClean() { QELECellStateMgr::getGlobal().markGuiClean(this); }
    void markBothDirty() { QELECellStateMgr::getGlobal().markBothDirty(this); }
    void setIsEnabled(bool enabled) { QELECellStateMgr::getGlobal().setIsEnabled(this, enabled); }
    bool isEnabled() const { return QELECellStateMgr::getGlobal().isEnabled(this); }
    bool isGuiClean() const { return QELECellStateMgr::getGlobal().isGuiClean(this); }
    bool isEngineClean() const {
        const CellState state = getState();
        return state != CellState::DIRTY_DIRTY && state != CellState::DIRTY_CLEAN &&
               state != CellState::DIRTY_DISABLED && state != CellState::NumItems;
    }

    // What the front end paints behind a cell, and behind a row.
    static constexpr int WHITE = 0xFFFFFF;
    int getBackground() const { return m_isEditable ? WHITE : 0xEFEFEF; }

    // The header row's cells of this cell's column; null when there is none.
    QELEHeaderRow* getHeaderRow() const;
    QELECell* getHeaderDefaultCell();
    QELEHeaderCell* getHeaderDisplayCell();
    bool isInADropdownColumn();

    QELERow* getRow() const { return mp_row; }
    QELEIndex_t getIndex() const { return m_index; }  // the position in the row: the column, in a data row

    QELEFormula_t m_formula = NoFormula;
    bool m_isEditable = true;
    // Nobody enters or computes it: the tab's own, such as the name of a row, or what an import brings.
    bool isFixed() const { return !m_isEditable && m_formula == NoFormula; }
    // Whether a request may bring a value. So it may where a formula has closed the cell of an editable column: the
    // same request may hold what opens it, or move the row.
    bool takesInput() { return m_isEditable || (!isFixed() && getHeaderDefaultCell()->m_isEditable); }

  protected:
    QELECell();
    virtual void assign(int const& value) = 0;
    virtual void assign(float const& value) = 0;
    virtual void assign(std::string const& value) = 0;
    virtual void assignDDVals(std::vector<int> const& values) = 0;
    virtual void assignDDVals(std::vector<float> const& values) = 0;
    virtual void assignDDVals(std::vector<std::string> const& values) = 0;
    virtual void assignDDVals(std::shared_ptr<QELETextList const> const& values) = 0;
    bool populateCommon(GenericTreeTableCellData* message);
    template <typename T>
    void write(T const& value) {
        QELECalculationMgr::getGlobal().registerAction(QELECalculationMgr::WRITE_VALUE, this);
        assign(value);
    }

  private:
    friend class QELECalculationMgr;
    friend class QELECellStateMgr;

    template <typename Values>
    void writeDDVals(Values const& values);
    void runFormula();

    bool m_isEvaluating = false;
    QELEIndex_t m_index = QELENoIndex;
    QELERow* mp_row = nullptr;
    QELECellBundle* mp_state = nullptr;        // set by the state manager
    std::uint32_t m_statePosition = 0;         // in the bundle
    QELEDependencyGraph::Vertex m_vertex = 0;  // in the calculation's graph; set by the calculation manager
};

// A cell of one type: int, float or text.
template <typename T>
class QELETemplateCell : public QELECell {
  public:
    using List = std::conditional_t<std::is_same_v<T, std::string>, QELETextList, std::vector<T>>;

    explicit QELETemplateCell(T value = qelm::blankValue<T>) : m_val(std::move(value)) {}

    std::string className() const override;
    CellType getCellType() const override;

    bool peek(int& value) const override;
    bool peek(float& value) const override;
    bool peek(std::string& value) const override;
    std::string const& peekText(std::string& buffer) const override;

    using QELECell::getDDVals;
    List const& getDDVals() const;
    bool getDDVals(std::vector<std::string>& texts) const override;

    void copyAssignElements(QELECell* target) const override;
    bool populate(GenericTreeTableCellData* message) override;

  protected:
    void assign(int const& value) override;
    void assign(float const& value) override;
    void assign(std::string const& value) override;
    void assignDDVals(std::vector<int> const& values) override;
    void assignDDVals(std::vector<float> const& values) override;
    void assignDDVals(std::vector<std::string> const& values) override;
    void assignDDVals(std::shared_ptr<QELETextList const> const& values) override;

    T m_val;

  private:
    template <typename From>
    void assignConvertedDDVals(std::vector<From> const& values);

    std::shared_ptr<List const> mp_ddVals;  // the cells of a column share their list
};

using QELEIntCell = QELETemplateCell<int>;
using QELEFloatCell = QELETemplateCell<float>;
using QELEStringCell = QELETemplateCell<std::string>;

// What stands above a column.
class QELEHeaderCell : public QELEStringCell {
  public:
    std::string className() const override { return "QELEHeaderCell"; }
    CellType getCellType() const override { return CellType::HEADER; }
    void copyAssignElements(QELECell* target) const override;

    using QELEStringCell::populate;
    bool populate(GenericTreeTableColumnData* message);

    QELECell* getDefaultCell();
    int getPBColumnClass();

    bool m_isDropdownColumn = false;
};
