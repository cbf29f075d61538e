#pragma once
#include <functional>
#include <string>

// Something whose speed `./play --bench` prints. It stands beside what it measures.
struct Benchmark {
    // `run` does it once; what it needs beforehand belongs to `prepare`. `limit`: the milliseconds it may take.
    Benchmark(std::string name, double limit, std::function<void()> run, std::function<void()> prepare = {});

    // The same for anything else than time: `measure` does it once and tells how much it was.
    Benchmark(std::string name, double limit, std::string unit, std::function<double()> measure);

    // Runs all whose name holds that word and prints each, times as the median of several. Returns what the program
    // shall end with: 0 if all kept their limits.
    static int RunAll(const std::string& nameFilter = "");

private:
    const std::string name, unit;
    const double limit;
    const std::function<double()> measure;
};

// Milliseconds that a core spends on it: other programs on the machine do not count.
double MeasureCpuMilliseconds(const std::function<void()>& function);
