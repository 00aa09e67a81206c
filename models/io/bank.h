#pragma once

#include <map>

#include "models/framework/model.h"

// What the store of a bank holds for each buffer and I/O standard: a cell, the coefficient from which it starts, and
// the rail that takes it from the standard of the pin.
#define QELM_BUFFER_CELLS(CELL)                                      \
    CELL(AC_VCCAUX_CURRENT, "VCCAUX_AC", "AC_VCCAUX")                \
    CELL(AC_VCCIO_CURRENT, "VCCINT_IO_AC", "AC_VCCIO")               \
    CELL(AC_VCCO_CURRENT, "VCCO_AC", "AC_VCCO")                      \
    CELL(AC_VCCO_PREDRV_CURRENT, "VCCO_PREDRV_AC", "AC_VCCO_PREDRV") \
    CELL(DC_VCCAUX_CURRENT, "VCCAUX_DC", "DC_VCCAUX")                \
    CELL(DC_VCCIO_CURRENT, "VCCINT_IO_DC", "DC_VCCIO")               \
    CELL(DC_VCCO_CURRENT, "VCCO_DC", "")                             \
    CELL(DC_VCCO_PREDRV_CURRENT, "VCCO_PREDRV_DC", "DC_VCCO_PREDRV") \
    CELL(OFFCHIP_POWER, "", "OFFCHIP")                               \
    CELL(ONCHIP_POWER, "", "DC_VCCO")                                \
    CELL(PW, "PW", "") /* the share of time at the high level */     \
    CELL(VOH, "", "")                                                \
    CELL(VOL, "", "")

struct QELMBufferCells {
#define QELM_CELL(NAME, COEFFICIENT, RAIL) NAME,
    enum Cell : unsigned { QELM_BUFFER_CELLS(QELM_CELL) };
#undef QELM_CELL
#define QELM_CELL(NAME, COEFFICIENT, RAIL) {NAME, #NAME, COEFFICIENT, RAIL},
    static constexpr struct {
        Cell cell;
        std::string_view name;
        std::string_view coefficient;
        std::string_view rail;
    } list[]{QELM_BUFFER_CELLS(QELM_CELL)};
#undef QELM_CELL
};
#undef QELM_BUFFER_CELLS

// The slots of the rails that both kinds of banks have on both sides.
#define QELM_BUFFER_RAILS(BUFFER, CELL)                                                                      \
    BUFFER##_AC_VCCAUX_##CELL, BUFFER##_AC_VCCIO_##CELL, BUFFER##_AC_VCCO_##CELL, BUFFER##_DC_VCCAUX_##CELL, \
        BUFFER##_DC_VCCIO_##CELL, BUFFER##_DC_VCCO_##CELL

namespace qelm {

// The voltage across the near one of two resistances in series.
inline float dividedVoltage(float voltage, float near, float far) { return voltage * ratioOf(near, near + far); }

}  // namespace qelm

// What the models of the two kinds of I/O banks have in common. They estimate one pin, which has an input buffer, an
// output buffer or both. Its power comes from the cells of its own standards; only `calculate` fills the others too.
// DATA_RATE is "SDR", "DDR", "Clock" or "Async", IO_DIRECTION "INPUT", "OUTPUT", "BIDI", "BIDI_INPUT" or "BIDI_OUTPUT".
// The supply of VCCO delivers VCCO_POWER, and OFFCHIP_POWER besides, which heats what stands outside the device.
template <typename P, typename Data>
class QELMIoBankSheet : public QELMSheet<P, Data> {
    using Slot = typename P::FloatEnum;
    using Cell = QELMBufferCells::Cell;
    struct Side;
    struct Standard;

  public:
    using Cells = typename QELMSheet<P, Data>::Cells;

    QELMIoBankSheet(QELMIoBankSheet const&) = delete;
    QELMIoBankSheet& operator=(QELMIoBankSheet const&) = delete;

