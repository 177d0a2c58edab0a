/*
 * Runs checks one after another and prints their outcome to standard output. Run walks the added
 * cases in order and RunCheck gives a check a fresh status, then calls setup and the check itself.
 * A failed assertion fills that status and throws, which ends the check. While checks run, one
 * character stands for each: a dot for passed, W for no assertion, F for a failed one, E for an
 * exception. The texts of the failures follow after the last class.
 */
#include "template/selfcheck/CheckRunner.h"

#include <algorithm>
#include <cstdio>
#include <exception>

#include "engine/base/StackTrace.h"

namespace Velmora::Rules {
namespace {

/// The status of the check already says what is wrong.
struct FailedAssertion {};

void Print(const std::string& text)
{
    std::fputs(text.c_str(), stdout);
}

std::string Describe(const CheckStatus& status)
{
    std::string text = fmt::format("* {}::{}()\nERR: ", status.className, status.method);
    if (status.line) {
        text += fmt::format("{}:{}({}.{}) - ", status.fileName, status.line, status.className, status.method);
    }
    text += status.error + "\n";
    if (!status.backtrace.empty()) {
        text += status.backtrace + "\n";
    }
    return text + "\n";
}

} // namespace

void CheckCase::Trace(const std::string& value, const Place& place) const
{
    Print(fmt::format("{}:{}: {}\n", fileName, place.line(), value));
}

void CheckCase::Assert(bool holds, const std::string& error, const Place& place)
{
    // Set before `holds` is looked at, so a check that fails at its first assertion is not taken
    // for one without assertions.
    status.done = true;
    if (!holds) {
        status.error = error;
        status.line = place.line();
        status.backtrace = StackTrace();
        throw FailedAssertion();
    }
}

void CheckRunner::RunCheck(CheckCase& checks, const CheckCase::Check& check)
{
    // Assert writes into the status of the case, so it is reset here; otherwise the error and line
    // of the previous check would show up in this one.
    CheckStatus& status = checks.status;
    status = CheckStatus();
    status.className = checks.className;
    status.fileName = checks.fileName;
    status.method = check.name;
    try {
        checks.setup();
        check.run();
        status.success = status.done;
        if (!status.done) {
            status.error = "(warning) no assert";
        }
        Print(status.done ? "." : "W");
    } catch (const FailedAssertion&) {
        Print("F");
    } catch (const std::exception& exception) {
        status.error = std::string("exception thrown : ") + exception.what();
        status.backtrace = StackTrace(); // of who ran the check: it has been left already
        Print("E");
    }
    _result.push_back(status);
    checks.tearDown();
}

bool CheckRunner::Run()
{
    _result.clear();
    for (CheckCase* checks : _cases) {
        Print(fmt::format("Class: {} ", checks->className));
        for (const CheckCase::Check& check : checks->checks) {
            RunCheck(*checks, check);
        }
        Print("\n");
    }
    const auto failed = std::count_if(_result.begin(), _result.end(),
                                      [](const CheckStatus& status) { return !status.success; });
    std::string report;
    for (const CheckStatus& status : _result) {
        // A check that reached no assertion has no success either: it is listed here and makes Run
        // return false.
        report += status.success ? "" : Describe(status);
    }
    Print(fmt::format("{}\n{} {} tests, {} failed, {} success\n", report, failed ? "FAILED" : "OK",
                      _result.size(), failed, _result.size() - failed));
    return failed == 0;
}

} // namespace Velmora::Rules
