#pragma once

#include <string_view>

namespace Velmora {

class SceneObject;

/// When a check is reported: when it holds or when it does not.
enum class EErrorMode { OnTrue, OnFalse };

/// Checks of the running game that report to the analytics instead of stopping anything. Each returns whether
/// what its name says holds.
struct IAssertionSystem {
    virtual ~IAssertionSystem() = default;
    /// Objects are equal when they are the same one.
    virtual bool IsEqual(const SceneObject* expected, const SceneObject* received,
                         std::string_view errorMessage, EErrorMode errorMode) = 0;
    virtual bool IsEqual(int expected, int received, std::string_view errorMessage, EErrorMode errorMode) = 0;
    virtual bool IsEqual(float expected, float received, std::string_view errorMessage,
                         EErrorMode errorMode) = 0;
    virtual bool IsEqual(std::string_view expected, std::string_view received, std::string_view errorMessage,
                         EErrorMode errorMode) = 0;
    virtual bool IsNotEqual(const SceneObject* expected, const SceneObject* received,
                            std::string_view errorMessage, EErrorMode errorMode) = 0;
    virtual bool IsNotEqual(int expected, int received, std::string_view errorMessage,
                            EErrorMode errorMode) = 0;
    virtual bool IsNotEqual(float expected, float received, std::string_view errorMessage,
                            EErrorMode errorMode) = 0;
    virtual bool IsNotEqual(std::string_view expected, std::string_view received,
                            std::string_view errorMessage, EErrorMode errorMode) = 0;
    virtual bool IsTrue(bool value, std::string_view errorMessage, EErrorMode errorMode) = 0;
    virtual bool IsFalse(bool value, std::string_view errorMessage, EErrorMode errorMode) = 0;
};

} // namespace Velmora
