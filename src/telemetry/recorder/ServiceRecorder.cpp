/*
 * Notes each request to an outside service as a line of JSON, in memory and in a log, and picks
 * the answers the game gets back. OnInjected has to run before the rest, since it loads the
 * answers and opens the log; with an empty folder path it does neither, and lines stay in memory
 * only. All answers share one map, keyed by service, slash and operation.
 */
#include "telemetry/recorder/ServiceRecorder.h"

#include "engine/base/Log.h"
#include "engine/files/Files.h"

namespace Velmora::Telemetry {
namespace {

constexpr std::size_t mostLines = 1000;
constexpr std::size_t longestFile = 5'000'000;
constexpr const char* answersFile = "services.json";
constexpr const char* silence = "never";

} // namespace

void ServiceRecorder::OnInjected()
{
    if (!_dataFolder->empty()) {
        ReadAnswers();
        _file.open(*_dataFolder / "services.log", std::ios::trunc);
    }
}

void ServiceRecorder::ReadAnswers()
{
    try {
        const std::optional<std::string> text = ReadFile(*_dataFolder / answersFile);
        OrderedMap<std::string> answers;
        if (text) {
            ReadJson(*text, answers);
        }
        // Keys in the file already have the form "store/buy". Copied only after the whole text was
        // read, so a file that fails halfway adds nothing.
        for (const auto& [operation, answer] : answers) {
            _answers[operation] = answer;
        }
    } catch (const std::exception& exception) {
        Log::Warning("{}: {}", answersFile, exception.what());
    }
}

void ServiceRecorder::Record(const std::string& service, const std::string& operation,
                             const JsonObject& arguments)
{
    JsonObject line;
    line.Set("service", service);
    line.Set("operation", operation);
    line.SetJson("arguments", arguments.Text());
    _lines.push_back(line.Text());
    if (_lines.size() > mostLines) {
        _lines.pop_front();
    }
    Write(_lines.back());
}

void ServiceRecorder::Write(const std::string& line)
{
    if (!_file.is_open()) {
        return;
    }
    // One more for the line break. The line that would pass the limit empties the log first and
    // then becomes its first line.
    _size += line.size() + 1;
    if (_size > longestFile) {
        _file.close();
        _file.open(*_dataFolder / "services.log", std::ios::trunc);
        _size = line.size() + 1;
    }
    _file << line << std::endl; // the lines before a crash matter most
}

void ServiceRecorder::SetAnswer(const std::string& service, const std::string& operation, std::string answer)
{
    _answers[service + '/' + operation] = std::move(answer);
}

std::string ServiceRecorder::Answer(const std::string& service, const std::string& operation,
                                    const std::string& usual) const
{
    const auto found = _answers.find(service + '/' + operation);
    return found == _answers.end() ? usual : found->second;
}

void ServiceRecorder::Ask(const std::string& service, const std::string& operation, const std::string& usual,
                          const Callback<void(const std::string&)>& onAnswer) const
{
    const std::string answer = Answer(service, operation, usual);
    if (answer != silence) {
        onAnswer(answer);
    }
}

bool ServiceRecorder::Has(const std::string& service) const
{
    // With the slash, "ad" doesn't match "ads/show". Keys are sorted, so if the first one from
    // "ad/" on lacks the prefix, none has it.
    const auto first = _answers.lower_bound(service + '/');
    return first != _answers.end() && first->first.starts_with(service + '/');
}

} // namespace Velmora::Telemetry
