/*
 * Schedules local notifications when the player leaves the game, cancels them when he returns, and
 * reports the one he opened. OnFirstUpdate prepares the scheduler and sets a flag without which
 * the focus, quit and destroy handlers do nothing. Focus changes and quitting lead to
 * RefreshNotifications, which acts only when the wanted state differs from the last one. Sending
 * collects play reminders, wake-up reminders and whatever the subscribed generators offer, and
 * passes them all through Schedule. The tracking type travels inside the notification's data and
 * comes back from there when it is opened.
 */
#include "telemetry/notifications/LocalPushNotificationApi.h"

#include <fmt/format.h>

#include "engine/Device.h"
#include "engine/base/Clock.h"
#include "engine/base/Container.h"
#include "engine/base/Log.h"
#include "engine/files/Json.h"
#include "engine/files/JsonObject.h"
#include "engine/scene/Localization.h"
#include "engine/scene/SceneObject.h"
#include "server/profile/UserModel.h"
#include "telemetry/analytics/AnalyticsPorts.h"
#include "telemetry/notifications/PushTokens.h"

namespace Velmora::Notifications {
namespace {

using std::chrono::days;
using std::chrono::floor;
using std::chrono::hours;
using std::chrono::minutes;
using std::chrono::seconds;

constexpr const char* textSheet = "NATIVE";

/// Nobody wants to be woken: what falls into the night comes in the morning.
LocalTime AfterQuietHours(LocalTime date)
{
    // Subtracting midnight leaves the time of day, of which only the full hours count.
    const auto hour = floor<hours>(date - floor<days>(date)).count();
    // Whole hours are added, so the minutes survive: 02:30 becomes 08:30, and 23:15 becomes 08:15
    // on the next day. From 08:00 to 22:59 nothing changes.
    return hour < 8 ? date + hours(8 - hour) : hour == 23 ? date + hours(9) : date;
}

} // namespace

LocalTime LocalNow(const Clock& clock)
{
    // The offset is added to UTC, so that days and hours taken from the result are those of the
    // player's own clock.
    return LocalTime(seconds(clock.UtcSeconds()) + clock.UtcOffset());
}

std::string ToText(LocalTime time)
{
    // Splits the time into its calendar day and the rest since midnight, because the two are
    // formatted by different types.
    const auto day = floor<days>(time);
    const std::chrono::year_month_day date(day);
    const std::chrono::hh_mm_ss clock(time - day);
    return fmt::format("{:04}-{:02}-{:02} {:02}:{:02}:{:02}", static_cast<int>(date.year()),
                       static_cast<unsigned>(date.month()), static_cast<unsigned>(date.day()),
                       clock.hours().count(), clock.minutes().count(), clock.seconds().count());
}

void PlayNotification::Describe(Fields& fields)
{
    fields("daysWithoutPlaying", daysWithoutPlaying)("titleKey", titleKey)("tickerKey", tickerKey);
    fields("trackingType", trackingType);
}

void WakeUpNotification::Describe(Fields& fields)
{
    fields("daysFromRegister", daysFromRegister)("hour", hour)("titleKey", titleKey)("tickerKey", tickerKey);
    fields("trackingType", trackingType);
}

// The ticker copies the member subTitle, since the argument has been moved from by then. This
// relies on subTitle being declared before tickerText in the struct.
PendingNotification::PendingNotification(std::string itsTitle, std::string itsSubTitle,
                                         std::string itsTrackingType, LocalTime wantedDate)
    : title(std::move(itsTitle)),
      subTitle(std::move(itsSubTitle)),
      tickerText(subTitle),
      trackingType(std::move(itsTrackingType)),
      date(AfterQuietHours(wantedDate))
{}

// The cast drops fractions, so 90.7 means 90 seconds. Quiet hours apply here as well: two hours
// from 22:00 is midnight, which becomes 08:00.
PendingNotification::PendingNotification(std::string itsTitle, std::string itsSubTitle,
                                         std::string itsTrackingType, const Clock& clock, double delay)
    : PendingNotification(std::move(itsTitle), std::move(itsSubTitle), std::move(itsTrackingType),
                          LocalNow(clock) + seconds(static_cast<std::int64_t>(delay)))
{}

std::string PendingNotification::ToString() const
{
    JsonObject line;
    line.Set("title", title);
    line.Set("subTitle", subTitle);
    line.Set("tickerText", tickerText);
    line.Set("date", ToText(date));
    line.Set("dictionaryId", std::to_string(dictionaryId));
    return line.Text();
}

void LocalPushNotificationAnalytics::SendNotificationEvent(const OrderedMap<std::string>& userData) const
{
    const auto type = userData.find(TRACKING_ID);
    // Nothing is sent without a provider, without a tracking entry or with an empty one.
    // Notifications with unreadable data end here too.
    if (_analyticsProvider && type != userData.end() && !type->second.empty()) {
        _analyticsProvider->SendEvent(
            Analytics::DesignEvent(type->second, {}, {"NOTIFICATION_CLICK"}, std::nullopt));
    }
}

// ---- generators

void LocalPushNotificationGenerator::Inject(Container& container)
{
    container.Fill(_localPushSystem);
    // From now on the system holds a reference to this generator, until OnDestroyed takes it out
    // again.
    _localPushSystem->SubscribeNotificationGenerator(*this);
}

void LocalPushNotificationGenerator::OnDestroyed()
{
    _localPushSystem->UnsubscribeNotificationGenerator(*this);
}

void LocalPushNotificationApi::SubscribeNotificationGenerator(LocalPushNotificationGenerator& generator)
{
    // There is no check for duplicates: a generator subscribed twice would be asked twice.
    // Unsubscribing removes every entry with its address.
    notificacionGenerators.emplace_back(&generator);
    Log::Info("#LocalPush# Registering notifications generator {}", generator.ClassName());
}

void LocalPushNotificationApi::UnsubscribeNotificationGenerator(LocalPushNotificationGenerator& generator)
{
    std::erase_if(notificacionGenerators, [&](const auto& known) { return known.Get() == &generator; });
    Log::Info("#LocalPush# Unregistering notifications generator {}", generator.ClassName());
}

// ---- the component

LocalPushNotificationApi::LocalPushNotificationApi()
    : _pushTokens(std::make_unique<PushTokens>("#LocalPush firebase#"))
{}

// Defined here because the header only declares PushTokens, and the unique_ptr needs the full type
// to delete it.
LocalPushNotificationApi::~LocalPushNotificationApi() = default;

void LocalPushNotificationApi::Describe(Fields& fields)
{
    fields("iconSmall", iconSmall)("iconLarge", iconLarge)("playNotifications", playNotifications);
    fields("wakeUpNotifications", wakeUpNotifications);
}

void LocalPushNotificationApi::AddTextKeys(std::vector<std::string>& keys) const
{
    // Covers only the configured reminders. Generators hand over finished texts, so they have no
    // keys to add.
    for (const PlayNotification& reminder : playNotifications) {
        keys.insert(keys.end(), {reminder.titleKey, reminder.tickerKey});
    }
    for (const WakeUpNotification& reminder : wakeUpNotifications) {
        keys.insert(keys.end(), {reminder.titleKey, reminder.tickerKey});
    }
}

void LocalPushNotificationApi::Inject(Container& container)
{
    container.Fill(_manager, _userModel, _clock, _device, _localization);
    // The analytics helper is a plain member without an Inject of its own, so its pointer is
    // filled from here.
    container.Fill(_notificationAnalytics._analyticsProvider);
    _pushTokens->Inject(container);
}

void LocalPushNotificationApi::OnFirstUpdate()
{
    initialized = true;
    NotificationChannel channel;
    channel.id = "DEFAULT";
    channel.name = "Default Game Channel";
    channel.description = "Generic notifications";
    _manager->Initialize(channel);
    // The opened notification is taken before the cancelling below clears what is scheduled and
    // displayed.
    CheckClickedNotification();
    _pushTokens->Subscribe();
    // Called directly, because RefreshNotifications(false) would return at once while
    // notificationsSent is still false. Must follow Initialize, as it does nothing while the
    // scheduler is not initialized.
    CancelNotifications();
}

void LocalPushNotificationApi::OnUpdate(float)
{
    _manager->Update();
}

void LocalPushNotificationApi::OnFocus(bool hasFocus)
{
    // Focus can change before the first update, when the scheduler is not set up yet. Such a
    // change is ignored.
    if (initialized) {
        CheckClickedNotification();
        // Losing the focus plans the notifications, gaining it cancels them.
        RefreshNotifications(!hasFocus);
        _manager->OnFocus(hasFocus);
    }
}

void LocalPushNotificationApi::OnQuit()
{
    if (initialized) {
        // If the focus was lost before quitting, the notifications are already planned and this
        // call changes nothing.
        RefreshNotifications(true);
        _manager->OnFocus(false);
    }
}

void LocalPushNotificationApi::OnDestroyed()
{
    if (initialized) {
        _manager->TearDown();
        _pushTokens->Dispose();
    }
}

void LocalPushNotificationApi::CheckClickedNotification()
{
    const std::optional<ScheduledNotification> opened = _manager->TakeOpenedNotification();
    if (!opened) {
        return;
    }
    OrderedMap<std::string> userData;
    try {
        // A notification without data leaves the map empty, and then no event is sent.
        if (!opened->data.empty()) {
            ReadJson(opened->data, userData);
        }
    } catch (const JsonError&) {
        // Reading may have filled part of the map before it failed.
        userData.clear(); // somebody else's
    }
    Log::Info("#LocalPush# Clicked en notification {} | {}", opened->title, WriteJson(userData));
    _notificationAnalytics.SendNotificationEvent(userData);
}

void LocalPushNotificationApi::RefreshNotifications(bool send)
{
    Log::Info("#LocalPush# RefreshNotifications");
    // Keeps a repeated signal from planning everything twice, or from cancelling when nothing was
    // sent.
    if (send == notificationsSent) {
        return;
    }
    notificationsSent = send;
    if (send) {
        SendNotifications();
    } else {
        CancelNotifications();
    }
}

void LocalPushNotificationApi::CancelNotifications()
{
    Log::Info("#LocalPush# Canceling previous scheduled notifications.");
    if (_manager->IsInitialized()) {
        _manager->CancelAllScheduled();
        _manager->DismissAllDisplayed();
    }
}

void LocalPushNotificationApi::SendNotifications()
{
    Log::Info("#LocalPush# SendNotifications");
    // Taken once, so that all reminders count from the same moment.
    const LocalTime now = LocalNow(*_clock);
    for (const PlayNotification& reminder : playNotifications) {
        // Developers don't wait for days.
        const seconds delay = _device->Facts().isDebugBuild ? seconds(minutes(reminder.daysWithoutPlaying))
                                                            : seconds(days(reminder.daysWithoutPlaying));
        Log::Info("#LocalPush# Creating pending notification with title {} subtitle ",
                  Text(reminder.titleKey));
        // With daysWithoutPlaying at 3 this falls three days from now, or three minutes in a debug
        // build. The ticker text serves as the subtitle.
        Schedule(Text(reminder.titleKey), Text(reminder.tickerKey), reminder.trackingType, now + delay);
    }
    // Without a known first session there is no day to count from, so the wake-up reminders are
    // left out.
    if (_userModel->first_session > 0) {
        const LocalTime first(seconds(_userModel->first_session) + _clock->UtcOffset());
        for (const WakeUpNotification& reminder : wakeUpNotifications) {
            // Cut to midnight first, so the hour of the first session does not matter. First
            // played on 10 May at 16:40, with 1 day and hour 19, gives 11 May at 19:00.
            const LocalTime date =
                floor<days>(first) + days(reminder.daysFromRegister) + hours(reminder.hour);
            // The dates hang on a fixed first day, so sooner or later each one is past and is no
            // longer planned.
            if (date > now) {
                Log::Info("#LocalPush# Creating pending notification with title {}", Text(reminder.titleKey));
                Schedule(Text(reminder.titleKey), Text(reminder.tickerKey), reminder.trackingType, date);
            }
        }
    }
    for (const auto& generator : notificacionGenerators) {
        for (const PendingNotification& pending : generator->GenerateNotifications()) {
            // The constructor of PendingNotification has already applied the quiet hours; Schedule
            // takes a date as it is.
            Schedule(pending.title, pending.subTitle, pending.trackingType, pending.date);
        }
    }
}

void LocalPushNotificationApi::Schedule(const std::string& title, const std::string& subtitle,
                                        const std::string& trackingType, LocalTime date)
{
    if (!_manager->IsInitialized()) {
        return;
    }
    // CheckClickedNotification reads this map back, and SendNotificationEvent looks in it for the
    // same key.
    const OrderedMap<std::string> data{{LocalPushNotificationAnalytics::TRACKING_ID, trackingType}};
    Log::Info("#LocalPush# Scheduling notification with title {} to be shown at {}", title, ToText(date));
    // The id is only logged. Nothing needs to keep it, because cancelling always clears all
    // notifications together.
    const int id = _manager->Schedule({title, subtitle, WriteJson(data), date, iconSmall, iconLarge});
    Log::Info("#LocalPush# Sending notification with title {} subtitle {}. Assigned ID: {}", title, subtitle,
              id);
}

std::string LocalPushNotificationApi::Text(const std::string& key) const
{
    return _localization->Text(key, textSheet);
}

} // namespace Velmora::Notifications
