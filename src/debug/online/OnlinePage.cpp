/*
 * Puts the player's online data on labels and offers operations that call the server systems by
 * hand. Each operation picks its own target, such as the first friend or the first message with
 * loot, and sends the request. The answer ends in Done, which logs it with its code and redraws
 * the labels through Show and ShowContests. The page keeps no copy of the data: it reads the user
 * and data models that are injected, so a redraw shows what these hold at that moment. Only the
 * clan found last is remembered, for joining it.
 */
#include "debug/online/OnlinePage.h"

#include <fmt/format.h>

#include <filesystem>

#include "data/player/GameDynamicModel.h"
#include "engine/base/Container.h"
#include "engine/base/Log.h"
#include "engine/scene/Component.h"
#include "engine/scene/Localization.h"
#include "engine/scene/Operations.h"
#include "engine/scene/Types.h"
#include "engine/ui/Label.h"
#include "server/account/CallUserController.h"
#include "server/calls/CallBase.h"
#include "server/clans/ClansPorts.h"
#include "server/friends/FriendsSystem.h"
#include "server/inbox/InBoxPorts.h"
#include "server/profile/UserModel.h"
#include "server/quests/QuestsSystem.h"
#include "server/ranking/RankingPorts.h"
#include "server/seasons/SeasonSystem.h"
#include "server/settings/ErrorCodes.h"
#include "telemetry/achievements/AchievementsPorts.h"
#include "telemetry/consent/ConsentInstallers.h"
#include "telemetry/review/ReviewPorts.h"

namespace Velmora::Online {
namespace {

using GameData::Message;

/// Shows what the server keeps of the player and of those whom he knows, and lets developers change it.
class OnlinePage : public Component {
public:
    void Describe(Fields& fields) override
    {
        fields.Required("_player", _player).Required("_friends", _friends).Required("_inbox", _inbox);
        fields.Required("_clan", _clan).Required("_contests", _contests).Required("_answer", _answer);
    }
    void Inject(Container& container) override
    {
        container.Fill(_user, _data, _userCalls, _friendsSystem, _inboxSystem, _clanSystem, _localization);
        container.Fill(_rankings, _quests, _questGroups, _seasons, _reviews, _achievements, _tracking);
        container.FillNamed("DataFolder", _dataFolder);
    }
    void Offer(Operations& operations) override
    {
        using Page = OnlinePage;
        // The strings are the names by which operations are called, so renaming a method leaves
        // them intact. ClaimQuest goes by the shorter name Quest.
        operations("TakeName", this, &Page::TakeName)("Refresh", this, &Page::Refresh);
        operations("Invite", this, &Page::Invite)("Accept", this, &Page::Accept);
        operations("SendGift", this, &Page::SendGift)("Claim", this, &Page::Claim);
        operations("FoundClan", this, &Page::FoundClan)("FindClan", this, &Page::FindClan);
        operations("JoinClan", this, &Page::JoinClan)("LeaveClan", this, &Page::LeaveClan);
        operations("Kick", this, &Page::Kick)("Quest", this, &Page::ClaimQuest);
        operations("Review", this, &Page::Review)("Achieve", this, &Page::Achieve)("Track", this,
                                                                                   &Page::Track);
    }
    void OnFirstUpdate() override { Refresh(); }

private:
    void TakeName()
    {
        // The last part of the folder's path becomes the nickname: saves/tester gives tester.
        // Copies of the game with differently named data folders thus get different names.
        const std::string name = _dataFolder->filename().string();
        _userCalls->ChangeNick(name, OnOk("takes the name " + name), OnFail("takes the name " + name));
    }
    void Refresh()
    {
        // Of the four requests, only the one for friends is given callbacks here. Its answer
        // redraws the page, so news from the other three that arrives later is seen at the next
        // redraw.
        _inboxSystem->Refresh();
        _quests->Refresh();
        _rankings->RefreshRanking("FLOORS");
        _friendsSystem->RefreshFriends(OnOk("looks around"), OnFail("looks around"));
    }
    void Invite()
    {
        const std::string nick = FirstOf(_data->suggested_friends.friends);
        _friendsSystem->InviteFriend(nick, OnOk("invites " + nick), OnFail("invites " + nick));
    }
    void Accept()
    {
        // With no friend request in the inbox the message is a default one, and the request goes
        // out with its default sender and id.
        const Message message = FirstMessage(
            [](const Message& read) { return read.GetType() == Message::MessageType::FRIEND_REQUEST; });
        _friendsSystem->AcceptFriend(message.from, message.id, OnOk("accepts " + message.from),
                                     OnFail("accepts " + message.from));
    }
    void SendGift()
    {
        const std::string nick = FirstOf(_data->friends.friends);
        _friendsSystem->SendGift(nick, OnOk("sends a gift to " + nick), OnFail("sends a gift to " + nick));
    }
    void Claim()
    {
        const Message message = FirstMessage([](const Message& read) { return !read.body.loot.empty(); });
        const std::string deed = "claims what " + message.from + " sent";
        // One handler serves both success and failure, since the error code of the call tells them
        // apart.
        const auto done = [this, deed](Server::CallBase& call) { Done(deed, call.errorCode); };
        _inboxSystem->Claim(message.id, {this, done}, {this, done});
    }

