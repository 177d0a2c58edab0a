/*
 * Keeps a label in step with the main character's name, level and health. Each update finds him by
 * the id in the player's data, has his equipment refreshed and reads three numbers from him.
 */
#include "debug/city/HeroLine.h"

#include <fmt/format.h>

#include <array>

#include "data/player/GameDynamicModel.h"
#include "engine/base/Container.h"
#include "engine/scene/Component.h"
#include "engine/scene/Types.h"
#include "engine/ui/Label.h"
#include "template/characters/Character.h"

namespace Velmora::City {
namespace {

using Stats::StatType;

/// Shows the main character, who wears what lies in his equipment.
class HeroLine : public Component {
public:
    void Describe(Fields& fields) override { fields.Required("_text", _text); }
    void Inject(Container& container) override { container.Fill(_player, _characters, _factory); }
    void OnUpdate(float) override
    {
        const GameData::CharacterDynamicModel* main = _player->GetMainCharacter();
        const auto hero = main ? _characters->Find(main->id) : nullptr;
        if (!hero) {
            _text->SetText("There is no hero.");
            return;
        }
        // Comes before the stats are read, so the numbers below are those after the refresh.
        _factory->RefreshEquipment(*hero);
        const std::array<float, 3> values{static_cast<float>(hero->Level()), hero->GetStatValue(StatType::HP),
                                          hero->GetStatValue(StatType::MAX_HP)};
        // The text is formatted and set again only when one of the three numbers differs from the
        // last ones written.
        if (values != _shown) {
            _shown = values;
            _text->SetText(
                fmt::format("{}, level {}: {} of {} HP", hero->Name(), values[0], values[1], values[2]));
        }
    }

private:
    Ref<Label> _text;
    // Values to differ from at first: a hero of level 3 with 50 of 80 HP gets his text written in
    // the first update.
    std::array<float, 3> _shown{-1, -1, -1};
    GameData::GameDynamicModel* _player = nullptr;
    Characters::CharactersWarehouse* _characters = nullptr;
    Characters::CharacterFactory* _factory = nullptr;
};

} // namespace

void AddHeroLineTypes(Types& types)
{
    types.Add<HeroLine>();
}

} // namespace Velmora::City
