/*
 * Translates the game's events into the calls and names that four outside services expect. Each
 * function handles one kind of event for one service, and the table near the end arranges them
 * with a row for each event type and a column for each service. TellingsOf finds the row, and Tell
 * in the header picks the column and runs it. An empty cell counts as success, while a refused one
 * counts as failure. A new kind of event needs a row here, plus a function for each service that
 * should hear of it.
 */
#include "telemetry/analytics/EventTable.h"

#include <fmt/format.h>

#include <algorithm>
#include <cmath>
#include <typeindex>
#include <unordered_map>

#include "engine/base/Errors.h"
#include "engine/base/Log.h"
#include "engine/base/SymbolName.h"
#include "kernel/utils/Texts.h"
#include "telemetry/analytics/AnalyticsServicePorts.h"
#include "telemetry/attribution/AppsFlyerAnalyticsProvider.h"

namespace Velmora::Analytics {
namespace {

using Action = VideoAdEvent::VIDEO_AD_EVENT_ACTION;

// These actions speak of the supply of adverts and not of one place in the game, so the event
// names carry a fixed word where the zone would stand.
bool IsStatistic(Action action)
{
    return action == Action::Available || action == Action::NoVideos || action == Action::MaxVideos;
}

/// "Gems & Coins" is sold as GemsAndCoins.
std::string ItemName(const std::string& itemId)
{
    // Spaces and "&" are the only characters changed, so "Starter_Pack 2" becomes "Starter_Pack2".
    // Game analytics and app analytics get this form, while the social network and attribution get
    // the item id untouched.
    std::string name;
    for (const char letter : itemId) {
        name += letter == ' ' ? "" : letter == '&' ? "And" : std::string(1, letter);
    }
    return name;
}

// ---- game analytics

void CountDesign(IGameAnalyticsService& service, const DesignEvent& event)
{
    // Each category brings its own colon, so the category "CPU" and the name "64Bits" give
    // "CPU:64Bits". Without categories the name stands alone, with no colon in front.
    std::string name;
    for (const std::string& category : event.Categories) {
        name += category + ':';
    }
    service.AddDesignEvent(name + event.Name, event.Value);
}

void CountPurchase(IGameAnalyticsService& service, const BusinessEvent& event)
{
    const auto cents = static_cast<std::int32_t>(std::floor(event.Price * 100.0f));
    service.AddBusinessEvent(event.Currency, cents, event.ItemType, ItemName(event.ItemId), event.Screen,
                             event.Receipt, event.Signature);
}

void CountResource(IGameAnalyticsService& service, const ResourceEvent& event)
{
    using EType = ResourceEvent::EType;
    // The check comes before any call to the service, so a bad operation leaves no half-made
    // report. Tell does not catch the exception, so it reaches the sender instead of a false
    // answer.
    if (event.OperationType != EType::Addition && event.OperationType != EType::Substraction) {
        throw InvalidOperationError("no resource flows by " + EnumText(event.OperationType));
    }
    std::string currency;
    // Only the plain letters A to Z stay, in either case, so "gem_2" is reported as "gem".
    // Resource ids therefore have to differ in their letters to be counted apart.
    std::copy_if(
        event.ResourceType.begin(), event.ResourceType.end(), std::back_inserter(currency),
        [](char letter) { return (letter >= 'a' && letter <= 'z') || (letter >= 'A' && letter <= 'Z'); });
    service.AddResourceEvent(event.OperationType == EType::Addition ? "source" : "sink", currency,
                             event.ResourceAmount, event.ItemType, event.ItemId);
}

void CountError(IGameAnalyticsService& service, const ErrorEvent& event)
{
    using enum ErrorEvent::ESeverity;
    std::string message = event.Message;
    // The limit is in bytes, not letters. A message of exactly 8192 bytes passes whole, and a
    // longer one is cut to 8191 or a little less.
    if (message.size() > 8192) {
        std::size_t end = 8191;
        // In UTF-8 the bytes inside a letter, after its first, have the form 10xxxxxx. If byte
        // 8191 is the second byte of a letter that starts at 8190, end moves back to 8190 and the
        // whole letter is dropped.
        while (end > 0 && (static_cast<unsigned char>(message[end]) & 0xC0) == 0x80) {
            --end; // no letter is cut in two
        }
        message.resize(end);
    }
    // The range test relies on Info being the first severity in the enum and Debug the last. A
    // value outside is still reported, as "Error", rather than lost.
    const bool isKnown = event.Severity >= Info && event.Severity <= Debug;
    service.AddErrorEvent(isKnown ? EnumText(event.Severity) : "Error", message);
}

// Every action becomes a design event, and two of them become advert events as well. With provider
// "P", zone "Shop" and name "Double", Saw gives "Saw:P:Shop:Double", while Available gives
// "Available:Statistics:Double". The provider is part of the name for Saw alone.
void CountVideo(IGameAnalyticsService& service, const VideoAdEvent& event)
{
    std::string name = EnumText(event.action);
    if (event.action == Action::Saw) {
        name += ':' + event.adProvider;
    }
    name += ':' + (IsStatistic(event.action) ? "Statistics" : event.zone) + ':' + event.Name;
    service.AddDesignEvent(name, std::nullopt);
    // A cancelled advert was on the screen too, so it counts as shown but brings no reward. Saw
    // makes three calls in all: the design event, "Show" and "RewardReceived".
    if (event.action != Action::Cancelled && event.action != Action::Saw) {
        return;
    }
    using enum VideoAdEvent::VIDEO_AD_TYPE;
    const char* type = event.adType == Rewarded       ? "RewardedVideo"
                       : event.adType == Interstitial ? "Interstitial"
                                                      : "None";
    service.AddAdEvent("Show", type, event.adProvider, event.zone);
    if (event.action == Action::Saw) {
        service.AddAdEvent("RewardReceived", type, event.adProvider, event.zone);
    }
}

// ---- app analytics

bool LogPurchase(IAppAnalyticsService& service, const BusinessEvent& event)
{
    // All the details are in the name: type "Pack" and id "Gems & Coins" give
    // "BUSSINESS_Pack_GemsAndCoins". Price and currency are not passed here. The service's own
    // answer goes back to the sender.
    return service.LogEvent("BUSSINESS_" + event.ItemType + '_' + ItemName(event.ItemId));
}

bool LogVideo(IAppAnalyticsService& service, const VideoAdEvent& event)
{
    // Printed leaves early under one fixed name, without zone or provider. Other actions get a
    // built name, such as "V_Saw_P_Shop_Double" or "V_Available_Stat_Double".
    if (event.action == Action::Printed) {
        return service.LogEvent("AD_IMPRESSION");
    }
    std::string name = "V_" + EnumText(event.action);
    if (event.action == Action::Saw) {
        name += '_' + event.adProvider;
    }
    return service.LogEvent(name + '_' + (IsStatistic(event.action) ? "Stat" : event.zone) + '_' +
                            event.Name);
}

bool LogTutorial(IAppAnalyticsService& service, const TutorialCompletionEvent&)
{
    return service.LogEvent("TUTORIAL_COMPLETE");
}

// As the function returns nothing, Cell reports the event as told whatever LogEvent answers.
// LogAdImpression works the same way, unlike LogVideo and LogPurchase.
void LogAdWatch(IAppAnalyticsService& service, const AdWatchEvent& event)
{
    JsonObject parameters;
    parameters.Set("currency", event.Currency);
    parameters.Set("value", event.Value);
    // From here on the keys do not follow the names of the fields: the precision goes under
    // "source", the network under "aclid", the country under "location" and the IDFA under
    // "item_id". Reports that read these keys depend on this pairing.
    parameters.Set("source", event.Precision);
    parameters.Set("aclid", event.AdNetwork);
    parameters.Set("location", event.Country);
    parameters.Set("item_id", event.IDFA);
    service.LogEvent(event.Name, parameters);
}

void LogAdImpression(IAppAnalyticsService& service, const AdImpressionEvent& event)
{
    JsonObject parameters;
    parameters.Set("ad_platform", event.AdPlatform);
    parameters.Set("ad_source", event.AdSource);
    parameters.Set("ad_unit_name", event.AdUnit);
    parameters.Set("ad_format", event.AdFormat);
    parameters.Set("currency", event.Currency);
    parameters.Set("value", event.Value);
    service.LogEvent(event.Name, parameters);
}

// ---- events of the social network

JsonObject ItemParameters(const std::string& type, const std::string& id, const std::string& currency)
{
    JsonObject parameters;
    // A purchase or a checkout event names a single item, so the number is fixed.
    parameters.Set("fb_num_items", 1);
    parameters.Set("fb_content_type", type);
    parameters.Set("fb_content_id", id);
    parameters.Set("fb_currency", currency);
    return parameters;
}

void SharePurchase(ISocialEventsService& service, const BusinessEvent& event)
{
    // The currency travels twice, once as an argument beside the price and once among the
    // parameters as "fb_currency".
    service.LogPurchase(event.Price, event.Currency,
                        ItemParameters(event.ItemType, event.ItemId, event.Currency));
}

void ShareCheckout(ISocialEventsService& service, const CheckoutInitiatedEvent& event)
{
    JsonObject parameters = ItemParameters(event.itemType, event.itemId, event.currency);
    parameters.Set("fb_payment_info_available", event.isPaymentInfoAvailable ? 1 : 0);
    // The price is passed as the value to sum. Events without an amount, such as a registration,
    // pass nullopt there instead of zero.
    service.LogAppEvent("fb_mobile_initiated_checkout", event.price, parameters);
}

void ShareRegistration(ISocialEventsService& service, const CompleteRegistrationEvent&)
{
    service.LogAppEvent("fb_mobile_complete_registration", std::nullopt, {});
}

void ShareTutorial(ISocialEventsService& service, const TutorialCompletionEvent& event)
{
    JsonObject parameters;
    parameters.Set("fb_success", event.success ? 1 : 0);
    parameters.Set("fb_content_id", event.tutorialId);
    service.LogAppEvent("fb_mobile_tutorial_completion", std::nullopt, parameters);
}

void ShareRating(ISocialEventsService& service, const RateEvent& event)
{
    JsonObject parameters;
    parameters.Set("fb_content_type", event.contentType);
    parameters.Set("fb_content_id", event.contentId);
    parameters.Set("fb_max_rating_value", event.maxRatingValue);
    service.LogAppEvent("fb_mobile_rate", event.ratingValue, parameters);
}

void ShareAchievement(ISocialEventsService& service, const AchievementUnlockedEvent& event)
{
    JsonObject parameters;
    parameters.Set("fb_description", event.description);
    service.LogAppEvent("fb_mobile_achievement_unlocked", std::nullopt, parameters);
}

// ---- attribution. All numbers are texts there, the same in every language.

using Attribution = AppsFlyerAnalyticsProvider;

// This is the one function here that uses SendAsItIs. The others go through Send, which adds the
// game's version as "af_param_1", so a purchase goes out with just these five parameters.
void AttributePurchase(Attribution& service, const BusinessEvent& event)
{
    service.SendAsItIs("af_purchase", {{"af_content_type", event.ItemType},
                                       {"af_content_id", event.ItemId},
                                       {"af_currency", event.Currency},
                                       {"af_quantity", "1"},
                                       {"af_revenue", fmt::format("{}", event.Price)}});
}

void AttributeDesign(Attribution& service, const DesignEvent& event)
{
    service.Send(ToDashSeparated(event.Name), {});
}

void AttributeSpending(Attribution& service, const ResourceEvent& event)
{
    // Only the spending of a premium resource is passed on. Earnings and ordinary resources are
    // left out silently, and the sender still gets true, because a function without an answer
    // counts as told.
    if (event.OperationType == ResourceEvent::EType::Substraction && service.IsPremium(event.ResourceType)) {
        service.Send("af_spent_credits", {{"af_price", fmt::format("{}", event.ResourceAmount)},
                                          {"af_content_type", event.ItemType},
                                          {"af_content_id", event.ItemId}});
    }
}

void AttributeLevel(Attribution& service, const LevelAchievedEvent& event)
{
    service.Send("af_level_achieved", {{"af_level", fmt::format("{}", event.level)},
                                       {"af_score", fmt::format("{}", event.score)}});
}

void AttributeRegistration(Attribution& service, const CompleteRegistrationEvent&)
{
    service.Send("af_complete_registration", {});
}

void AttributeTutorial(Attribution& service, const TutorialCompletionEvent& event)
{
    // Success is written as "True" or "False" here, while ShareTutorial gives the social network 1
    // or 0.
    service.Send("af_tutorial_completion",
                 {{"af_success", event.success ? "True" : "False"}, {"af_content_id", event.tutorialId}});
}

void AttributeRating(Attribution& service, const RateEvent& event)
{
    service.Send("af_rate", {{"af_rating_value", fmt::format("{}", event.ratingValue)},
                             {"af_content_type", event.contentType},
                             {"af_content_id", event.contentId},
                             {"af_max_rating_value", fmt::format("{}", event.maxRatingValue)}});
}

void AttributeAchievement(Attribution& service, const AchievementUnlockedEvent& event)
{
    service.Send("af_achievement_unlocked", {{"af_description", event.description}});
}

void AttributeShare(Attribution& service, const SocialShareEvent& event)
{
    service.Send("af_share", {{"af_description", event.description}});
}

void AttributeInvite(Attribution& service, const SocialInviteEvent& event)
{
    service.Send("af_invite", {{"af_description", event.description}});
}

void AttributeLogin(Attribution& service, const LoginEvent&)
{
    service.Send("af_login", {});
}

void AttributePush(Attribution& service, const OpenedFromPushNotificationEvent&)
{
    service.Send("af_opened_from_push_notification", {});
}

void AttributeImpression(Attribution& service, const ImpressionDataAdEvent& event)
{
    // Five fixed decimals keep small sums out of exponent form, and the zeros at the end are then
    // cut off: 0.0123 becomes "0.01230" and then "0.0123".
    std::string revenue = fmt::format("{:.5f}", event.Value);
    revenue.erase(revenue.find_last_not_of('0') + 1);
    // A whole number loses all its decimals and would end in a dot: 10 becomes "10.00000", then
    // "10.", then "10". The dot also stops the cut above, so the zero of the ten stays.
    if (revenue.ends_with('.')) {
        revenue.pop_back();
    }
    service.Send(event.Name, {{"af_currency", event.Currency},
                              {"af_revenue", revenue},
                              {"Precision", event.Precision},
                              {"AdNetwork", event.AdNetwork},
                              {"Country", event.Country}});
}

// ---- the table

constexpr struct Nothing {
} nothing;
/// The service is told nothing, and that counts as a failure.
constexpr struct Refused {
} refused;

/// One of the functions above, or none of them.
template <class Service, class Event>
struct Cell {
    // The function stays empty, and Tell takes an empty one as success.
    Cell(Nothing) {}
    // This cell is not empty, so Tell runs it and hands the false on to the sender, although the
    // service itself is never called.
    Cell(Refused) : tell([](Service&, const IEvent&) { return false; }) {}
    Cell(void (*function)(Service&, const Event&))
        : tell([function](Service& service, const IEvent& event) {
              // The cast is not checked at run time. It holds because Kind files the cell under
              // typeid(Event) and TellingsOf looks up by that same exact type. A function written
              // for another event does not fit the constructor, so a wrong row fails to compile.
              function(service, static_cast<const Event&>(event));
              return true;
          })
    {}
    // Functions that return bool pass on the service's answer, so a refused LogEvent reaches the
    // sender as false.
    Cell(bool (*function)(Service&, const Event&))
        : tell([function](Service& service, const IEvent& event) {
              return function(service, static_cast<const Event&>(event));
          })
    {}