    // A buffer with one standard, as the formula of one of its cells sees it.
    class Buffer {
      public:
        Buffer(Cells& cells, Side const& side, Standard const& standard, std::string_view coefficient)
            : m_cells(cells), m_side(side), m_standard(standard), m_coefficient(coefficient) {}

        float operator[](Slot slot) const { return m_cells[slot]; }
        float operator[](Cell cell) const { return m_cells[m_standard.slots[cell]]; }

        // The coefficient from which the cell starts, another one of the standard, and one that all standards share.
        float coefficient() const { return coefficient(m_coefficient); }
        float coefficient(std::string_view key) const {
            return read(m_cells.data.*m_side.coefficients, m_standard.name, key);
        }
        template <typename Table>
        float coefficient(Table Data::*table, std::string_view key) const {
            return read(m_cells.data.*table, key);
        }

        // A differential standard has two lines.
        int lines() const { return m_standard.name.starts_with("DIFF_") ? 2 : 1; }

        // The power in an input termination with equal legs to the supply and to ground.
        float splitTerminationPower(float supply, float pw) const {
            const float termination = (*this)[P::INPUT_TERMINATION];
            const float vol = (*this)[Cell::VOL];
            const float voh = (*this)[Cell::VOH];
            const float low = vol * vol + (supply - vol) * (supply - vol);
            const float high = (supply - voh) * (supply - voh) + voh * voh;
            if (!(termination > 0)) return 0;
            return (low * (1 - pw) + high * pw) * (1000 * lines()) / (termination + termination);
        }

        // What an output draws from VCCO to switch the pad, the package and the load.
        float loadCurrent(std::string_view package = "CPKG") const {
            const float pad = coefficient(&Data::CapData, "CIO_HP");
            const float total = pad + (*this)[P::OUTPUT_LOAD] + coefficient(&Data::CapData, package);
            return qelm::ratioOf(total * coefficient("VCCO_AC"), coefficient("OBUF_LOAD") + pad);
        }

      private:
        // An absent coefficient counts as 0, and is reported only when the pin uses the buffer.
        template <typename Table, typename... Keys>
        float read(Table const& table, Keys const&... keys) const {
            const float value = table.get(keys...);
            if (!qelm::isUnset(value)) return value;
            const bool isUsed = m_cells[m_side.count] != 0 && m_cells[m_side.standard] == m_standard.name;
            return isUsed ? table(keys...) : 0;
        }

        Cells& m_cells;
        Side const& m_side;
        Standard const& m_standard;
        const std::string_view m_coefficient;
    };

    // The formulas of a standard. A cell without one takes the usual one of its side, its coefficient, or 0.
    using Formulas = std::map<Cell, float (*)(Buffer const&)>;

  protected:
    QELMIoBankSheet(Formulas const& usualInputs, Formulas const& usualOutputs)
        : m_inputs{"IBUF_", P::INPUT_IO_STANDARD, P::NUM_INPUTS, &Data::Ibuf, usualInputs, {}},
          m_outputs{"OBUF_", P::OUTPUT_IO_STANDARD, P::NUM_OUTPUTS, &Data::Obuf, usualOutputs, {}} {
        this->rows({
            {P::IO_DIRECTION, "OUTPUT"},
            {P::DATA_RATE, "SDR"},
            {P::TOGGLE_RATE, 0.125f},
            {P::VCCAUX, 1.5f},
            {P::OFFCHIP_TERMINATION, 60.0f},
            {P::OUTPUT_IMPEDANCE, 50.0f},
            {P::OUTPUT_LOAD, 1.5f},

            {P::IOB_FREQ,
             [](Cells& c) {
                 const float frequency = c[P::CLOCK_FREQ];
                 const float toggling = frequency * c[P::TOGGLE_RATE];
                 if (c[P::DATA_RATE] == "Clock" || c[P::DATA_RATE] == "Async") return frequency;
                 return c[P::DATA_RATE] == "DDR" ? toggling : toggling * 0.5f;
             }},
            {P::NUM_INPUTS,
             [](Cells& c) {
                 return qelm::isOneOf(c[P::IO_DIRECTION], {"OUTPUT", "BIDI_OUTPUT"}) ? 0.0f : 1.0f;
             }},
            {P::NUM_OUTPUTS,
             [](Cells& c) {
                 return qelm::isOneOf(c[P::IO_DIRECTION], {"INPUT", "BIDI_INPUT"}) ? 0.0f : 1.0f;
             }},

            {P::VCCAUX_POWER,
             [](Cells& c) {
                 return (c[P::IBUF_DC_VCCAUX_POWER] + c[P::IBUF_AC_VCCAUX_POWER]) +
                        (c[P::OBUF_DC_VCCAUX_POWER] + c[P::OBUF_AC_VCCAUX_POWER]);
             }},
            {P::OFFCHIP_POWER, [](Cells& c) { return c[P::IBUF_OFFCHIP_POWER] + c[P::OBUF_OFFCHIP_POWER]; }},
        });
        for (Side const* side : {&m_inputs, &m_outputs}) {
            for (auto const& kind : QELMBufferCells::list) addRail(*side, kind.cell, std::string(kind.rail));
        }
    }

