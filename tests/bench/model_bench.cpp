// One run of a model as the workbook does it: a fresh store, a few inputs, and the results that a tab reads.

#include <benchmark/benchmark.h>

#include "models/io/kpio.h"
#include "models/static/static.h"

static void StaticPower(benchmark::State& state) {
    using P = QELMKelvraStaticParams;
    QELMKelvraStaticModel const& model = QELMKelvraStaticModel::getGlobal();
    for (auto _ : state) {
        P store;
        store[P::PROCESS] = "MAX";
        model.calculate(store);
        benchmark::DoNotOptimize(store[P::TOTAL_STATIC_POWER]);
    }
}

// Hundreds of slots, of which the results need few.
static void PowerOfAPin(benchmark::State& state) {
    using P = QELMKelvraKpioParams;
    QELMKelvraKpioModel const& model = QELMKelvraKpioModel::getGlobal();
    for (auto _ : state) {
        P store;
        store[P::IO_DIRECTION] = "OUTPUT";
        for (auto result : {P::VCCIO_POWER, P::VCCAUX_POWER, P::VCCO_POWER, P::OFFCHIP_POWER}) {
            benchmark::DoNotOptimize(model.value(result, store));
        }
    }
}

static void EverySlotOfAPin(benchmark::State& state) {
    QELMKelvraKpioModel const& model = QELMKelvraKpioModel::getGlobal();
    for (auto _ : state) {
        QELMKelvraKpioParams store;
        model.calculate(store);
        benchmark::DoNotOptimize(store);
    }
}

BENCHMARK(StaticPower);
BENCHMARK(PowerOfAPin);
BENCHMARK(EverySlotOfAPin);
