#pragma once

#include <string>
#include <vector>

#include "engine/files/OrderedMap.h"
#include "engine/files/Reactive.h"

namespace Velmora {
class Localization;
}

namespace Velmora::GameData {

enum class GachaType { NONE, RESOURCES, ITEMS, CHARACTERS, SKINS };
EnumNames NamesOf(GachaType);

/// A prize that was drawn.
struct GachaPrizesModel {
    void Describe(Fields& fields);
    /// `NONE` where the type is no member's name.
    GachaType Type() const;

    std::string type;
    std::string json;
    int value = 0;
    bool highlight = false;
    std::vector<std::string> items_created;
    std::vector<std::string> characters_created;
    int extraValue = 0;
    int extraGems = 0;
};

/// A text of the server, translated by itself or through a key.
struct TextType {
    void Describe(Fields& fields);
    /// In the player's language. A key may begin with its sheet and "/"; else the sheet is "MESSAGES".
    std::string GetText(const Localization& localization) const;

    bool translate = false;
    std::string key;
    OrderedMap<std::string> translations;
};

/// What a message says and brings.
struct BodyType {
    void Describe(Fields& fields);

    TextType text;
    std::vector<GachaPrizesModel> loot;
    OrderedMap<std::string> extra;
};

/// A message to the player.
struct Message {
    enum class MessageType { NONE, MESSAGE, REWARDS, GACHA, FRIEND_REQUEST, MESSAGE_FROM };

    void Describe(Fields& fields);
    /// `NONE` where the type is no member's name.
    MessageType GetType() const;

    std::string id;
    std::string from;
    std::string type;
    TextType title;
    int expiration = 0;
    BodyType body;
    std::string gacha;
};

EnumNames NamesOf(Message::MessageType);

/// The messages to the player.
struct InBoxModel {
    void Describe(Fields& fields);
    Subscription SubscribeToClaimed(Reactive<int>::Subscriber handler)
    {
        return message_count.Subscribe(std::move(handler));
    }

    int last_refresh = 0;
    OrderedMap<Message> messages;
    Reactive<int> message_count;
};

/// Another player.
struct Friend {
    void Describe(Fields& fields);

    std::string Nick;
    std::string Avatar;
    int Level = 0;
    int LastConnection = 0;
    bool todayGifted = false;
};

/// The player's friends, or those that the server suggests, by their nick.
struct FriendModel {
    void Describe(Fields& fields);
    /// None for a stranger.
    const Friend* GetFriendByNick(const std::string& nick) const;

    OrderedMap<Friend> friends;
    int last_refresh = 0;
    Reactive<int> friendsCount;
};

/// A player in a clan.
struct ClanMember {
    void Describe(Fields& fields);

    std::string Id;
    std::string nick;
    int elo = 0;
    int level = 0;
};

/// A clan. Searches leave its members out, so that those known stay.
struct ClanDynamicModel {
    void Describe(Fields& fields);

    std::string id;
    std::string name;
    std::string description;
    std::string leaderId;
    OrderedMap<ClanMember> members;
    OrderedMap<std::string> visuals;
    int score = 0;
    int maxMembers = 0;
    std::string countryCode;
    int membersCount = 0;
};

/// A past fight of the player.
struct CombatLogEntryDynamicModel {
    void Describe(Fields& fields);

    std::string id;
    int time = 0;
    std::string opponentId;
    std::string opponentNick;
    int opponentElo = 0;
    int opponentLevel = 0;
    std::string opponentClanId;
    std::string opponentClanName;
    OrderedMap<std::string> opponentClanVisuals;
    std::string context;
    bool isVictory = false;
    int eloDelta = 0;
    OrderedMap<int> resourceDeltas;
    OrderedMap<int> itemDeltas;
    bool isDefense = false;
    bool isRevenge = false;
    bool isRevengeAvailable = false;
};

} // namespace Velmora::GameData
