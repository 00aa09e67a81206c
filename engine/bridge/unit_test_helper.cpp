#include "engine/bridge/unit_test_helper.h"

#include <algorithm>
#include <array>
#include <iostream>
#include <map>
#include <numeric>
#include <optional>

#include "models/framework/helper_utils.h"

namespace {

using Ints = std::vector<int>;

// The demonstration's own numbers: power by cell identifier, every third cell being the sum of the two before it.
struct Numbers {
    std::array<int, 6> jram1{10, 10, 0, 10, 10, 0};
    std::array<int, 6> jram2{10, 10, 0};
    std::array<int, 6> bram1{10, 10, 0, 10, 10, 0};
    int jram = 0, bram = 0, total = 0;
    int selection0 = 40, selection1 = 44;

    Numbers() { addUp(); }

    void addUp() {
        const auto sum = [](Ints const& values) { return QELMHelperUtils::SUM(values); };
        for (auto* cells : {&jram1, &jram2, &bram1})
            for (std::size_t i = 0; i < cells->size(); i += 3) (*cells)[i + 2] = sum({(*cells)[i], (*cells)[i + 1]});
        jram = sum({jram1[2], jram1[5], jram2[2]});
        bram = sum({bram1[2], bram1[5]});
        total = sum({jram, bram});
    }
};
Numbers numbers;

// Drop-down lists that depend on each other: the choice in one cell selects the list of the next.
const Ints keys0{10, 20, 30, 40, 50};
const std::map<int, Ints> lists0{
    {10, {11}}, {20, {21, 22}}, {30, {31, 32, 33}}, {40, {41, 42, 43, 44}}, {50, {51, 52, 53, 54, 55}}};
const std::map<int, Ints> lists1{
    {11, {111}}, {22, {221, 222}}, {33, {331, 332, 333}}, {44, {441, 442, 443, 444}}, {55, {551, 552, 553, 554, 555}}};
const Ints keys2{1000, 2000, 3000, 4000, 5000};
constexpr int firstDependent = 14, lastDependent = 33;  // identifiers of the cells below the lists

void setValue(GenericTreeTableValueData& data, int value, Ints const& list) {
    data.set_intvalue(value);
    *data.mutable_intlist() = {list.begin(), list.end()};
}
void setValue(GenericTreeTableValueData& data, float value, std::vector<float> const& list) {
    data.set_floatvalue(value);
    *data.mutable_floatlist() = {list.begin(), list.end()};
}
void setValue(GenericTreeTableValueData& data, std::string const& value, std::vector<std::string> const& list) {
    data.set_textvalue(value);
    *data.mutable_textlist() = {list.begin(), list.end()};
}

template <typename T>
GenericTreeTableCellData cell(int id, T value, bool editable = false, std::vector<T> const& list = {}) {
    GenericTreeTableCellData data;
    data.set_cellid(id);
    data.set_editable(editable);
    setValue(*data.mutable_value(), value, list);
    return data;
}
constexpr bool editable = true;

using AddColumn = void (*)(GenericTreeTableHeaderData*, int, std::string const&);
using Row = std::vector<GenericTreeTableCellData>;

struct Table {
    std::string title;
    unsigned index;
    std::vector<std::string> columns;
    std::vector<Row> rows;
    AddColumn addColumn = QELEUnitTestHelper::addIntColumn;
};

GenericTreeTableRowData* addRow(GenericTreeTableModelData* model) {
    auto* row = model->add_rows();
    row->set_rowindex(model->rows_size() - 1);
    return row;
}

GenericTreeTableModelData* addTable(QelBookBundleNodeData* node, unsigned tabIndex, Table const& table) {
    auto* grid = node->add_grids();
    grid->set_viewtype(QelGridComponentData::TABLE);
    grid->mutable_constraints()->set_gridcolumn(0);
    grid->mutable_constraints()->set_gridrow(node->grids_size() - 1);
    auto* tab = grid->mutable_tables()->add_tabs();
    tab->set_tabindex(tabIndex);
    auto* data = tab->add_tables();
    data->set_title(table.title);
    data->set_tableindex(table.index);
    auto* model = data->mutable_model();
    auto* header = model->mutable_header();
    for (std::string const& title : table.columns) table.addColumn(header, header->columns_size(), title);
    for (Row const& cells : table.rows) {
        *addRow(model)->mutable_cells() = {cells.begin(), cells.end()};
    }
    return model;
}

Table totalPower(int value) { return {"table0", 0, {"Total Power"}, {{cell(0, value)}}}; }

Table powerRows(std::string const& title, unsigned index, int rows) {
    Table table{title, index, {"Static Power", "Dynamic Power", "Total Power"}, {}};
    for (int id = 0; id < 3 * rows; id += 3)
        table.rows.push_back({cell(id, 10, editable), cell(id + 1, 10, editable), cell(id + 2, 20)});
    return table;
}

void addJramTables(QelBookBundleNodeData* node, unsigned tabIndex) {
    addTable(node, tabIndex, totalPower(60));
    addTable(node, tabIndex, powerRows("Table1", 1, 2));
    addTable(node, tabIndex, powerRows("Table2", 2, 1));
}

Table dropDowns() {
    Ints const& list1 = lists1.at(numbers.selection1);
    Table table{"table3",
                3,
                {"Int DD0", "Int DD1", "Int DD2", "Int DD3"},
                {{cell(0, numbers.selection0, editable, keys0),
                  cell(1, numbers.selection1, editable, lists0.at(numbers.selection0)),
                  cell(2, list1.front(), editable, list1), cell(3, 4000, editable, keys2),
                  cell<std::string>(4, "", editable, {"col1 A", "col1 B", "col1 C", "col1 D", "col1 E", ""}),
                  cell<std::string>(5, "col2 B", editable, {"col2 A", "col2 B", "col2 C", "col2 D", "col2 E"}),
                  cell(6, 20.22f, editable, {10.11f, 20.22f, 30.33f})}},
                QELEUnitTestHelper::addIntDropDownColumn};
    for (int id = firstDependent; id <= lastDependent; ++id) {
        if ((id - firstDependent) % 4 == 0) table.rows.emplace_back();
        Ints list(10);
        std::iota(list.begin(), list.end(), id);
        table.rows.back().push_back(cell(id, id + 4, editable, list));
    }
    return table;
}

using Nodes = google::protobuf::RepeatedPtrField<QelBookBundleNodeData>;

QelBookBundleNodeData* addNode(Nodes* nodes, char const* type, char const* title, std::optional<unsigned> tab = {}) {
    auto* node = nodes->Add();
    node->set_typename_(type);
    node->set_title(title);
    if (tab) node->set_tabindex(*tab);
    return node;
}

void addImportButton(QelBookBundleNodeData* node, char const* description, int kind) {
    auto* button = node->add_buttons();
    button->set_description(description);
    button->set_kind(kind);
    button->set_identifier(0);
    button->set_setting1(1);
}

void fillBook(QelBookBundleData* book) {
    auto* dashboard = addNode(book->mutable_nodes(), "qel_dashboard_tab", "Dashboard", 9);
    addImportButton(dashboard, "Import VXL XML", 4);
    addImportButton(dashboard, "Launch NOC wizard", 3);
    auto* model = addTable(dashboard, 9, {"table0", 0, {}, {}});
    QELEUnitTestHelper::addStringColumn(model->mutable_header(), 0, "STRING EDITABLE");
    QELEUnitTestHelper::addIntColumn(model->mutable_header(), 1, "INT EDITABLE");
    QELEUnitTestHelper::addFloatColumn(model->mutable_header(), 2, "FLOAT EDITABLE");
    QELEUnitTestHelper::addRow(model, "1.2346E-4", 0.00012346f);

    auto* estimation = addNode(book->mutable_nodes(), "qel_estimation_tab", "Estimation", 0);
    addJramTables(addNode(estimation->mutable_children(), "qel_estimation_jram_tab", "JRAM", 1), 1);
    auto* bram = addNode(estimation->mutable_children(), "qel_estimation_bram_tab", "BRAM", 2);
    addTable(bram, 2, totalPower(40));
    addTable(bram, 2, powerRows("Table1", 1, 2));
    addTable(estimation, 0, totalPower(100));
    addTable(estimation, 0, dropDowns());

    auto* correlation = addNode(book->mutable_nodes(), "qel_correlation_tab", "Correlation", 3);
    correlation->set_labelsuffix("(power = 2.31W)");
    correlation->set_severity(3);
    Nodes* children = correlation->mutable_children();
    addNode(children, "qel_correlation_dashboard_tab", "Dashboard");
    auto* hardware = addNode(children, "qel_correlation_hw_tab", "HW Correlation");
    auto* grandchild = addNode(hardware->mutable_children(), "qel_correlation_dashboard_gchild0_tab", "Grandchild 0");
    addNode(grandchild->mutable_children(), "qel_correlation_dashboard_ggchild0_tab", "Great Grandchild 0");
    addNode(children, "qel_correlation_sysmon_tab", "Sysmon Satellites");
}

void addDialog(QelHandshakeData* data, char const* title, char const* message, int setting1, int setting3) {
    auto* dialog = data->mutable_messagedialog();
    dialog->set_title(title);
    dialog->set_message(message);
    dialog->set_setting1(setting1);
    dialog->set_setting2(12345);
    dialog->set_setting3(setting3);
}

void answerWithBook(QelHandshakeData* data, char const* line, char const* title) {
    std::cout << line << std::endl;
    QELEUnitTestHelper::getQelHandshakeDataSize(data);
    addDialog(data, title, "Some power values were adopted to a different voltage. Would you still like to continue?",
              1, 4);
}

// The steps of the wizard by the identifier of the clicked button.
struct WizardButton {
    char const* label;
    int identifier;
    char const* description = nullptr;
    std::optional<int> setting2 = {}, setting3 = {};
};
struct WizardStep {
    char const* title = "NOC Customization Wizard";
    char const* description = "This wizard lets you set power parameters for NOC";
    std::vector<WizardButton> buttons = {};
};
const WizardButton closeWindow{"Close Window", 4};
const std::map<int, WizardStep> wizardSteps{
    {0,
     {.buttons = {{"Create New", 1, nullptr, 1},
                  {"do this", 2, "this will launch edit dialog", {}, 0},
                  {"do that", 3, "this will launch delete dialog", {}, 0},
                  closeWindow}}},
    {2,
     {"NOC Edit Wizard",
      "This wizard lets you EDIT power parameters for NOC",
      {{"do that", 3, nullptr, {}, 0}, {"foo", 10, nullptr, 1}, closeWindow}}},
    {3,
     {"NOC Delete Wizard",
      "This wizard lets you DELETE power parameters for NOC",
      {{"do this", 2, nullptr, {}, 0}, {"bar", 10, nullptr, 1}, closeWindow}}},
};

void fillWizard(QelBookBundleNodeData* node, WizardStep const& step) {
    node->set_kind(2);
    node->set_title(step.title);
    node->set_description(step.description);
    for (WizardButton const& button : step.buttons) {
        auto* data = node->add_buttons();
        data->set_kind(1);
        data->set_label(button.label);
        data->set_identifier(button.identifier);
        if (button.description) data->set_description(button.description);
        if (button.setting2) data->set_setting2(*button.setting2);
        if (button.setting3) data->set_setting3(*button.setting3);
    }
    constexpr unsigned tabIndex = 10;
    addJramTables(node, tabIndex);
    addTable(node, tabIndex, {"Table3", 3, {"foo"}, {{cell(0, 123, editable)}}});
    addTable(node, tabIndex, {"Table4", 3, {"bar"}, {{cell(0, 123, editable)}}});
}

QelTabPacket* addTabPacket(QelBookPacketData* packet, unsigned tab, int power) {
    auto* data = packet->add_tabs();
    data->set_tabid(tab);
    data->set_labelsuffix(std::to_string(power) + "mW");
    return data;
}

QelTablePacket* addTablePacket(QelTabPacket* tab, unsigned table) {
    auto* data = tab->add_tables();
    data->set_tableid(table);
    return data;
}

QelCellPacket* addCellPacket(QelTablePacket* table, int id, int row, unsigned column, int value,
                             Ints const& list = {}) {
    auto* data = table->add_cells();
    data->set_cellid(id);
    data->set_rowindex(row);
    data->set_column(column);
    data->mutable_intpacket()->set_value(value);
    *data->mutable_intpacket()->mutable_dropdown() = {list.begin(), list.end()};
    return data;
}

void addColumn(GenericTreeTableHeaderData* header, int index, std::string const& title, int columnClass) {
    auto* column = header->add_columns();
    column->set_title(title);
    column->set_index(index);
    column->set_columnclass(columnClass);
}

}  // namespace

