#pragma once

#include <chrono>
#include <cstdint>
#include <memory>
#include <string>

#include "engine/drawing/Sprite.h"

namespace Velmora::GameData {

/// A value that the server tunes for one player. Reading it as another type, or one that makes no sense, is
/// logged and gives the default.
class GameVariableModel {
public:
    static constexpr const char* TYPE_LONG = "long";
    static constexpr const char* TYPE_STRING = "string";
    static constexpr const char* TYPE_DATETIME = "datetime";
    static constexpr const char* TYPE_FLOAT = "float";
    static constexpr const char* TYPE_IMAGE = "image";

    void Describe(Fields& fields);

    std::int64_t GetAsLong(std::int64_t defaultValue) const;
    std::string GetAsString(const std::string& defaultValue) const;
    std::chrono::sys_seconds GetAsDateTime(std::chrono::sys_seconds defaultValue) const;
    double GetAsDouble(double defaultValue) const;
    std::shared_ptr<Sprite> GetAsSprite(const std::shared_ptr<Sprite>& defaultValue) const;
    void SetFinalImage(std::shared_ptr<Sprite> image) { _finalImage = std::move(image); }

    std::string Name;
    std::string Type;
    /// The text itself; for an image, its path on the server.
    std::string Value;

private:
    bool IsOfType(const char* type, const char* wanted) const;
    template <class T, class Parsed>
    T ParsedOr(const Parsed& parsed, T defaultValue) const;

    std::shared_ptr<Sprite> _finalImage;
};

} // namespace Velmora::GameData
