/*
 * Binds the records for prizes, messages, friends, clans and past fights to their names in the
 * server's data, and interprets the few values that need more than copying. Types arrive as text
 * and stay so in the record; Type and GetType turn them into enum members on each call, with the
 * tables of NamesOf supplying the spellings. A message's texts are resolved only when GetText is
 * asked, so they follow the language that the Localization has at that moment.
 */
#include "data/player/SocialRecords.h"

#include "engine/base/Log.h"
#include "engine/scene/Localization.h"
#include "kernel/utils/Texts.h"

namespace Velmora::GameData {

EnumNames NamesOf(GachaType)
{
    using enum GachaType;
    // The table is static, so it outlives the call that returns it. A new member of the enum needs
    // an entry here, or its name won't be recognised.
    static constexpr EnumName names[]{{"NONE", int(NONE)},
                                      {"RESOURCES", int(RESOURCES)},
                                      {"ITEMS", int(ITEMS)},
                                      {"CHARACTERS", int(CHARACTERS)},
                                      {"SKINS", int(SKINS)}};
    return names;
}

GachaType GachaPrizesModel::Type() const
{
    return ToEnum(type, GachaType::NONE);
}

void GachaPrizesModel::Describe(Fields& fields)
{
    fields("type", type)("json", json)("value", value)("highlight", highlight);
    fields("items_created", items_created)("characters_created", characters_created);
    fields("extraValue", extraValue)("extraGems", extraGems);
}

void TextType::Describe(Fields& fields)
{
    fields("translate", translate)("key", key)("translations", translations);
}

std::string TextType::GetText(const Localization& localization) const
{
    // Here the server sent the translations itself. The player's language is tried first, then
    // "EN", then whichever entry comes first; with no entries the text is empty.
    if (!translate) {
        const auto own = translations.find(localization.Language());
        const auto text = own == translations.end() ? translations.find("EN") : own;
        return text != translations.end() ? text->second
               : translations.empty()     ? ""
                                          : translations.front().second;
    }
    // Without a key there is nothing to look up, so this is noted in the log and an empty text
    // returned.
    if (key.empty()) {
        Log::Info(
            "#InBox# The translation key of the title is empty or null, but the 'translate' field is set to "
            "true.");
        return "";
    }
    // "SHOP/TITLE" looks up TITLE in the sheet SHOP. With "SHOP/TITLE/X" the slashes are at 4 and
    // 10, so 10 - 4 - 1 = 5 characters are taken, again TITLE, and the rest is ignored. With no
    // second slash the count becomes huge, and substr stops at the end of the key.
    const std::size_t slash = key.find('/');
    return slash == key.npos ? localization.Text(key, "MESSAGES")
                             : localization.Text(key.substr(slash + 1, key.find('/', slash + 1) - slash - 1),
                                                 key.substr(0, slash));
}

void BodyType::Describe(Fields& fields)
{
    fields("text", text)("loot", loot)("extra", extra);
}

void Message::Describe(Fields& fields)
{
    fields("id", id)("from", from)("type", type)("title", title)("expiration", expiration)("body", body);
    fields("gacha", gacha);
}

EnumNames NamesOf(Message::MessageType)
{
    using enum Message::MessageType;
    static constexpr EnumName names[]{{"NONE", int(NONE)},
                                      {"MESSAGE", int(MESSAGE)},
                                      {"REWARDS", int(REWARDS)},
                                      {"GACHA", int(GACHA)},
                                      {"FRIEND_REQUEST", int(FRIEND_REQUEST)},
                                      {"MESSAGE_FROM", int(MESSAGE_FROM)}};
    return names;
}

Message::MessageType Message::GetType() const
{
    // Spaces around the type and its letter case don't matter: in "  gacha " first is 2 and last
    // is 6, which leaves the five letters of GACHA. A blank type has no first letter and must be
    // caught before substr, which would throw for npos.
    const std::size_t first = type.find_first_not_of(' ');
    const std::size_t last = type.find_last_not_of(' ');
    return first == type.npos ? MessageType::NONE
                              : ParseEnum(std::string_view(type).substr(first, last - first + 1),
                                          LetterCase::Ignore, MessageType::NONE);
}

void InBoxModel::Describe(Fields& fields)
{
    // The count is a value of its own and isn't worked out from the messages; SubscribeToClaimed
    // listens to it alone.
    fields("last_refresh", last_refresh)("messages", messages)("message_count", message_count);
}

void Friend::Describe(Fields& fields)
{
    fields("Nick", Nick)("Avatar", Avatar)("Level", Level)("LastConnection", LastConnection);
    fields("todayGifted", todayGifted);
}

void FriendModel::Describe(Fields& fields)
{
    fields("friends", friends)("last_refresh", last_refresh)("friendsCount", friendsCount);
}

const Friend* FriendModel::GetFriendByNick(const std::string& nick) const
{
    // The search goes by the table's key, not by the Nick member. The pointer leads into the
    // table, so don't hold it across changes to the friends.
    const auto found = friends.find(nick);
    return found == friends.end() ? nullptr : &found->second;
}

void ClanMember::Describe(Fields& fields)
{
    // The quoted text is the server's name and may differ from the member's, as with Id here.
    fields("id", Id)("nick", nick)("elo", elo)("level", level);
}

void ClanDynamicModel::Describe(Fields& fields)
{
    fields("id", id)("name", name)("description", description)("leaderId", leaderId);
    // Members are the one field bound through Replaced instead of the plain call, so keep them out
    // of the chains around them.
    fields.Replaced("members", members);
    fields("visuals", visuals)("score", score)("maxMembers", maxMembers)("countryCode", countryCode);
    fields("membersCount", membersCount);
}

void CombatLogEntryDynamicModel::Describe(Fields& fields)
{
    fields("id", id)("time", time)("opponentId", opponentId)("opponentNick", opponentNick);
    fields("opponentElo", opponentElo)("opponentLevel", opponentLevel)("opponentClanId", opponentClanId);
    fields("opponentClanName", opponentClanName)("opponentClanVisuals", opponentClanVisuals);
    fields("context", context)("isVictory", isVictory)("eloDelta", eloDelta);
    fields("resourceDeltas", resourceDeltas)("itemDeltas", itemDeltas)("isDefense", isDefense);
    fields("isRevenge", isRevenge)("isRevengeAvailable", isRevengeAvailable);
}

} // namespace Velmora::GameData