void QELEUnitTestHelper::initTempTestTables() { numbers = {}; }

void QELEUnitTestHelper::handleNewProject(QelHandshakeData* data) {
    answerWithBook(data, "DBG-901: New Project", "Create New Project");
}
void QELEUnitTestHelper::handleOpenProject(QelHandshakeData* data) {
    answerWithBook(data, "DBG-902: Open Project", "Open Project");
}
void QELEUnitTestHelper::handleSaveProject(QelHandshakeData* data) {
    answerWithBook(data, "DBG-903: Save Project", "Save Project");
}
void QELEUnitTestHelper::handleSaveAsProject(QelHandshakeData* data) {
    answerWithBook(data, "DBG-904: Save As Project ", "Save As Project");
}
void QELEUnitTestHelper::handleCloseProject(QelHandshakeData* data) {
    answerWithBook(data, "DBG-905: Close Project", "Close Project");
}
void QELEUnitTestHelper::handleImportXml(QelHandshakeData* data) {
    answerWithBook(data, "DBG-906: Import XML", "Import XML");
}
void QELEUnitTestHelper::handleImportZam(QelHandshakeData* data) { handleImportXml(data); }
void QELEUnitTestHelper::handleExportXml(QelHandshakeData* data) {
    answerWithBook(data, "DBG-907: Export XML", "Export XML");
}

