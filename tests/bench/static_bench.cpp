#include <benchmark/benchmark.h>

#include "models/static/static.h"

// One run as the workbook does it: a fresh store, a few inputs, all rails.
static void staticPower(benchmark::State& state) {
    using P = QELMKelvraStaticParams;
    QELMKelvraStaticModel const& model = QELMKelvraStaticModel::getGlobal();
    for (auto _ : state) {
        P store;
        store[P::PROCESS] = "MAX";
        model.calculate(store);
        benchmark::DoNotOptimize(store[P::TOTAL_STATIC_POWER]);
    }
}
BENCHMARK(staticPower);
