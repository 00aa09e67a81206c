#pragma once

#include <memory>
#include <string>
#include <type_traits>
#include <vector>

#include "engine/core/table.h"

class QelBookBundleNodeData;

// One page of the workbook. A derived tab builds its tables in `init`, which the factory calls.
class QELETab {
  public:
    // A supply rail of the power table, with the formulas of its power cells.
    struct PowerTableRow {
        std::string m_railName;  // as the power-design tab lists it, such as "VCCINT"
        QELEFormula_t m_activePowerFormula;
        QELEFormula_t m_staticPowerFormula = QELECell::NoFormula;
        float m_voltage = qelm::blankValue<float>;  // of a rail that the power-design tab does not list
    };

    static QELETitle const m_PowerTable;
    static QELETitle const m_RailColumn;
    static QELETitle const m_VoltageColumn;
    static QELETitle const m_ActivePowerColumn;
    static QELETitle const m_StaticPowerColumn;
    static QELETitle const m_TotalPowerColumn;
    static QELETitle const m_InternalRailColumn;

    QELETab(QELEBook* book, QELEEnums::TabType type) : mp_book(book), m_type(type) {}
    virtual ~QELETab() = default;
    QELETab(QELETab const&) = delete;
    QELETab& operator=(QELETab const&) = delete;

    virtual std::string className() const { return "QELETab"; }
    virtual void init() {}
    virtual std::string getPBTitle() const;  // the label in the front end
    virtual std::string getPBSuffix();       // what follows the label: the tab's power
    virtual int getPBCode() { return 1; }    // the kind of its node in the front end: a tab
    virtual std::string getTabDescription();
    virtual bool populate(QelBookBundleNodeData* message);
    // Called when the device has changed, before the calculation that follows: a tab creates the rows that the device
    // needs here, and switches rows on that it had not used. It may read coefficient files, which `init` must not: when
    // one is missing, the calculation says so and the next one calls this again.
    virtual void adaptToDevice() {}

    QELEBook* getBook() const { return mp_book; }
    QELEEnums::TabType getType() const { return m_type; }
    unsigned short getIndex() const;
    std::string getTypeAsStr() const;

    QELETable* createTable(QELETitle const* title, QelGridComponentData_ViewType viewType);
    QELETable* getTable(QELETitle const* title) const;  // null when there is none
    QELETable* getTable(unsigned index) const;
    QELETable* getTable(QELEEnums::TitleType type, std::string const& tag) const;  // the first of that name
    unsigned getTableCount() const { return static_cast<unsigned>(m_tables.size()); }

    // The same as in a table; nothing is found without the table.
    QELECell* lookup(QELETitle const* table, std::string const& pattern, QELETitle const* key, QELETitle const* value,
                     bool useRegex = false) const;
    bool lookup(QELETitle const* table, std::string const& pattern, QELETitle const* key, QELETitle const* value,
                std::vector<QELECell*>& cells, bool useRegex = false) const;
    template <typename T>
    void readColumn(QELETitle const* table, QELETitle const* column, std::vector<T>& values) const {
        if (QELETable* found = getTable(table)) found->readColumn(found->getTitleToIndex(column), values);
    }

    // The totals of the power table; false when the tab is disabled or has none.
    bool getTabActivePower(float& watts) { return getTotal(m_ActivePowerColumn, watts); }
    bool getTabStaticPower(float& watts) { return getTotal(m_StaticPowerColumn, watts); }
    bool getTabTotalPower(float& watts) { return getTotal(m_TotalPowerColumn, watts); }

    void setIsEnabled(bool enabled);
    bool isEnabled() const { return m_isEnabled; }

    // Formulas of the power table.
    static void updateRailAndVoltage(QELEUID const& uid);
    static void updateColumnTotal(QELEUID const& uid);
    static void updateTotalPowerColumn(QELEUID const& uid);