    Telling<Service> tell;
};

// The event type is always written out in the table, so the compiler need not deduce it, and
// functions, nothing and refused can each turn into a Cell by themselves. This is why the
// constructors of Cell are not explicit.
template <class Event>
std::pair<const std::type_index, EventTellings> Kind(Cell<IGameAnalyticsService, Event> gameAnalytics,
                                                     Cell<IAppAnalyticsService, Event> appAnalytics,
                                                     Cell<ISocialEventsService, Event> social,
                                                     Cell<Attribution, Event> attribution)
{
    return {typeid(Event), {gameAnalytics.tell, appAnalytics.tell, social.tell, attribution.tell}};
}

} // namespace

const EventTellings& TellingsOf(const IEvent& event)
{
    // Built on the first call and not changed afterwards, so the references handed out stay valid
    // while the program runs.
    static const std::unordered_map<std::type_index, EventTellings> table{
        // The event, and how it is told to: game analytics, app analytics, social network, attribution.
        Kind<DesignEvent>(CountDesign, nothing, refused, AttributeDesign),
        Kind<ResourceEvent>(CountResource, nothing, refused, AttributeSpending),
        Kind<ErrorEvent>(CountError, nothing, nothing, nothing),
        Kind<BusinessEvent>(CountPurchase, LogPurchase, SharePurchase, AttributePurchase),
        Kind<VideoAdEvent>(CountVideo, LogVideo, nothing, nothing),
        Kind<TutorialCompletionEvent>(nothing, LogTutorial, ShareTutorial, AttributeTutorial),
        Kind<CheckoutInitiatedEvent>(nothing, nothing, ShareCheckout, nothing),
        Kind<CompleteRegistrationEvent>(nothing, nothing, ShareRegistration, AttributeRegistration),
        Kind<LevelAchievedEvent>(nothing, nothing, refused, AttributeLevel),
        Kind<RateEvent>(nothing, nothing, ShareRating, AttributeRating),
        Kind<AchievementUnlockedEvent>(nothing, nothing, ShareAchievement, AttributeAchievement),
        Kind<SocialShareEvent>(nothing, nothing, nothing, AttributeShare),
        Kind<SocialInviteEvent>(nothing, nothing, nothing, AttributeInvite),
        Kind<LoginEvent>(nothing, nothing, nothing, AttributeLogin),
        Kind<OpenedFromPushNotificationEvent>(nothing, nothing, nothing, AttributePush),
        Kind<ImpressionDataAdEvent>(nothing, nothing, nothing, AttributeImpression),
        Kind<AdWatchEvent>(nothing, LogAdWatch, nothing, nothing),
        Kind<AdImpressionEvent>(nothing, LogAdImpression, nothing, nothing)};
    // All its columns are empty, so Tell answers true for an event without a row, and the warning
    // below is the only sign of it.
    static const EventTellings unknown;
    // The type must match exactly. An event class derived from DesignEvent would not find the row
    // of DesignEvent and needs one of its own.
    const auto found = table.find(typeid(event));
    if (found == table.end()) {
        // Tell looks the row up anew for each service, so one unknown event can be logged several
        // times.
        Log::Warning("No service is told of {}: EventTable.cpp has no row for it",
                     SymbolName(typeid(event).name()));
        return unknown;
    }
    return found->second;
}

} // namespace Velmora::Analytics
