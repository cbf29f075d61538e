#pragma once
#include <functional>
#include <string>
#include <vector>

// A performance test that `./play --bench` runs. Define it as a global variable in the file that it measures.
struct Benchmark {
    // Measures how long `run` takes, excluding `prepare`. `limit` is in milliseconds.
    Benchmark(std::string name, double limit, std::function<void()> run, std::function<void()> prepare = {});

    // Measures a quantity other than time. `measure` returns its value in `unit`.
    Benchmark(std::string name, double limit, std::string unit, std::function<double()> measure);

    // Runs all benchmarks whose name contains `nameFilter` and prints the results. Returns the exit code of the
    // program: 0 if all are within their limits.
    static int RunAll(const std::string& nameFilter = "");

private:
    static std::vector<const Benchmark*> FindByName(const std::string& nameFilter);
    static void PrintNames();
    bool MeasuresMemory() const { return unit == "MB"; }
    // Returns false if the result exceeds the limit.
    bool RunAndPrintResult() const;

    const std::string name, unit;
    const double limit;
    const std::function<double()> measure;
};

// Runs `function` and returns the CPU time that it has used on this thread.
double MeasureCpuMilliseconds(const std::function<void()>& function);