    void FoundClan()
    {
        // The name is made from the current nickname, so take a name first if it is to appear in
        // the clan's.
        const std::string name = _user->nick.Get() + "'s clan";
        _clanSystem->Create(name, "We mop.", {{"sign", "icon_worker"}}, OnClan("founds " + name));
    }
    void FindClan()
    {
        _clanSystem->Find("clan", {this, [this](std::vector<Server::Clans::ClanPointer> clans,
                                                Server::Clans::EClanOperationError error) {
                                       // Remembers the first result for JoinClan. A search without
                                       // results clears the earlier one, so an old id is not used
                                       // by mistake.
                                       _foundClan = clans.empty() ? "" : clans.front()->Id();
                                       Done(fmt::format("finds {} clans", clans.size()),
                                            static_cast<int>(error));
                                   }});
    }
    // Needs a FindClan that has been answered; until then the id is empty.
    void JoinClan() { _clanSystem->Join(_foundClan, OnClan("joins a clan")); }
    void LeaveClan() { _clanSystem->Leave(_user->clanId, OnClanCode("leaves the clan")); }
    void Kick()
    {
        // Null when the data holds no clan with the player's id. An empty member id is sent in
        // that case, as also for a clan without members.
        const GameData::ClanDynamicModel* clan = _data->clans.Find(_user->clanId);
        // Takes the key of the last entry in the member list, the order of that list deciding who
        // it is.
        _clanSystem->KickPlayer(_user->clanId,
                                clan && !clan->members.empty() ? clan->members.back().first : "",
                                OnClanCode("expels the newest member"));
    }

    /// Empty when there is none: the server says what is wrong with that.
    template <class Map>
    static std::string FirstOf(const Map& map)
    {
        return map.empty() ? "" : map.front().first;
    }
    // Goes through the inbox in its own order and returns a copy, so the caller can go on using
    // the message while the inbox changes. Without a match the result is a default message, not an
    // error.
    template <class Condition>
    Message FirstMessage(Condition isWanted) const
    {
        for (const auto& [id, message] : _data->inbox.messages) {
            if (isWanted(message)) {
                return message;
            }
        }
        return {};
    }