    // Standards that follow the same formulas.
    void inputs(std::vector<std::string> const& names, Formulas const& formulas) { add(m_inputs, names, formulas); }
    void outputs(std::vector<std::string> const& names, Formulas const& formulas) { add(m_outputs, names, formulas); }

    // What the VCCIO rails draw; each kind of bank feeds them from another supply.
    static float vccioPower(Cells& c) {
        return (c[P::IBUF_DC_VCCIO_POWER] + c[P::IBUF_AC_VCCIO_POWER]) +
               (c[P::OBUF_DC_VCCIO_POWER] + c[P::OBUF_AC_VCCIO_POWER]);
    }

  private:
    struct Standard {
        std::string name;
        std::array<Slot, std::size(QELMBufferCells::list)> slots;
    };
    struct Side {
        std::string prefix;  // of its slots
        typename P::StringEnum standard;
        Slot count;
        decltype(&Data::Ibuf) coefficients;
        Formulas usual;
        std::unordered_map<std::string, Standard> standards;
    };

    static bool exists(Slot slot) { return slot != P::LastFloat; }

    // The store tells which rails a side has, and which of them have a multiplier.
    void addRail(Side const& side, Cell cell, std::string const& rail) {
        const Slot power = P::string_to_float_enum(side.prefix + rail + "_POWER");
        const Slot multiplier = P::string_to_float_enum(side.prefix + rail + "_MULTIPLIER");
        if (!exists(power)) return;
        this->row({power, [=, &side](Cells& c) {
                       const auto standard = side.standards.find(c[side.standard]);
                       if (c[side.count] == 0 || standard == side.standards.end()) return 0.0f;
                       const float taken = c[standard->second.slots[cell]] * c[side.count];
                       return exists(multiplier) ? taken * c[multiplier] : taken;
                   }});
    }

    void add(Side& side, std::vector<std::string> const& names, Formulas formulas) {
        formulas.insert(side.usual.begin(), side.usual.end());  // leaves those that stand already
        for (std::string const& name : names) {
            Standard& standard = side.standards[name];
            standard.name = name;
            for (auto const& kind : QELMBufferCells::list) {
                const Slot slot = P::string_to_float_enum(side.prefix + name + "_" + std::string(kind.name));
                standard.slots[kind.cell] = slot;
                if (!exists(slot)) continue;
                const auto found = formulas.find(kind.cell);
                const auto formula = found != formulas.end()    ? found->second
                                     : kind.coefficient.empty() ? [](Buffer const&) { return 0.0f; }
                                                                : [](Buffer const& b) { return b.coefficient(); };
                this->onRequest({{slot, [=, &side, &standard, key = kind.coefficient](Cells& c) {
                                      return formula(Buffer(c, side, standard, key));
                                  }}});
                if (!kind.rail.empty()) this->computeAlways(slot);
            }
        }
    }

    Side m_inputs;
    Side m_outputs;
};
