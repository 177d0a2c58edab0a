/*
 * Works out which local notifications wait for the player and starts the messaging service during
 * the boot. The generator turns the remaining times of a boost, a chest and the obstacles into
 * pending notifications, and drops those that are over or too near. On the other path a task calls
 * the messaging controller, which asks the service for its state, lets the boot go on and then
 * sets up the analytics, while its push tokens wait for a login. The last functions register the
 * types for scenes and report missing texts; the check builds its text keys in the same way as the
 * generator, so the two must change together.
 */
#include "data/globals/GlobalsPorts.h"
#include "economy/bonuses/BonusesPorts.h"
#include "engine/Device.h"
#include "engine/base/Clock.h"
#include "engine/base/Container.h"
#include "engine/base/Log.h"
#include "engine/files/StoredSettings.h"
#include "engine/scene/Assets.h"
#include "engine/scene/Localization.h"
#include "engine/scene/SceneObject.h"
#include "engine/scene/Types.h"
#include "kernel/tasks/Task.h"
#include "monetization/chests/ChestsPorts.h"
#include "telemetry/notifications/LocalPushNotificationApi.h"
#include "telemetry/notifications/NotificationsInstaller.h"
#include "tutorial/tutorials/TutorialsPorts.h"
#include "world/obstacles/ObstaclesPorts.h"
#include "world/obstacles/ObstaclesUseCases.h"

namespace Velmora::Notifications {
namespace {

// The presence of this key alone turns the notifications off; its value is not read.
constexpr const char* DISABLED_KEY = "NOTIFICATIONS_DISABLED";
constexpr const char* BONUS_X2_ID = "BONUS_X2";
// This name and the two below serve both as the key of a notification and as the start of its text
// keys, so a rename also needs new rows in the sheet NATIVE.
constexpr const char* VIDEO_MULTIPLIER = "VIDEO_MULTIPLIER";
constexpr const char* FREE_CHEST = "FREE_CHEST";
constexpr const char* WORKERS_END = "WORKERS_END";

/// Tells the player what waits for him in his building. Belongs to the game's scene.
class OstLocalPushNotificationGenerator : public LocalPushNotificationGenerator {
public:
    void Inject(Container& container) override
    {
        // This override hides the base's version, which has to be called by name or the base would
        // stay without what it needs.
        LocalPushNotificationGenerator::Inject(container);
        container.Fill(_bonusesSystem, _freeGachaChestsSystem, _globalsSystem, _obstaclesSystem,
                       _obstaclesUseCases, _tutorialsSystem);
        container.Fill(_storedSettings, _clock, _localization);
    }
    std::vector<PendingNotification> GenerateNotifications() override;

private:
    double TimeOfBoost() const;
    double TimeOfChest() const;
    double TimeOfWorkers() const;
    // The first test is needed because the threshold may be 0, and a timer that has run out would
    // then pass the second. With a threshold of 300 a delay of 299 is dropped and one of 300 is
    // kept.
    bool ShouldAddNotification(double duration) const
    {
        return duration > 0 && duration >= _notificationDurationThreshold;
    }

