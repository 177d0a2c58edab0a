#pragma once

#include <deque>
#include <filesystem>
#include <fstream>
#include <map>
#include <optional>
#include <string>

#include "engine/base/Callback.h"
#include "engine/base/Container.h"
#include "engine/files/JsonObject.h"

namespace Velmora::Telemetry {

/// Stands for the services outside of the game that this build does not have: notes what they were asked for,
/// a JSON object a line, and answers as the data folder's `services.json` says.
class ServiceRecorder {
public:
    void Inject(Container& container) { container.FillNamed("DataFolder", _dataFolder); }
    void OnInjected();

    void Record(const std::string& service, const std::string& operation, const JsonObject& arguments = {});
    /// With the names and values of the arguments, one after the other. Values that are none are left out.
    template <class T, class... More>
    void Record(const std::string& service, const std::string& operation, const char* name, const T& value,
                const More&... more)
    {
        JsonObject arguments;
        Add(arguments, name, value, more...);
        Record(service, operation, arguments);
    }
    /// The newest lines, the oldest of them first.
    const std::deque<std::string>& Lines() const { return _lines; }

    void SetAnswer(const std::string& service, const std::string& operation, std::string answer);
    std::string Answer(const std::string& service, const std::string& operation,
                       const std::string& usual = {}) const;
    /// Tells the answer to whoever waits for it; nobody, when the service keeps silent.
    void Ask(const std::string& service, const std::string& operation, const std::string& usual,
             const Callback<void(const std::string&)>& onAnswer) const;
    /// Whether any answer of the service is known: without one the device doesn't have it.
    bool Has(const std::string& service) const;

private:
    static void Add(JsonObject&) {}
    template <class T, class... More>
    static void Add(JsonObject& arguments, const char* name, const T& value, const More&... more)
    {
        arguments.Set(name, value);
        Add(arguments, more...);
    }
    template <class T, class... More>
    static void Add(JsonObject& arguments, const char* name, const std::optional<T>& value,
                    const More&... more)
    {
        if (value) {
            arguments.Set(name, *value);
        }
        Add(arguments, more...);
    }
    template <class... More>
    static void Add(JsonObject& arguments, const char* name, const JsonObject& value, const More&... more)
    {
        arguments.SetJson(name, value.Text());
        Add(arguments, more...);
    }
    void ReadAnswers();
    void Write(const std::string& line);

    std::deque<std::string> _lines;
    std::map<std::string, std::string> _answers;
    std::filesystem::path* _dataFolder = nullptr;
    std::ofstream _file;
    std::size_t _size = 0;
};

} // namespace Velmora::Telemetry