void QELEUnitTestHelper::handleDeviceChange(QelHandshakeData* data) {
    std::cout << "DBG-908: Device Change" << std::endl;
    data->Clear();
}

void QELEUnitTestHelper::handleRecalculate(QelHandshakeData*) { std::cout << "DBG-909: Re-Calculate" << std::endl; }

void QELEUnitTestHelper::handleButtonClick(QelHandshakeData* data) {
    std::cout << "DBG-910: Button-Click" << std::endl;
    const int identifier = data->has_operation() ? data->operation().button().identifier() : -1;
    data->Clear();
    if (identifier == 1) {
        addDialog(data, "NOC power Error", "Errors occured during setting NOC power", 3, 3);
    } else if (identifier != closeWindow.identifier) {
        const auto step = wizardSteps.find(identifier);
        fillWizard(data->mutable_bookbundle()->add_nodes(), step == wizardSteps.end() ? WizardStep{} : step->second);
    }
}

void QELEUnitTestHelper::absorbGuiToEngineData(QelHandshakeData* data) {
    for (auto const& tab : data->bookpacket().tabs())
        for (auto const& table : tab.tables())
            for (auto const& cell : table.cells()) {
                if (!cell.has_intpacket()) continue;
                const std::pair place{tab.tabid(), table.tableid()};
                const int value = cell.intpacket().value();
                if (place == std::pair{0u, 3u} && cell.cellid() == 0 && search(keys0, value) >= 0)
                    numbers.selection0 = value;
                auto* cells = place == std::pair{1u, 1u}   ? &numbers.jram1
                              : place == std::pair{1u, 2u} ? &numbers.jram2
                              : place == std::pair{2u, 1u} ? &numbers.bram1
                                                           : nullptr;
                if (cells && cell.cellid() < cells->size()) (*cells)[cell.cellid()] = value;
            }
    numbers.addUp();
}

