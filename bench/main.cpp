#include <benchmark/benchmark.h>
#include <unistd.h>

#include <cstdio>
#include <ext/stdio_filebuf.h>
#include <ostream>

/// Prints the table alone: what the measured game says meanwhile goes nowhere.
int main(int count, char** arguments)
{
    benchmark::Initialize(&count, arguments);
    if (benchmark::ReportUnrecognizedArguments(count, arguments)) {
        return 1;
    }
    // Opened by name it would fail for what another user or a socket reads, and begin a file anew.
    __gnu_cxx::stdio_filebuf<char> output(dup(STDOUT_FILENO), std::ios::out);
    std::ostream table(&output);
    if (!std::freopen("/dev/null", "w", stdout) || !std::freopen("/dev/null", "w", stderr)) {
        return 1;
    }
    benchmark::ConsoleReporter reporter(benchmark::ConsoleReporter::OO_None);
    reporter.SetOutputStream(&table);
    reporter.SetErrorStream(&table);
    benchmark::RunSpecifiedBenchmarks(&reporter);
}
