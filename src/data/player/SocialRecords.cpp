#include "data/player/SocialRecords.h"

namespace Velmora::GameData {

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

void BodyType::Describe(Fields& fields)
{
    fields("text", text)("loot", loot)("extra", extra);
}

void Message::Describe(Fields& fields)
{
    fields("id", id)("from", from)("type", type)("title", title)("expiration", expiration)("body", body);
    fields("gacha", gacha);
}

void InBoxModel::Describe(Fields& fields)
{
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

} // namespace Velmora::GameData