    Callback<void()> OnOk(const std::string& deed)
    {
        // The text is captured by value, because the answer can come long after the string of the
        // caller is gone.
        return {this, [this, deed] { Done(deed, Server::ErrorCodes::None); }};
    }
    Callback<void(int)> OnFail(const std::string& deed)
    {
        // Differs from OnOk in passing on the code it is given, so both outcomes reach the same
        // line of text.
        return {this, [this, deed](int code) { Done(deed, code); }};
    }
    /// The first that is complete, else the first.
    void ClaimQuest()
    {
        // Set together with the quest below, because claiming needs the group as well. Both are
        // null until the first quest is seen.
        Server::Quests::QuestGroup* groupOfFirst = nullptr;
        std::shared_ptr<Server::Quests::Quest> first;
        for (const auto& [groupId, group] : *_questGroups) {
            for (const auto& [id, quest] : group->Quests) {
                // Takes the first quest of all, then swaps it once for the first complete one.
                // With A open, B complete and C complete, A is taken, B replaces it and C is
                // passed over.
                if (!first || (!first->IsCompleted() && quest->IsCompleted())) {
                    groupOfFirst = group.get();
                    first = quest;
                }
            }
        }
        // Without a quest there is nothing to send, so the page answers itself. Past this check
        // the group is set too, and both can be dereferenced.
        if (!first) {
            Done("finds no quest", Server::ErrorCodes::QuestsNotFound);
            return;
        }
        const std::string deed = "claims the quest " + first->Id();
        const auto done = [this, deed](Server::CallBase& call) { Done(deed, call.errorCode); };
        _quests->Claim(*groupOfFirst, *first, {this, done}, {this, done});
    }

    void Review()
    {
        _reviews->PrepareReview({this, [this](bool isReady) {
                                     _reviews->RequestReview();
                                     // The negated flag becomes the code: 0 when the store was
                                     // ready, 1 when not.
                                     Done(isReady ? "reviews the game" : "finds no store to review in",
                                          !isReady);
                                 }});
    }
    void Achieve()
    {
        // Unlock answers directly and not through a callback, so the outcome is shown at once,
        // with 0 for sent and 1 for not sent.
        const bool wasSent = _achievements->Unlock("ACHIEVEMENT_01");
        Done(wasSent ? "achieves something" : "is signed in nowhere", !wasSent);
    }

    void Track()
    {
        // Set before the menu opens, so that it is in place by the time the player confirms and
        // OnMenuOk runs.
        _tracking->AfterMenu = OnOk("has read of the adverts");
        Consent::IdfaConfirmationMenu& menu = *_tracking->Menu;
        menu.SetText("Next your device asks whether adverts may follow you. They pay for this game.");
        menu.SetCallback({this, [this] { _tracking->OnMenuOk(); }});
        menu.Show();
    }

    Server::Clans::IClanSystem::OnClan OnClan(const std::string& deed)
    {
        // Drops the clan that comes with the answer and passes on the error as a number. The clan
        // text is drawn from the player's data instead.
        return {this,
                [this, deed](const Server::Clans::ClanPointer&, Server::Clans::EClanOperationError error) {
                    Done(deed, static_cast<int>(error));
                }};
    }
    // The counterpart of OnClan for calls whose answer carries an error and no clan, such as
    // leaving or expelling.
    Server::Clans::IClanSystem::OnCode OnClanCode(const std::string& deed)
    {
        return {this, [this, deed](Server::Clans::EClanOperationError error) {
                    Done(deed, static_cast<int>(error));
                }};
    }
    // The common end of the operations. For a player without a nickname, the deed "joins a clan"
    // and code 5, the line reads "Somebody joins a clan: 5". Success is shown in the same form,
    // with its own code.
    void Done(const std::string& deed, int code)
    {
        const std::string& name = _user->nick.Get();
        const std::string line = fmt::format("{} {}: {}", name.empty() ? "Somebody" : name, deed, code);
        Log::Info("Online: {}", line);
        _answer->SetText(line);
        // The whole page is drawn anew whatever the outcome, since other data may have changed in
        // the meantime.
        Show();
    }
    void Show()
    {
        // Looked up rather than indexed, so a player without an entry for gems is shown with 0 and
        // no entry is created.
        const auto gems = _user->resources.find("gems");
        _player->SetText(fmt::format("{}, gems: {}",
                                     _user->nick.Get().empty() ? "no name" : _user->nick.Get(),
                                     gems == _user->resources.end() ? 0 : gems->second.Get()));
        std::string friends = "Friends:";
        for (const auto& [nick, other] : _data->friends.friends) {
            // A friend at level 4 who got a gift today reads "nick (building 4, gifted)".
            friends +=
                fmt::format(" {} (building {}{})", nick, other.Level, other.todayGifted ? ", gifted" : "");
        }
        friends += "\nSuggested:";
        for (const auto& [nick, other] : _data->suggested_friends.friends) {
            friends += ' ' + nick;
        }
        _friends->SetText(friends);
        std::string inbox = "Inbox:";
        for (const auto& [id, message] : _data->inbox.messages) {
            // The title is put into words by the localization, while the sender is shown as
            // stored.
            inbox += fmt::format("\n{} {}", message.title.GetText(*_localization), message.from);
        }
        _inbox->SetText(inbox);
        std::string clan = "Clan: " + _user->clanName;
        // The name comes from the user and the members from the clan data. If that clan is not in
        // the data, the name stands alone.
        if (const GameData::ClanDynamicModel* known = _data->clans.Find(_user->clanId)) {
            for (const auto& [id, member] : known->members) {
                clan += fmt::format("\n{} (building {}{})", member.nick, member.level,
                                    id == known->leaderId ? ", leads" : "");
            }
        }
        _clan->SetText(clan);
        ShowContests();
    }

