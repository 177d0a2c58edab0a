#pragma once

#include <string>
#include <vector>

namespace Velmora::Globals {

/// The designers' constants: unlock levels, cooldowns, probabilities. A missing one is logged and reads as 0,
/// false or empty. Lists give their nearest element for an index beyond their ends.
struct IGlobalsSystem {
    virtual ~IGlobalsSystem() = default;
    virtual bool HasKey(const std::string& id) const = 0;
    virtual int GetInt(const std::string& id) const = 0;
    virtual int GetInt(const std::string& id, int defaultValue) const = 0;
    virtual float GetFloat(const std::string& id) const = 0;
    virtual std::string GetString(const std::string& id) const = 0;
    virtual bool GetBool(const std::string& id) const = 0;
    virtual bool GetBool(const std::string& id, int index) const = 0;
    virtual int GetIntFromList(const std::string& id, int index) const = 0;
    virtual float GetFloat(const std::string& id, int index) const = 0;
    virtual std::string GetString(const std::string& id, int index) const = 0;
    virtual std::vector<std::string> GetStringList(const std::string& id) const = 0;
};

} // namespace Velmora::Globals
