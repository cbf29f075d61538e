#pragma once
#include <functional>
#include <string>

// Something whose speed `./play --bench` prints. It stands beside what it measures.
struct Benchmark {
    // `run` does it once; what it needs beforehand belongs to `prepare`. `limit`: the milliseconds it may take.
    Benchmark(std::string name, double limit, std::function<void()> run, std::function<void()> prepare = {});

    const std::string Name;
    const double Limit;
    const std::function<void()> Run, Prepare;

    // Runs them all and prints the median of each. Returns what the program shall end with: 0 if all kept their limits.
    static int RunAll();
};
