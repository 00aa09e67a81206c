/*
 * Stores the workbook's values in typed cells, computes them on demand and describes them to the
 * front end. A read or write of a value first reports to the global calculation manager, then
 * reaches the stored value through peek or assign, which convert between int, float and text. An
 * evaluating read of a dirty cell runs its formula, and that formula has to leave the cell engine
 * clean. Describing a cell evaluates it first, then fills the message, and marks the front end's
 * side clean last.
 */
#include "engine/core/cell.h"

#include <iostream>

#include "engine/core/table.h"
#include "models/framework/helper_utils.h"
#include "models/framework/reflection.h"
#include "platform/protocol.pb.h"

using namespace qelm;

namespace {

// Between the types of cells, and of those who read and write them. Blank stays blank.
template <typename To, typename From>
To convert(From const& value) {
    // The order of the branches matters: text is chosen before the blank test, so ToString decides
    // how a blank number reads as text.
    if constexpr (std::is_same_v<To, From>) {
        return value;
    } else if constexpr (std::is_same_v<To, std::string>) {
        return QELMHelperUtils::ToString(value);
    } else if (isBlank(value)) {
        // Without this branch a blank would go through the number conversions below as if it were
        // an ordinary value.
        return blankValue<To>;
    } else if constexpr (std::is_same_v<From, std::string>) {
        if constexpr (std::is_same_v<To, int>) return QELMHelperUtils::s2i(value);
        if constexpr (std::is_same_v<To, float>) return QELMHelperUtils::s2f(value);
    } else if constexpr (std::is_same_v<To, float>) {
        // A float holds whole numbers exactly up to 16777216; beyond that an int may be rounded,
        // so 16777217 becomes 16777216.
        return static_cast<float>(value);
    } else {
        // Casting a float that int cannot hold is undefined, hence the range test. The upper bound
        // is exclusive because 2147483648 is one more than the largest int. Inside the range the
        // cast cuts towards zero, 2.9 to 2 and -2.9 to -2; 3e9 and NaN fail the test and give the
        // lowest int.
        constexpr float limit = 2147483648.0f;
        return value >= -limit && value < limit ? static_cast<int>(value) : std::numeric_limits<int>::min();
    }
}

// The fields of a message that hold a value of each type.
void setValue(GenericTreeTableValueData& message, int value) { message.set_intvalue(value); }
void setValue(GenericTreeTableValueData& message, float value) { message.set_floatvalue(value); }
void setValue(GenericTreeTableValueData& message, std::string const& value) { message.set_textvalue(value); }
void addChoice(GenericTreeTableValueData& message, int value) { message.add_intlist(value); }
void addChoice(GenericTreeTableValueData& message, float value) { message.add_floatlist(value); }

std::string describe(QELECell* cell) { return QELEUID(cell).describe(); }

}  // namespace

// Replaces the message's field by raw bytes under the same number: what the field held, followed
// by the encoded texts. This works because protobuf reads joined encodings of a message as one
// merged message, and writes unknown fields out with the rest.
void QELETextList::addTo(google::protobuf::Message* message, int field, int list) const {
    if (empty()) return;
    // The encoding is kept for one field number; another number encodes again. Field numbers start
    // at 1, so the initial 0 forces the first encoding. A change of the texts is not noticed here,
    // so a list must stay as it is once it has been encoded.
    if (m_encodedField != list) {
        google::protobuf::UnknownFieldSet texts;
        // One record for each text, all with the same number, is how protobuf encodes a repeated
        // string field.
        for (std::string const& text : *this) texts.AddLengthDelimited(list, text);
        m_encoded.clear();
        texts.SerializeToString(&m_encoded);
        m_encodedField = list;
    }
    google::protobuf::Reflection const& reflection = *message->GetReflection();
    google::protobuf::FieldDescriptor const* descriptor = message->GetDescriptor()->FindFieldByNumber(field);
    google::protobuf::Message const& content = reflection.GetMessage(*message, descriptor);
    std::string& bytes = *reflection.MutableUnknownFields(message)->AddLengthDelimited(field);
    bytes.reserve(content.ByteSizeLong() + m_encoded.size());
    content.AppendToString(&bytes);
    bytes += m_encoded;
    // This comes last because content refers to the field being cleared. If the field stayed, it
    // would be sent twice, and the reader's merge would double its repeated fields.
    reflection.ClearField(message, descriptor);
}

