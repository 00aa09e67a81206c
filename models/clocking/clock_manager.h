#pragma once

#include "models/framework/model.h"

// What the clock managers have in common: the inputs, and the clocks that follow from them.
template <typename P, typename Data, unsigned OUTPUTS>
class QELMClockManagerSheet : public QELMSheet<P, Data> {
  public:
    using Cells = typename QELMSheet<P, Data>::Cells;
    static constexpr unsigned outputCount = OUTPUTS;

  protected:
    // What the phase detector and the counters before it draw, in the managers that are no digital PLL.
    static float phaseDetectorCurrent(Cells& c) {
        return c.data.CommonData("IVCCINT_PFD") * c[P::PFD_CLOCK] +
               c.data.CommonData("IVCCINT_INPUT_COUNTERS") * (2 * c[P::INPUT_FREQUENCY]);
    }

    static float phaseDetectorClock(Cells& c) { return qelm::ratioOf(c[P::INPUT_FREQUENCY], c[P::D_COUNTER]); }

    // What each output draws, from its frequency and its divide. A divide of 1 switches the output off.
    template <typename Formula>
    void outputCurrents(typename P::FloatEnum first, Formula formula) {
        for (unsigned n = 0; n < OUTPUTS; ++n) {
            this->row({qelm::nth(first, n), [=](Cells& c) {
                           const auto divide = c[qelm::nth(P::CLKOUT0_DIVIDE, n)];
                           return divide == 1 ? 0.0f : formula(c, c[qelm::nth(P::CLOCKOUT0, n)], divide);
                       }});
        }
    }
    // A current and the outputs' part of it.
    static float withOutputs(Cells& c, float current, typename P::FloatEnum firstOutput) {
        for (unsigned n = 0; n < OUTPUTS; ++n) current += c[qelm::nth(firstOutput, n)];
        return current;
    }

    QELMClockManagerSheet() {
        this->rows({
            {P::INPUT_FREQUENCY, 320.0f},
            {P::D_COUNTER, 1},
            {P::M_COUNTER, 10},
            {P::PFD_CLOCK, phaseDetectorClock},
            {P::FVCO, [](Cells& c) { return static_cast<double>(phaseDetectorClock(c)) * c[P::M_COUNTER]; }},
        });
        for (unsigned n = 0; n < OUTPUTS; ++n) {
            const auto divide = qelm::nth(P::CLKOUT0_DIVIDE, n);
            this->row({divide, 3});
            this->row({qelm::nth(P::CLOCKOUT0, n),
                       [divide](Cells& c) { return c[divide] == 1 ? 0.0f : qelm::ratioOf(c[P::FVCO], c[divide]); }});
        }
    }
};
