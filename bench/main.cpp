#include <benchmark/benchmark.h>
#include <unistd.h>

#include <cstdio>
#include <fstream>

/// Prints the table alone: what the measured game says meanwhile goes nowhere.
int main(int count, char** arguments)
{
    benchmark::Initialize(&count, arguments);
    if (benchmark::ReportUnrecognizedArguments(count, arguments)) {
        return 1;
    }
    std::ofstream table("/dev/fd/" + std::to_string(dup(STDOUT_FILENO)));
    if (!std::freopen("/dev/null", "w", stdout) || !std::freopen("/dev/null", "w", stderr)) {
        return 1;
    }
    benchmark::ConsoleReporter reporter(benchmark::ConsoleReporter::OO_None);
    reporter.SetOutputStream(&table);
    reporter.SetErrorStream(&table);
    benchmark::RunSpecifiedBenchmarks(&reporter);
}