QELECell::QELECell() {
    // This state counts as engine dirty, so the first evaluating read calls runFormula.
    setState(CellState::DIRTY_DISABLED);
    QELECalculationMgr::getGlobal().requestFullCalculation();  // the graph does not know this cell
}

QELECell::~QELECell() { clearState(); }

// The row and index are set after construction, so the constructors cannot use them. The cell does
// not own its row. A type without a case gives null, which callers have to expect.
std::unique_ptr<QELECell> QELECell::CreateCell(CellType type, QELERow* row, QELEIndex_t index) {
    std::unique_ptr<QELECell> cell;
    switch (type) {
        case CellType::INT:
            cell = std::make_unique<QELEIntCell>();
            break;
        case CellType::FLOAT:
            cell = std::make_unique<QELEFloatCell>();
            break;
        case CellType::STRING:
            cell = std::make_unique<QELEStringCell>();
            break;
        case CellType::HEADER:
            cell = std::make_unique<QELEHeaderCell>();
            break;
        default:
            return nullptr;
    }
    cell->mp_row = row;
    cell->m_index = index;
    return cell;
}

// The base class does not know the type of the stored value, so blank goes in through the text
// overload and assign converts it.
void QELECell::setBlankAndMarkEngineClean() { setValAndMarkEngineClean(std::string()); }
void QELECell::setBlankAndState(CellState state) { setValAndState(std::string(), state); }

// The list counts as a result of the formula: writing it is reported to the calculation and marks
// the whole cell engine clean, though the value stays as it was. The column check just prints a
// message; the list is set either way.
template <typename Values>
void QELECell::writeDDVals(Values const& values) {
    if (!isInADropdownColumn()) {
        std::cout << "Error: Trying to set a drop-down value for a non drop-down column: " << describe(this)
                  << std::endl;
    }
    QELECalculationMgr::getGlobal().registerAction(QELECalculationMgr::WRITE_DROPDOWN, this);
    assignDDVals(values);
    markEngineClean();
}

void QELECell::setDDValsAndMarkEngineClean(std::vector<int> const& values) { writeDDVals(values); }
void QELECell::setDDValsAndMarkEngineClean(std::vector<float> const& values) { writeDDVals(values); }
void QELECell::setDDValsAndMarkEngineClean(std::vector<std::string> const& values) { writeDDVals(values); }
void QELECell::setDDValsAndMarkEngineClean(std::shared_ptr<QELETextList const> const& values) { writeDDVals(values); }

std::string QELECell::getStateName() const {
    std::string name;
    QELEEnums::enum_to_string(getState(), name);
    return name;
}

void QELECell::NoFormula(QELEUID const& uid) {
    if (uid.cell()) uid.cell()->markEngineClean();
}