void QELEUnitTestHelper::clearEngineToGuiData(QelHandshakeData* data) { data->Clear(); }

void QELEUnitTestHelper::populateOutgoingProtobuf(QelHandshakeData* data) {
    auto* packet = data->mutable_bookpacket();
    auto* jram = addTabPacket(packet, 1, numbers.jram);
    addCellPacket(addTablePacket(jram, 0), 0, 0, 0, numbers.jram)
        ->set_text("The total new power is " + std::to_string(numbers.jram));
    auto* jram1 = addTablePacket(jram, 1);
    addCellPacket(jram1, 2, 0, 2, numbers.jram1[2]);
    addCellPacket(jram1, 5, 1, 2, numbers.jram1[5]);
    addCellPacket(addTablePacket(jram, 2), 2, 0, 2, numbers.jram2[2]);

    auto* bram = addTabPacket(packet, 2, numbers.bram);
    addCellPacket(addTablePacket(bram, 0), 0, 0, 0, numbers.bram);
    auto* bram1 = addTablePacket(bram, 1);
    addCellPacket(bram1, 2, 0, 2, numbers.bram1[2]);
    addCellPacket(bram1, 5, 1, 2, numbers.bram1[5]);

    data->mutable_status()->set_summarytext("Total power = " + std::to_string(numbers.total));
    data->mutable_status()->set_devicetext("JRAM = " + std::to_string(numbers.jram) +
                                           ", BRAM = " + std::to_string(numbers.bram));

    auto* estimation = addTabPacket(packet, 0, numbers.total);
    estimation->set_severity(numbers.total % 2 == 0 ? 2 : numbers.total % 3 == 0 ? 3 : 1);
    addCellPacket(addTablePacket(estimation, 0), 0, 0, 0, numbers.total);
    auto* dropDowns = addTablePacket(estimation, 3);
    Ints const& list0 = lists0.at(numbers.selection0);
    numbers.selection1 = list0.back();
    Ints const& list1 = lists1.at(numbers.selection1);
    const int chosen = search(keys0, numbers.selection0);
    addCellPacket(dropDowns, 1, 0, 1, numbers.selection1, list0);
    addCellPacket(dropDowns, 2, 0, 2, list1.front(), list1);
    addCellPacket(dropDowns, 3, 0, 3, keys2[chosen]);
    for (int id = firstDependent; id <= lastDependent; ++id) {
        auto* cell = dropDowns->add_cells();
        cell->set_cellid(id);
        cell->mutable_intpacket()->set_value(id + chosen);
    }
}

