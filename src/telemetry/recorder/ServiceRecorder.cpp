#include "telemetry/recorder/ServiceRecorder.h"

namespace Velmora::Telemetry {
namespace {

constexpr std::size_t mostLines = 1000;

} // namespace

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
}

void ServiceRecorder::SetAnswer(const std::string& service, const std::string& operation, std::string answer)
{
    _answers[service + '/' + operation] = std::move(answer);
}

std::string ServiceRecorder::Answer(const std::string& service, const std::string& operation) const
{
    const auto found = _answers.find(service + '/' + operation);
    return found == _answers.end() ? "" : found->second;
}

} // namespace Velmora::Telemetry
