#pragma once

#include <string>
#include <vector>

#include "engine/files/OrderedMap.h"
#include "engine/files/Reactive.h"

namespace Velmora::GameData {

/// A prize that was drawn.
struct GachaPrizesModel {
    void Describe(Fields& fields);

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
    void Describe(Fields& fields);

    std::string id;
    std::string from;
    std::string type;
    TextType title;
    int expiration = 0;
    BodyType body;
    std::string gacha;
};

/// The messages to the player.
struct InBoxModel {
    void Describe(Fields& fields);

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

    OrderedMap<Friend> friends;
    int last_refresh = 0;
    Reactive<int> friendsCount;
};

} // namespace Velmora::GameData