void QELECell::runFormula() {
    // The value is already there, so no evaluation frame is opened and the cell is just marked
    // clean.
    if (m_formula == NoFormula) return markEngineClean();
    const auto printState = [this] {
        QELMReflection details(QELMReflection::SINGLE_LINE);
        details.field("uid.describe()", describe(this));
        details.field("getState()", getStateName());
        std::cout << "\t" << details.text() << std::endl;
    };
    // The flag is set while this cell's formula runs, so coming back here means that it needs its
    // own result. If A reads B and B reads A, the second run of A stops here, and B goes on with
    // the value A holds at present. Once a formula has written its own cell, that cell is clean
    // and a read of it no longer gets here.
    if (m_isEvaluating) {
        std::cout << "Error: Cell described below has a formula associated with it that creates a cyclic dependancy "
                     "with the cell it-self. The cell's value will not be calculated properly."
                  << std::endl;
        printState();
        std::cout << "Resolution: If you are trying to get previous value of the cell from cell's formula function "
                     "it-self, for getting previous value pass argument evaluateIfDirty=false to getVal."
                  << std::endl;
        return;
    }

    // The cell and its frame are left in order when the formula throws.
    struct Evaluation {
        QELECell* mp_cell;
        QELECalculationMgr& m_calculation = QELECalculationMgr::getGlobal();
        bool m_finished = false;
        explicit Evaluation(QELECell* cell) : mp_cell(cell) {
            cell->m_isEvaluating = true;
            m_calculation.registerAction(QELECalculationMgr::BEGIN_EVAL, cell);
        }
        void finish() {
            // Set before the report, so that the destructor does not abandon the frame as well if
            // END_EVAL throws.
            m_finished = true;
            m_calculation.registerAction(QELECalculationMgr::END_EVAL, mp_cell);
        }
        // Runs on a normal return and on an exception alike. If the flag stayed set, later runs of
        // this cell would be taken for a cycle.
        ~Evaluation() {
            if (!m_finished) m_calculation.abandonEval();
            mp_cell->m_isEvaluating = false;
        }
    } evaluation(this);

    m_formula(QELEUID(this));
    evaluation.finish();
    // Writing the value or the drop-down list through the MarkEngineClean methods is enough to
    // pass this test.
    if (isEngineClean()) return;
    std::cout << "Error: Cell described below has a formula associated with it that does not mark engine value clean "
                 "for the cell."
              << std::endl;
    printState();
    // Marked clean all the same, with the value it has; otherwise each evaluating read would run
    // the formula again.
    markEngineClean();
}

// Null for a cell without a row, a row without a table, or a table without rows; the callers below
// pass that on.
QELEHeaderRow* QELECell::getHeaderRow() const {
    QELETable* table = mp_row ? mp_row->getTable() : nullptr;
    return table && table->getRowCount() != 0 ? table->getHeaderRow() : nullptr;
}

QELECell* QELECell::getHeaderDefaultCell() {
    QELEHeaderRow* header = getHeaderRow();
    if (!header) return nullptr;
    // The header row holds two cells for each column, a data row one. In the header row, indices 6
    // and 7 both belong to column 3; in a data row, index 3 does.
    return header->getDefaultCell(header == mp_row ? m_index / 2 : m_index);
}

QELEHeaderCell* QELECell::getHeaderDisplayCell() {
    QELEHeaderRow* header = getHeaderRow();
    if (!header) return nullptr;
    return dynamic_cast<QELEHeaderCell*>(header->getDisplayCell(header == mp_row ? m_index / 2 : m_index));
}

bool QELECell::isInADropdownColumn() {
    QELEHeaderCell const* header = getHeaderDisplayCell();
    return header && header->m_isDropdownColumn;
}

// Called at the end of populate, after the evaluation, so that an editable flag changed by the
// formula is sent as it now stands, and before the cell counts as known to the front end.
bool QELECell::populateCommon(GenericTreeTableCellData* message) {
    message->set_editable(m_isEditable);
    message->set_noteditable(!m_isEditable);
    message->set_reserved(0);
    message->set_background(getBackground());
    message->set_cellid(QELEUID(this).getNumber());
    markGuiClean();
    return true;
}

template <typename T>
std::string QELETemplateCell<T>::className() const {
    return getCellType() == CellType::INT     ? "QELEIntCell"
           : getCellType() == CellType::FLOAT ? "QELEFloatCell"
                                              : "QELEStringCell";
}

template <typename T>
QELEEnums::CellType QELETemplateCell<T>::getCellType() const {
    if constexpr (std::is_same_v<T, int>) return CellType::INT;
    if constexpr (std::is_same_v<T, float>) return CellType::FLOAT;
    return CellType::STRING;
}

// The result tells whether the stored value is blank, not whether the conversion went well: a
// float cell holding 3e9, read as int, gives the lowest int and still returns true.
template <typename T>
bool QELETemplateCell<T>::peek(int& value) const {
    value = convert<int>(m_val);
    return !isBlank(m_val);
}

