#include "engine/Bench.h"

#include <algorithm>
#include <chrono>
#include <cstdio>
#include <vector>

namespace {
std::vector<const Benchmark*>& All() {
    static std::vector<const Benchmark*> all;
    return all;
}

double Milliseconds(const std::function<void()>& run) {
    auto begin = std::chrono::steady_clock::now();
    run();
    return std::chrono::duration<double, std::milli>(std::chrono::steady_clock::now() - begin).count();
}
}  // namespace

Benchmark::Benchmark(std::string name, double limit, std::function<void()> run, std::function<void()> prepare)
    : Name(std::move(name)), Limit(limit), Run(std::move(run)), Prepare(std::move(prepare)) {
    All().push_back(this);
}

int Benchmark::RunAll() {
    bool allKept = true;
    for (const Benchmark* benchmark : All()) {
        if (benchmark->Prepare) benchmark->Prepare();
        std::vector<double> times;
        for (int i = 0; i < 21; i++) times.push_back(Milliseconds(benchmark->Run));
        std::ranges::sort(times);
        std::printf("%8.2f ms  %s (at most %g ms)\n", times[10], benchmark->Name.c_str(), benchmark->Limit);
        allKept = allKept && times[10] <= benchmark->Limit;
    }
    return allKept ? 0 : 1;
}
