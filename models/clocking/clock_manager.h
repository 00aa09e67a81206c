#pragma once

#include "models/framework/model.h"

// What the clock managers have in common: the inputs, and the clocks that follow from them.
template <typename P, typename Data>
class QELMClockManagerSheet : public QELMSheet<P, Data> {
  public:
    using Cells = typename QELMSheet<P, Data>::Cells;

  protected:
    // What the phase detector and the counters before it draw, in the managers that are no digital PLL.
    static float phaseDetectorCurrent(Cells& c) {
        return c.data.CommonData("IVCCINT_PFD") * c[P::PFD_CLOCK] +
               c.data.CommonData("IVCCINT_INPUT_COUNTERS") * (2 * c[P::INPUT_FREQUENCY]);
    }

    explicit QELMClockManagerSheet(unsigned outputs) {
        this->rows({
            {P::INPUT_FREQUENCY, 320.0f},
            {P::D_COUNTER, 1},
            {P::M_COUNTER, 10},
            {P::PFD_CLOCK, [](Cells& c) { return ratio(c[P::INPUT_FREQUENCY], c[P::D_COUNTER]); }},
            {P::FVCO, [](Cells& c) { return static_cast<double>(c[P::PFD_CLOCK]) * c[P::M_COUNTER]; }},
        });
        for (unsigned n = 0; n < outputs; ++n) {
            const auto divide = nth(P::CLKOUT0_DIVIDE, n);
            this->row({divide, 3});
            // a divide of 1 switches the output off
            this->row({nth(P::CLOCKOUT0, n),
                       [divide](Cells& c) { return c[divide] == 1 ? 0.0f : ratio(c[P::FVCO], c[divide]); }});
        }
    }
};