    Bonuses::IBonusesSystem* _bonusesSystem = nullptr;
    GachaChests::IFreeGachaChestsSystem* _freeGachaChestsSystem = nullptr;
    Globals::IGlobalsSystem* _globalsSystem = nullptr;
    Obstacles::IObstaclesSystem* _obstaclesSystem = nullptr;
    Obstacles::ObstaclesUseCases* _obstaclesUseCases = nullptr;
    Tutorials::ITutorialsSystem* _tutorialsSystem = nullptr;
    StoredSettings* _storedSettings = nullptr;
    Clock* _clock = nullptr;
    Localization* _localization = nullptr;
    // Read anew at the start of each GenerateNotifications, before ShouldAddNotification uses it.
    float _notificationDurationThreshold = 0;
};

std::vector<PendingNotification> OstLocalPushNotificationGenerator::GenerateNotifications()
{
    std::vector<PendingNotification> notifications;
    if (_storedSettings->Has(DISABLED_KEY)) {
        return notifications;
    }
    constexpr const char* threshold = "NOTIFICATION_DURATION_THRESHOLD";
    // Without the key the threshold is 0, which lets through each delay above zero.
    _notificationDurationThreshold =
        _globalsSystem->HasKey(threshold) ? _globalsSystem->GetFloat(threshold) : 0;
    // From FREE_CHEST it makes the texts FREE_CHEST_TITLE and FREE_CHEST_TICKER, and passes the
    // bare key along with them.
    const auto add = [&](const std::string& key, double delay) {
        if (ShouldAddNotification(delay)) {
            notifications.emplace_back(_localization->Text(key + "_TITLE", "NATIVE"),
                                       _localization->Text(key + "_TICKER", "NATIVE"), key, *_clock, delay);
        }
    };
    add(VIDEO_MULTIPLIER, TimeOfBoost());
    add(FREE_CHEST, TimeOfChest());
    add(WORKERS_END, TimeOfWorkers());
    return notifications;
}

double OstLocalPushNotificationGenerator::TimeOfBoost() const
{
    // The first bonus with this source decides. When there is none, the 0 below makes
    // ShouldAddNotification drop the entry.
    for (const Bonuses::TimedBonusData& bonus : _bonusesSystem->GlobalTimedBonuses()) {
        if (bonus.sourceId == BONUS_X2_ID) {
            return bonus.timeRemaining;
        }
    }
    return 0;
}

double OstLocalPushNotificationGenerator::TimeOfChest() const
{
    // Before the shop tutorial is completed the time counts as 0, so the player gets no word of a
    // chest.
    return _tutorialsSystem->IsTutorialCompleted("TUTORIAL_SHOP") ? _freeGachaChestsSystem->NextTime() : 0;
}

double OstLocalPushNotificationGenerator::TimeOfWorkers() const
{
    // Takes the longest time, so that the notification comes when the last obstacle is done: times
    // of 30, 120 and 45 give 120. With no obstacles it stays 0 and nothing is added. It is a float
    // because std::max wants both arguments of one type.
    float longest = 0;
    for (const Obstacles::IObstacleController* obstacle : _obstaclesSystem->Obstacles()) {
        longest = std::max(longest, _obstaclesUseCases->GetTimeLeft(obstacle->Model().Id));
    }
    return longest;
}

class TaskInitializeFirebase : public Task {
public:
    void Inject(Container& container) override { container.Fill(_firebaseController); }

protected:
    void DoStart() override
    {
        // The task ends only through this callback, so Initialize has to call it whatever the
        // service answers.
        _firebaseController->Initialize({this, [this] { Complete(); }});
    }

private:
    FirebaseMessagingController* _firebaseController = nullptr;
};

/// Binds the component of its own object.
class FirebaseInstaller : public Installer {
public:
    void Describe(Fields& fields) override
    {
        fields.Required("firebaseMessagingController", firebaseMessagingController);
    }
    void InstallBindings(Container& container) override { container.Instance(*firebaseMessagingController); }

private:
    Ref<FirebaseMessagingController> firebaseMessagingController;
};

} // namespace

void FirebaseMessagingController::Inject(Container& container)
{
    container.Fill(_service, _device);
    // The tokens are a plain member, so the container has to be handed on to them here.
    _pushTokens.Inject(container);
}

// Subscribes without waiting for the service's answer, so a login that comes during the check is
// still heard.
void FirebaseMessagingController::Initialize(const Callback<void()>& next)
{
    StartRoutine(CheckDependencies(next));
    _pushTokens.Subscribe();
}

// Takes the callback by value, since a reference could dangle once the routine has been suspended
// and its caller has returned.
Routine FirebaseMessagingController::CheckDependencies(Callback<void()> next)
{
    // The service answers on a thread of its own, and the boot goes on here.
    const auto answer = std::make_shared<std::future<std::string>>(_service->CheckDependencies());
    // Asks with a wait of zero, so the thread of the game never blocks here. A future cannot be
    // copied, hence the condition and the routine share it through a pointer.
    const Until isThere{
        [answer] { return answer->wait_for(std::chrono::seconds(0)) == std::future_status::ready; }};
    co_await isThere;
    const std::string status = answer->get();
    // Stands before the test of the status. Below it, a device without the service would never let
    // TaskInitializeFirebase complete.
    next();
    if (status != "Available") {
        Log::Error("Could not resolve all Firebase dependencies: {}", status);
        co_return;
    }
    _service->SetAnalyticsCollectionEnabled(true);
    _service->SetUserProperty("sign_up_method", "Google");
    // The id comes from the device and not from an account, so this needs no login.
    _service->SetUserId(_device->Facts().uniqueId);
    _service->LogLogin();
}

void NotificationsInstaller::Describe(Fields& fields)
{
    fields.Required("localPushNotificationApi", localPushNotificationApi);
}

void NotificationsInstaller::InstallBindings(Container& container)
{
    container.Instance(*localPushNotificationApi);
}

void AddNotificationsTypes(Types& types)
{
    // Three of these types live in the unnamed namespace above, so other code can reach them only
    // through this registration.
    types.Add<FirebaseInstaller, FirebaseMessagingController, LocalPushNotificationApi,
              NotificationsInstaller, OstLocalPushNotificationGenerator, TaskInitializeFirebase>();
}

void CheckNotifications(Assets& assets, const Localization& texts,
                        const std::function<void(const std::string& problem)>& report)
{
    std::vector<std::string> keys;
    // The loop variable is a std::string because two plain character pointers cannot be joined
    // with a plus.
    for (const std::string kind : {VIDEO_MULTIPLIER, FREE_CHEST, WORKERS_END}) {
        keys.insert(keys.end(), {kind + "_TITLE", kind + "_TICKER"});
    }
    const SceneObject* all = assets.LoadTemplate("notifications/all");
    // When the template or its component is absent, only the six keys gathered above are checked.
    if (const auto* api = all ? all->Get<LocalPushNotificationApi>() : nullptr) {
        api->AddTextKeys(keys);
    }
    for (const std::string& key : keys) {
        if (!texts.Has(key, "NATIVE")) {
            report("notifications: the sheet NATIVE lacks the text \"" + key + "\"");
        }
    }
}

} // namespace Velmora::Notifications