unsigned QELEUnitTestHelper::getQelHandshakeDataSize(QelHandshakeData* data) {
    data->Clear();
    fillBook(data->mutable_bookbundle());
    data->mutable_status()->set_projectopen(true);
    data->mutable_status()->set_projectsaved(false);
    return static_cast<unsigned>(data->ByteSizeLong());
}

void QELEUnitTestHelper::addIntColumn(GenericTreeTableHeaderData* header, int index, std::string const& title) {
    addColumn(header, index, title, 500);
}
void QELEUnitTestHelper::addFloatColumn(GenericTreeTableHeaderData* header, int index, std::string const& title) {
    addColumn(header, index, title, 200);
}
void QELEUnitTestHelper::addStringColumn(GenericTreeTableHeaderData* header, int index, std::string const& title) {
    addColumn(header, index, title, 700);
}
void QELEUnitTestHelper::addBoolColumn(GenericTreeTableHeaderData* header, int index, std::string const& title) {
    addColumn(header, index, title, 100);
}
void QELEUnitTestHelper::addStringDropDownColumn(GenericTreeTableHeaderData* header, int index,
                                                 std::string const& title) {
    addColumn(header, index, title, 810);
}
void QELEUnitTestHelper::addIntDropDownColumn(GenericTreeTableHeaderData* header, int index, std::string const& title) {
    addColumn(header, index, title, 820);
}
void QELEUnitTestHelper::addFloatDropDownColumn(GenericTreeTableHeaderData* header, int index,
                                                std::string const& title) {
    addColumn(header, index, title, 830);
}

void QELEUnitTestHelper::addRow(GenericTreeTableModelData* model, std::string const& text, float number) {
    auto* row = ::addRow(model);
    row->add_cells()->mutable_value()->set_textvalue(text);
    row->add_cells()->mutable_value()->set_intvalue(0);
    row->add_cells()->mutable_value()->set_floatvalue(number);
}

void QELEUnitTestHelper::addRow(GenericTreeTableModelData* model, float number) {
    ::addRow(model)->add_cells()->mutable_value()->set_floatvalue(number);
}

void QELEUnitTestHelper::createTable(GenericTreeTablesData* tables, std::string const& name, int rows, int columns) {
    createTabTable(tables->add_tabs(), name + "1", rows, columns);
}

void QELEUnitTestHelper::createTabTable(GenericTreeTablesTabData* tab, std::string const& title, int rows,
                                        int columns) {
    auto* table = tab->add_tables();
    table->set_title(title);
    auto* model = table->mutable_model();
    for (int column = 1; column <= columns; ++column)
        addStringColumn(model->mutable_header(), column - 1, "column" + std::to_string(column));
    for (int row = 1; row <= rows; ++row) {
        auto* data = model->add_rows();
        data->set_rowindex(row);
        for (int column = 1; column <= columns; ++column)
            data->add_cells()->mutable_value()->set_textvalue(std::to_string(column) + "," + std::to_string(row));
    }
}

int QELEUnitTestHelper::search(std::vector<int> const& values, int value) {
    const auto found = std::find(values.begin(), values.end(), value);
    return found == values.end() ? -1 : static_cast<int>(found - values.begin());
}
