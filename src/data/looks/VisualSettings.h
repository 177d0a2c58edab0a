#pragma once

#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "engine/base/Enum.h"
#include "engine/drawing/Sprite.h"
#include "engine/scene/SceneObject.h"
#include "kernel/enums/Enums.h"
#include "kernel/settings/ProjectWideSettings.h"

namespace Velmora {

// What things look like, each class one file below content/Settings. Lookups give none, or an empty
// reference, for what the file does not name.

struct CardSettings {
    void Describe(Fields& fields) { fields("rarity", rarity)("background", background)("icon", icon); }

    eCardRarity rarity = eCardRarity::NONE;
    std::shared_ptr<Sprite> background;
    std::shared_ptr<Sprite> icon;
};

struct CardBonusSettings {
    void Describe(Fields& fields) { fields("bonusType", bonusType)("icon", icon); }

    eBonus bonusType = eBonus::NONE;
    std::shared_ptr<Sprite> icon;
};

class CardsSettings : public ProjectWideSettings<CardsSettings> {
public:
    void Describe(Fields& fields) override { fields("cards", cards)("bonuses", bonuses); }
    void SetupFirstTime() override { cards = {}, bonuses = {}; }
    const CardSettings* GetCardSettings(eCardRarity rarity) const;
    const CardBonusSettings* GetCardBonusSettings(eBonus bonusType) const;

    std::vector<CardSettings> cards;
    std::vector<CardBonusSettings> bonuses;
};

struct CurrencyVisualUISettings {
    void Describe(Fields& fields);

    eResource resource = eResource::NONE;
    std::shared_ptr<Sprite> icon;
    std::shared_ptr<Sprite> rewardIcon;
    std::shared_ptr<Sprite> mysteryBoxIcon;
    Color rewardCardColor;
};

class CurrencyUISettings : public ProjectWideSettings<CurrencyUISettings> {
public:
    void Describe(Fields& fields) override { fields("visualsSettings", visualsSettings); }
    void SetupFirstTime() override { visualsSettings = {}; }
    const CurrencyVisualUISettings* GetUISettings(std::string_view currencyID) const;

    std::vector<CurrencyVisualUISettings> visualsSettings;
};

/// Effects that belong to no single feature.
class GeneralSettings : public ProjectWideSettings<GeneralSettings> {
public:
    void Describe(Fields& fields) override;
    void SetupFirstTime() override {} // there is nothing but references, to none

    Ref<SceneObject> obstacleDestroyFx, apartmentDestroyFx, apartmentFinishedFx, checkpointDestroyFx;
    Ref<SceneObject> endLevelFinishedFx, wheelbarrowExplosionFx, boxDestroyFx, boxLandingFX;
    Ref<SceneObject> heavyLandingFx;
    Ref<SceneObject> rowCleanCellFx, rowCleanDecorationFx, infoFxWidget;
};

struct GeneratorVisualSettings {
    void Describe(Fields& fields) { fields("type", type)("visual", visual); }

    std::string type;
    Ref<SceneObject> visual;
};

class GeneratorsSettings : public ProjectWideSettings<GeneratorsSettings> {
public:
    void Describe(Fields& fields) override { fields("visualsSettings", visualsSettings); }
    void SetupFirstTime() override { visualsSettings = {}; }
    Ref<SceneObject> GetVisual(std::string_view type) const;

    std::vector<GeneratorVisualSettings> visualsSettings;
};

struct PickupsVisualSettings {
    void Describe(Fields& fields) { fields("id", id)("visual", visual); }

    std::string id;
    Ref<SceneObject> visual;
};

class PickupsSettings : public ProjectWideSettings<PickupsSettings> {
public:
    static constexpr std::string_view DEFAULT_VISUAL = "DEFAULT";

    void Describe(Fields& fields) override { fields("visualsSettings", visualsSettings); }
    void SetupFirstTime() override { visualsSettings = {}; }
    /// That of the reward if it has one, else that of the pickup, else the default.
    Ref<SceneObject> GetVisual(std::string_view pickupId, std::string_view rewardId) const;

    std::vector<PickupsVisualSettings> visualsSettings;
};

/// What menus show a reward as. Its numbers are other ones than those of `eReward`.
enum class eRewardType { NONE = -1, RESOURCE, CARD, NO_ADS, TIME_TRAVEL, EXTRA_GEMS, CHEST, WORKER };
EnumNames NamesOf(eRewardType);

struct RewardSettings {
    void Describe(Fields& fields);

    eRewardType Reward = eRewardType::NONE;
    Ref<SceneObject> RewardTemplate;
    Ref<SceneObject> SummaryTemplate;
    Ref<SceneObject> OfferTemplate;
};

class RewardsUISettings : public ProjectWideSettings<RewardsUISettings> {
public:
    void Describe(Fields& fields) override { fields("rewards", rewards); }
    void SetupFirstTime() override { rewards = {}; }
    Ref<SceneObject> GetRewardTemplate(eRewardType reward) const;
    Ref<SceneObject> GetSummaryTemplate(eRewardType reward) const;
    Ref<SceneObject> GetOfferTemplate(eRewardType reward) const;

    std::vector<RewardSettings> rewards;
};

struct WorkerVisualSettings {
    void Describe(Fields& fields)
    {
        fields("level", level)("icon", icon)("portrait", portrait)("visual", visual);
    }

    int level = 0;
    std::shared_ptr<Sprite> icon;
    /// Only the name: large pictures are loaded when they are first shown.
    std::string portrait;
    Ref<SceneObject> visual;
};

/// Workers above the highest level that has a look keep that one.
class WorkersSettings : public ProjectWideSettings<WorkersSettings> {
public:
    void Describe(Fields& fields) override { fields("visualsSettings", visualsSettings); }
    void SetupFirstTime() override { visualsSettings = {}; }
    Ref<SceneObject> GetVisual(int level) const;
    std::shared_ptr<Sprite> GetIcon(int level) const;
    /// For where he is seen large.
    std::shared_ptr<Sprite> GetPortrait(Assets& assets, int level) const;

    std::vector<WorkerVisualSettings> visualsSettings;

private:
    const WorkerVisualSettings* Find(int level) const;
};

} // namespace Velmora