template <typename T>
bool QELETemplateCell<T>::peek(float& value) const {
    value = convert<float>(m_val);
    return !isBlank(m_val);
}

template <typename T>
bool QELETemplateCell<T>::peek(std::string& value) const {
    value = convert<std::string>(m_val);
    return !isBlank(m_val);
}

// Callers must use the returned reference, not the buffer, which stays untouched for a text cell.
// The reference follows the cell's later writes in one case and needs the buffer to live on in the
// other.
template <typename T>
std::string const& QELETemplateCell<T>::peekText(std::string& buffer) const {
    if constexpr (std::is_same_v<T, std::string>) {
        return m_val;
    } else {
        return buffer = convert<std::string>(m_val);
    }
}

// What is stored is the converted value, so precision is lost for good: 2.7 written to an int cell
// reads back as 2, even as a float. Reporting the write and changing the state are left to the
// callers.
template <typename T>
void QELETemplateCell<T>::assign(int const& value) {
    m_val = convert<T>(value);
}

template <typename T>
void QELETemplateCell<T>::assign(float const& value) {
    m_val = convert<T>(value);
}

template <typename T>
void QELETemplateCell<T>::assign(std::string const& value) {
    m_val = convert<T>(value);
}

// Values of another type are converted first and passed to this method again, which then takes the
// first branch and stores them.
template <typename T>
template <typename From>
void QELETemplateCell<T>::assignConvertedDDVals(std::vector<From> const& values) {
    if constexpr (std::is_same_v<T, From>) {
        // the cells of a column mostly offer the same: they share one list
        QELETable const* table = getRow() ? getRow()->getTable() : nullptr;
        auto const* above =
            table ? dynamic_cast<QELETemplateCell*>(table->getCellAt(getRow()->getIndex() - 1, getIndex())) : nullptr;
        // The whole lists are compared, so sharing never changes what a cell offers. The look at
        // the cell above is not reported as a read and creates no dependency. If that cell has no
        // list and the new one is empty, the null pointer is copied, which also reads as empty.
        const bool isShared = above && above->getDDVals() == values;
        mp_ddVals = isShared ? above->mp_ddVals : std::make_shared<List const>(values);
    } else {
        std::vector<T> converted;
        converted.reserve(values.size());
        for (From const& value : values) converted.push_back(convert<T>(value));
        assignConvertedDDVals(converted);
    }
}

template <typename T>
void QELETemplateCell<T>::assignDDVals(std::vector<int> const& values) {
    assignConvertedDDVals(values);
}

template <typename T>
void QELETemplateCell<T>::assignDDVals(std::vector<float> const& values) {
    assignConvertedDDVals(values);
}

template <typename T>
void QELETemplateCell<T>::assignDDVals(std::vector<std::string> const& values) {
    assignConvertedDDVals(values);
}

// A text cell takes over the caller's list itself, with its stored encoding. A number cell has to
// convert the texts into a list of its own, and needs a pointer that is not null.
template <typename T>
void QELETemplateCell<T>::assignDDVals(std::shared_ptr<QELETextList const> const& values) {
    if constexpr (std::is_same_v<T, std::string>) {
        mp_ddVals = values;
    } else {
        assignConvertedDDVals(*values);
    }
}

template <typename T>
auto QELETemplateCell<T>::getDDVals() const -> List const& {
    // A null pointer stands for no list; the static empty one gives the returned reference
    // something lasting to refer to.
    static List const none;
    return mp_ddVals ? *mp_ddVals : none;
}

template <typename T>
bool QELETemplateCell<T>::getDDVals(std::vector<std::string>& texts) const {
    texts.clear();
    for (T const& value : getDDVals()) texts.push_back(convert<std::string>(value));
    return !texts.empty();
}

