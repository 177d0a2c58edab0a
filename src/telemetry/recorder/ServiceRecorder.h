#pragma once

#include <deque>
#include <map>
#include <string>
#include <vector>

#include "engine/files/JsonObject.h"

namespace Velmora::Telemetry {

/// Stands for the services outside of the game that this build does not have: notes what they were asked for,
/// a JSON object a line, and answers as it was told to.
class ServiceRecorder {
public:
    void Record(const std::string& service, const std::string& operation, const JsonObject& arguments = {});
    /// The newest lines, the oldest of them first.
    const std::deque<std::string>& Lines() const { return _lines; }

    void SetAnswer(const std::string& service, const std::string& operation, std::string answer);
    /// Empty when none was set.
    std::string Answer(const std::string& service, const std::string& operation) const;

private:
    std::deque<std::string> _lines;
    std::map<std::string, std::string> _answers;
};

} // namespace Velmora::Telemetry
