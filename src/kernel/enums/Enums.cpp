/*
 * Holds, for each enum of the header, a table of its members' names and numbers, and converts
 * resources and grid element types to text or from it. The unnamed parameter of NamesOf only
 * selects the overload, so a table is found from the type alone, as IsResource does. The tables
 * are kept by hand: a member added or moved in the header needs the same change here, or names and
 * values drift apart.
 */
#include "kernel/enums/Enums.h"

#include <algorithm>
#include <cctype>

namespace Velmora {

EnumNames NamesOf(eResource)
{
    // The array is static, so it outlives the call for whatever the returned value still refers
    // to.
    static constexpr EnumName names[]{{"NONE", -1}, {"GEMS", 0}, {"MONEY", 1}, {"BLUEPRINTS", 2}};
    return names;
}

EnumNames NamesOf(eReward)
{
    static constexpr EnumName names[]{{"NONE", -1},  {"CARD", 0},  {"RESOURCE", 1}, {"TIME_TRAVEL", 2},
                                      {"NO_ADS", 3}, {"CHEST", 4}, {"WORKER", 5}};
    return names;
}

EnumNames NamesOf(ePickup)
{
    // A word can have a different number in each enum: WORKER is 1 here, 5 in eReward and 2 in
    // eMysteryBoxReward. A number means nothing without its type.
    static constexpr EnumName names[]{
        {"NONE", -1}, {"RESOURCE", 0}, {"WORKER", 1}, {"CHEST", 2}, {"MYSTERY_BOX", 3}};
    return names;
}

EnumNames NamesOf(eCardRarity)
{
    static constexpr EnumName names[]{{"NONE", -1}, {"COMMON", 0}, {"UNCOMMON", 1},
                                      {"RARE", 2},  {"EPIC", 3},   {"LEGENDARY", 4}};
    return names;
}

EnumNames NamesOf(eObstacleType)
{
    static constexpr EnumName names[]{
        {"NONE", -1}, {"BASIC", 0}, {"CHECKPOINT", 1}, {"END_LEVEL", 2}, {"APARTMENT", 3}};
    return names;
}

EnumNames NamesOf(eObstacleReward)
{
    static constexpr EnumName names[]{{"NONE", -1},     {"RANDOM", 0},     {"RESOURCES", 1}, {"CHEST", 2},
                                      {"GENERATOR", 3}, {"CHECKPOINT", 4}, {"END_LEVEL", 5}};
    return names;
}

EnumNames NamesOf(eMysteryBoxReward)
{
    static constexpr EnumName names[]{
        {"NONE", -1}, {"MONEY", 0}, {"BLUEPRINTS", 1}, {"WORKER", 2}, {"WHEELBARROW", 3}};
    return names;
}

EnumNames NamesOf(eGeneratorType)
{
    // There is no NONE here, so a zero value already means WORKERS_SHED.
    static constexpr EnumName names[]{{"WORKERS_SHED", 0}, {"APARTMENT", 1}};
    return names;
}

EnumNames NamesOf(eGridElementType)
{
    // NONE is 0 here, not -1 as in the tables above that have it.
    static constexpr EnumName names[]{{"NONE", 0}, {"ITEMS", 1}, {"DECORATION", 2}, {"OBSTACLE", 3}};
    return names;
}

EnumNames NamesOf(eBonus)
{
    // A new bonus belongs at the end, as 14; further up it would shift the numbers after it, which
    // saves contain.
    static constexpr EnumName names[]{{"NONE", 0},
                                      {"PROFITS", 1},
                                      {"GLOBAL_PROFITS", 2},
                                      {"PROFITS_BY_CHECKPOINT", 3},
                                      {"APARTMENT_PROFITS", 4},
                                      {"BOX_PROFITS", 5},
                                      {"OBSTACLE_PROFITS", 6},
                                      {"GENERATOR_SPEED", 7},
                                      {"WHEELBARROW_PROBABILITY", 8},
                                      {"MAX_WORKERS", 9},
                                      {"WORKER_DPS", 10},
                                      {"WORKER_PRICE", 11},
                                      {"WORKER_PRICE_BY_CHECKPOINT", 12},
                                      {"WORKER_SPAWN_TIME", 13}};
    return names;
}

EnumNames NamesOf(eOfferType)
{
    static constexpr EnumName names[]{{"ONE_SHOT", 0}, {"FREQUENT", 1}, {"PERMANENT", 2}};
    return names;
}

EnumNames NamesOf(eOfferPurchaseType)
{
    static constexpr EnumName names[]{{"NONE", 0}, {"IN_APP", 1}, {"IN_GAME", 2}};
    return names;
}

std::string ToStaticId(eResource resource)
{
    // Without a default case, compilers can warn about a resource that is not handled. NONE and
    // numbers outside the enum end in "UNKNOWN".
    switch (resource) {
        case eResource::GEMS:
            return "gems";
        case eResource::MONEY:
            return "money";
        case eResource::BLUEPRINTS:
            return "blueprints";
        case eResource::NONE:
            break;
    }
    return "UNKNOWN";
}

eResource ToResource(std::string_view text)
{
    // One digit anywhere is enough to refuse the text before it is parsed: "1" gives NONE, not
    // MONEY, and so does "gems2".
    const bool isNumber = std::any_of(text.begin(), text.end(), [](char c) { return c >= '0' && c <= '9'; });
    return isNumber ? eResource::NONE : ParseEnum(text, LetterCase::Ignore, eResource::NONE);
}

bool IsResource(std::string_view text)
{
    return ParseEnum(NamesOf(eResource{}), text, LetterCase::Ignore).has_value();
}

std::string ToDisplayName(eGridElementType type)
{
    if (type == eGridElementType::NONE) {
        return {};
    }
    std::string name = EnumText(type);
    bool isFirstLetter = true;
    for (char& letter : name) {
        // An underscore becomes a space, and the letter after a space keeps its capital:
        // "DECORATION" gives "Decoration", and a name like "END_LEVEL" would give "End Level".
        letter = letter == '_' ? ' ' : isFirstLetter ? letter : static_cast<char>(std::tolower(letter));
        isFirstLetter = letter == ' ';
    }
    return name;
}

} // namespace Velmora