  protected:
    using Grid = QELETable::Grid;
    enum Access {
        Computed,
        Editable,
        Hidden  // computed, but not shown: the last columns of a table
    };
    struct Choices : std::vector<std::string> {  // the drop-down list of every cell
        using vector::vector;
    };
    struct Labels : std::vector<std::string> {  // the texts of the first rows
        using vector::vector;
    };
    struct ChoicesByRow : std::vector<Choices> {  // the lists of the first rows, where they differ
        using vector::vector;
    };
    struct Formulas : std::vector<QELEFormula_t> {  // those of the first rows, where they differ
        using vector::vector;
    };
    struct ClosedRows : std::vector<unsigned> {  // rows in which an editable column takes no input and stays blank
        using vector::vector;
    };
    enum DropDownByFormula { DropDown };  // each cell has its own list, which the formula fills

    // A column as a table lists it: title, access, default value, then in any order a formula, drop-down lists, labels
    // and closed rows. The default value gives the type.
    class Column {
      public:
        template <typename Value, typename... Options>
        Column(QELETitle const& title, Access access, Value value, Options... options)
            : m_title(title), m_access(access) {
            setDefault(std::move(value));
            (set(std::move(options)), ...);
        }

      private:
        friend class QELETab;
        void setDefault(int value) { m_type = QELEEnums::CellType::INT, m_int = value; }
        void setDefault(float value) { m_type = QELEEnums::CellType::FLOAT, m_float = value; }
        void setDefault(std::string value) { m_type = QELEEnums::CellType::STRING, m_text = std::move(value); }
        void set(QELEFormula_t formula) { m_formula = formula; }
        void set(Formulas formulas) { m_formulas = std::move(formulas); }
        void set(DropDownByFormula) { m_isDropDown = true; }
        void set(Choices choices) {
            m_isDropDown = true;
            m_choices = std::move(choices);
        }
        void set(ChoicesByRow choices) {
            m_isDropDown = true;
            m_choicesByRow = std::move(choices);
        }
        void set(Labels labels) { m_labels = std::move(labels); }
        void set(ClosedRows rows) { m_closedRows = std::move(rows); }

        QELETitle const& m_title;
        Access m_access;
        QELEEnums::CellType m_type;
        int m_int = 0;
        float m_float = 0;
        std::string m_text;
        QELEFormula_t m_formula = QELECell::NoFormula;
        Formulas m_formulas;
        bool m_isDropDown = false;
        Choices m_choices;
        ChoicesByRow m_choicesByRow;
        Labels m_labels;
        ClosedRows m_closedRows;
    };

    QELETable* addTable(QELETitle const& title, Grid const& grid, unsigned rows, std::vector<Column> const& columns);
    // Rail, voltage and power of each supply rail, and their total; in the tab's upper left corner.
    QELETable* addPowerTable(std::vector<PowerTableRow> const& rails);
    // A row that only heads those below it: a text without values.
    static void makeHeading(QELERow* row);
    // For a table whose formulas know each row: rows that are added later, as by a damaged project file, get none.
    static void closeRows(QELETable* table);

    // The value of a cell, or the fallback for a blank cell, a text that is no number and a missing cell.
    template <typename T>
    static T valueOr(QELECell* cell, std::type_identity_t<T> const& fallback) {
        T value;
        return cell && cell->getVal(value, true) && !qelm::isBlank(value) ? value : fallback;
    }
    // The same in the row of a formula.
    template <typename T>
    static T get(QELEUID const& uid, QELETitle const& column,
                 std::type_identity_t<T> const& blank = qelm::blankValue<T>) {
        return valueOr<T>(uid.row()->getCell(&column), blank);
    }
    template <typename T>
    static void write(QELEUID const& uid, QELETitle const& column, T const& value) {
        uid.row()->getCell(&column)->setValAndMarkEngineClean(value);
    }
    // Writes a result in watts or amperes. What is unset or no finite number becomes 0, so that no row spoils the
    // totals.
    static void writeWatts(QELECell* cell, float watts);
    static void writeWatts(QELEUID const& uid, QELETitle const& column, float watts);

  private:
    bool getTotal(QELETitle const& column, float& watts);

    QELEBook* mp_book;
    QELEEnums::TabType m_type;
    bool m_isEnabled = true;
    std::vector<std::unique_ptr<QELETable>> m_tables;
};
