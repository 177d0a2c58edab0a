#pragma once

#include <cstdint>
#include <string>

namespace Velmora {
class Container;
namespace GameData {
class GameDynamicModel;
struct StatisticsDynamicModel;
} // namespace GameData
} // namespace Velmora

namespace Velmora::Server {

/// What the server counts of the player. The game may count ahead, which the next answer corrects.
struct IStatisticsProvider {
    virtual ~IStatisticsProvider() = default;
    /// Less than nothing adds nothing. Throws for a statistic that the server did not create.
    virtual void AddProgress(const std::string& statisticId, std::int32_t amount) = 0;
    virtual std::int32_t GetProgressValue(const std::string& statisticId,
                                          std::int32_t defaultValue) const = 0;
    std::string GetProgressValueAsString(const std::string& statisticId,
                                         const std::string& defaultValue) const
    {
        return GetProgressMessage(statisticId, defaultValue);
    }
    virtual std::string GetProgressMessage(const std::string& statisticId,
                                           const std::string& defaultValue) const = 0;
};

class StatisticsSystem : public IStatisticsProvider {
public:
    void Inject(Container& container);

    void AddProgress(const std::string& statisticId, std::int32_t amount) override;
    std::int32_t GetProgressValue(const std::string& statisticId, std::int32_t defaultValue) const override;
    std::string GetProgressMessage(const std::string& statisticId,
                                   const std::string& defaultValue) const override;

private:
    GameData::GameDynamicModel* _gameDynamicModel = nullptr;
};

} // namespace Velmora::Server