template <typename T>
void QELETemplateCell<T>::copyAssignElements(QELECell* target) const {
    auto* cell = dynamic_cast<QELETemplateCell*>(target);
    if (!cell) {
        std::cout << "Error:: Incorrect tyep of cell passed to aopyAssign API" << std::endl;
        return;
    }
    // Goes through write, so that a calculation in progress sees the change, and does not mark the
    // target clean. The list is then shared, not copied.
    cell->write(m_val);
    cell->mp_ddVals = mp_ddVals;
    if (!cell->getRow()) {
        std::cout << "Error: Please create a cell object before assignment operation.";
        return;
    }
    cell->m_isEditable = m_isEditable;
    cell->m_formula = m_formula;
}

template <typename T>
bool QELETemplateCell<T>::populate(GenericTreeTableCellData* message) {
    if (!message) return false;
    GenericTreeTableValueData& content = *message->mutable_value();
    T value;
    // Evaluated before the list and the editable flag are read, since the formula may set those
    // too. For a blank cell the message gets no value.
    const bool hasValue = getVal(value, true);
    if (hasValue) setValue(content, value);
    message->set_format(getCellType() == CellType::FLOAT ? 3 : 0);
    if constexpr (std::is_same_v<T, std::string>) {
        // Has to follow setValue: addTo takes what the value field holds at that moment and then
        // clears it, so content is not to be used afterwards.
        getDDVals().addTo(message, GenericTreeTableCellData::kValueFieldNumber,
                          GenericTreeTableValueData::kTextListFieldNumber);
    } else {
        char const* type = std::is_same_v<T, int> ? "int" : "float";
        for (T const& choice : getDDVals()) {
            if (isBlank(choice)) {
                std::cout << "Error: Trying to set a blank value for below " << type
                          << " drop-down cell can make GUI unstable. Please make the cell type as string in init "
                             "function if it's mandatory to show it as blank. You can still use it as if it's "
                          << (std::is_same_v<T, int> ? "an " : "a ") << type
                          << " cell everywhere else.\nCell: " << describe(this) << std::endl;
            }
            addChoice(content, choice);
        }
        if (!hasValue && !getDDVals().empty()) {
            std::cout
                << "Error: Blank dropdown value is only supported for String type. Trying to set a blank value for "
                << type << " drop-down cell: " << describe(this) << std::endl;
        }
    }
    return populateCommon(message);
}

// The member definitions stand in this source file, so other files can link just the types
// instantiated here. A further cell type needs its own line.
template class QELETemplateCell<int>;
template class QELETemplateCell<float>;
template class QELETemplateCell<std::string>;

// A target that is not a header cell becomes null in the cast, and the base method reports it. The
// target keeps its own m_isDropdownColumn.
void QELEHeaderCell::copyAssignElements(QELECell* target) const {
    QELEStringCell::copyAssignElements(dynamic_cast<QELEHeaderCell*>(target));
}

QELECell* QELEHeaderCell::getDefaultCell() { return getHeaderDefaultCell(); }

// The type comes from the column's default cell, as the header cell itself is of type HEADER. An
// int column gives 500, or 820 with a drop-down list; without a default cell the result is 700 in
// both cases.
int QELEHeaderCell::getPBColumnClass() {
    QELECell const* cell = getDefaultCell();
    switch (cell ? cell->getCellType() : CellType::HEADER) {
        case CellType::FLOAT:
            return m_isDropdownColumn ? 830 : 200;
        case CellType::INT:
            return m_isDropdownColumn ? 820 : 500;
        case CellType::STRING:
            return m_isDropdownColumn ? 810 : 700;
        default:
            return 700;
    }
}

bool QELEHeaderCell::populate(GenericTreeTableColumnData* message) {
    if (!message) return false;
    // Two header cells stand for one column, so header index 7 gives column 3.
    const QELEIndex_t column = getIndex() / 2;
    std::string text;
    getVal(text, true);
    message->set_title(text);
    message->set_index(column);
    message->set_off1(false);
    message->set_off2(false);
    message->set_index64(column);
    message->set_columnclass(getPBColumnClass());
    message->set_off3(false);
    message->set_off4(false);
    // The default cell's value is not part of this message, just its type by way of the column
    // class; it is marked as known together with the title.
    if (QELECell* cell = getDefaultCell()) cell->markGuiClean();
    markGuiClean();
    return true;
}
