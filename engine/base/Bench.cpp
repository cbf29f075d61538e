// Measures the speed of parts of the game, and compares it with limits.
#include "engine/base/Bench.h"

#include <algorithm>
#include <array>
#include <chrono>
#include <cstdio>
#include <cstdlib>
#include <ctime>

namespace {
// Returns all benchmarks. They are global objects, which register themselves and exist until the program ends.
std::vector<const Benchmark*>& GetBenchmarks() {
    static std::vector<const Benchmark*> all;
    return all;
}

double MeasureMilliseconds(const std::function<void()>& run) {
    auto start = std::chrono::steady_clock::now();
    run();
    return std::chrono::duration<double, std::milli>(std::chrono::steady_clock::now() - start).count();
}

// Runs the function several times. Returns the median of the durations, because other programs can slow down single
// runs.
double MeasureMedianMilliseconds(const std::function<void()>& run) {
    std::array<double, 21> durations;
    for (double& duration : durations) duration = MeasureMilliseconds(run);
    std::ranges::sort(durations);
    return durations[durations.size() / 2];
}

// Returns the CPU time that this thread has used since its start.
double GetThreadCpuMilliseconds() {
    timespec time{};
    clock_gettime(CLOCK_THREAD_CPUTIME_ID, &time);
    return double(time.tv_sec) * 1e3 + double(time.tv_nsec) / 1e6;
}
}  // namespace

Benchmark::Benchmark(std::string name, double limit, std::function<void()> run, std::function<void()> prepare)
    : Benchmark(std::move(name), limit, "ms", [run = std::move(run), prepare = std::move(prepare)] {
          if (prepare) prepare();
          return MeasureMedianMilliseconds(run);
      }) {}

Benchmark::Benchmark(std::string name, double limit, std::string unit, std::function<double()> measure)
    : name(std::move(name)), unit(std::move(unit)), limit(limit), measure(std::move(measure)) {
    GetBenchmarks().push_back(this);
}

std::vector<const Benchmark*> Benchmark::FindByName(const std::string& nameFilter) {
    std::vector<const Benchmark*> found = GetBenchmarks();
    std::erase_if(found,
                  [&](const Benchmark* benchmark) { return benchmark->name.find(nameFilter) == std::string::npos; });
    return found;
}

bool Benchmark::RunAndPrintResult() const {
    const double result = measure();
    std::printf("%8.2f %s  %s (at most %g)\n", result, unit.c_str(), name.c_str(), limit);
    return result <= limit;
}

void Benchmark::PrintNames() {
    std::fprintf(stderr, "Available benchmarks:\n");
    for (const Benchmark* benchmark : GetBenchmarks()) std::fprintf(stderr, "  %s\n", benchmark->name.c_str());
}

int Benchmark::RunAll(const std::string& nameFilter) {
    std::vector<const Benchmark*> selected = FindByName(nameFilter);
    if (selected.empty()) {
        std::fprintf(stderr, "No benchmark contains \"%s\" in its name. ", nameFilter.c_str());
        PrintNames();
        return EXIT_FAILURE;
    }
    // Measure the memory first, because all other benchmarks load pictures, which stay in memory.
    std::ranges::stable_partition(selected, &Benchmark::MeasuresMemory);
    bool areAllWithinLimits = true;
    for (const Benchmark* benchmark : selected) {
        const bool isWithinLimit = benchmark->RunAndPrintResult();
        if (!isWithinLimit) areAllWithinLimits = false;
    }
    return areAllWithinLimits ? EXIT_SUCCESS : EXIT_FAILURE;
}

double MeasureCpuMilliseconds(const std::function<void()>& function) {
    const double startTime = GetThreadCpuMilliseconds();
    function();
    return GetThreadCpuMilliseconds() - startTime;
}