    void ShowContests()
    {
        std::string text = "Ranking:";
        // Null as long as there is no ranking of that name, and then the heading stays without
        // places.
        if (const Server::Ranking::RankingModel* ranking = _rankings->GetRanking("FLOORS")) {
            for (const Server::Ranking::RankingItemModel& item : *ranking) {
                text += fmt::format(" {} ({})", item.nick, item.ranking_score());
            }
            text += fmt::format("\nOwn place: {}", ranking->position);
        }
        if (const Server::Seasons::Season* season = _seasons->GetFirstNotFinishedSeason()) {
            // The reward is chosen for this player in the season's ranking with index 0. It may be
            // null, which is shown as "none".
            const Server::Seasons::SeasonReward* reward =
                _seasons->SelectReward(_user->id_user, season->GetRankingName(0), season->Id());
            // Seconds are divided by 3600 to give hours, so 7200 become 2.
            text += fmt::format("\nSeason: {} h left, reward: {}",
                                _seasons->CalculateSecondsRemaining(season->Id()) / 3600,
                                reward ? reward->Id() : "none");
        }
        text += "\nQuests:";
        for (const auto& [id, quest] : _data->quests) {
            // Shows the first entry of the quest's progress, or the id alone when there is none.
            text +=
                fmt::format("\n{} {}", id, quest->visual_progress.empty() ? "" : quest->visual_progress[0]);
        }
        _contests->SetText(text);
    }

    Ref<Label> _player;
    Ref<Label> _friends;
    Ref<Label> _inbox;
    Ref<Label> _clan;
    Ref<Label> _contests;
    Ref<Label> _answer;
    // Links FindClan to JoinClan; it is not saved and starts empty each time.
    std::string _foundClan;

    Server::UserModel* _user = nullptr;
    GameData::GameDynamicModel* _data = nullptr;
    Server::CallUserController* _userCalls = nullptr;
    Server::FriendsSystem* _friendsSystem = nullptr;
    Server::InBox::IInBoxSystem* _inboxSystem = nullptr;
    Server::Clans::IClanSystem* _clanSystem = nullptr;
    Server::Ranking::IRankingController* _rankings = nullptr;
    Server::Quests::QuestsSystem* _quests = nullptr;
    Server::Quests::QuestGroupsWarehouse* _questGroups = nullptr;
    Server::Seasons::SeasonSystem* _seasons = nullptr;
    Velmora::Review::IReviewSystem* _reviews = nullptr;
    Achievements::IAchievementSystem* _achievements = nullptr;
    Consent::IdfaSystem* _tracking = nullptr;
    Localization* _localization = nullptr;
    std::filesystem::path* _dataFolder = nullptr;
};

} // namespace

// The page is in an unnamed namespace, so other files cannot name it. This call is how it becomes
// known among the component types.
void AddOnlineTypes(Types& types)
{
    types.Add<OnlinePage>();
}

} // namespace Velmora::Online
