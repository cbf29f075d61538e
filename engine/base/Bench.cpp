#include "engine/base/Bench.h"

#include <algorithm>
#include <array>
#include <chrono>
#include <cstdio>
#include <ctime>
#include <vector>

namespace {
std::vector<const Benchmark*>& GetBenchmarks() {
    static std::vector<const Benchmark*> all;
    return all;
}

double MeasureMilliseconds(const std::function<void()>& run) {
    auto start = std::chrono::steady_clock::now();
    run();
    return std::chrono::duration<double, std::milli>(std::chrono::steady_clock::now() - start).count();
}
}  // namespace

Benchmark::Benchmark(std::string name, double limit, std::function<void()> run, std::function<void()> prepare)
    : Benchmark(std::move(name), limit, "ms", [run = std::move(run), prepare = std::move(prepare)] {
          if (prepare) prepare();
          std::array<double, 21> times;
          for (double& time : times) time = MeasureMilliseconds(run);
          std::ranges::sort(times);
          return times[times.size() / 2];
      }) {}

Benchmark::Benchmark(std::string name, double limit, std::string unit, std::function<double()> measure)
    : name(std::move(name)), unit(std::move(unit)), limit(limit), measure(std::move(measure)) {
    GetBenchmarks().push_back(this);
}

int Benchmark::RunAll(const std::string& nameFilter) {
    std::vector<const Benchmark*> selected = GetBenchmarks();
    std::erase_if(selected,
                  [&](const Benchmark* benchmark) { return benchmark->name.find(nameFilter) == std::string::npos; });
    if (selected.empty()) {
        std::fprintf(stderr, "No benchmark contains \"%s\" in its name. Available benchmarks:\n", nameFilter.c_str());
        for (const Benchmark* benchmark : GetBenchmarks()) std::fprintf(stderr, "  %s\n", benchmark->name.c_str());
        return 1;
    }
    bool isWithinLimits = true;
    for (const Benchmark* benchmark : selected) {
        double result = benchmark->measure();
        std::printf("%8.2f %s  %s (at most %g)\n", result, benchmark->unit.c_str(), benchmark->name.c_str(),
                    benchmark->limit);
        isWithinLimits = isWithinLimits && result <= benchmark->limit;
    }
    return isWithinLimits ? 0 : 1;
}

double MeasureCpuMilliseconds(const std::function<void()>& function) {
    auto now = [] {
        timespec time{};
        clock_gettime(CLOCK_THREAD_CPUTIME_ID, &time);
        return double(time.tv_sec) * 1e3 + double(time.tv_nsec) / 1e6;
    };
    double start = now();
    function();
    return now() - start;
}
