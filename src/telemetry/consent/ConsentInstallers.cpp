/*
 * Holds the boot until the question of consent is settled, and names the player's funnel.
 * `TaskConsentForm` updates the consent service, lets it show its form if one is required, and
 * passes the result to the advert mediation; an error or a time limit lets the boot go on without
 * that. The advertising id menu is wired to `IdfaSystem`, whose `ShowMenu` goes straight to its
 * callback. A last task gives the crash reporter the player's public id.
 */
#include "telemetry/consent/ConsentInstallers.h"

#include "engine/base/Container.h"
#include "engine/base/Log.h"
#include "engine/scene/Operations.h"
#include "engine/scene/Types.h"
#include "engine/ui/Button.h"
#include "engine/ui/Label.h"
#include "kernel/settings/ProjectWideSettings.h"
#include "kernel/tasks/Task.h"
#include "monetization/adverts/AdvertsPorts.h"
#include "server/profile/PublicId.h"
#include "server/profile/UserModel.h"
#include "telemetry/analytics/AnalyticsServicePorts.h"
#include "telemetry/consent/ConsentPorts.h"

namespace Velmora::Consent {

bool FunnelSystem::HasFunnel() const
{
    // The number comes from the user model and is checked at both ends before it is used as an
    // index. With three names, 0 to 2 are funnels, while -1 and 3 mean that the player has none.
    return _userModel.funnel >= 0 &&
           static_cast<std::size_t>(_userModel.funnel) < _settings.funnelNames.size();
}

std::string FunnelSystem::FunnelId() const
{
    return HasFunnel() ? _settings.funnelNames[static_cast<std::size_t>(_userModel.funnel)] : "";
}

void FunnelSystemInstaller::InstallBindings(Container& container)
{
    BindSettings(container, _settings);
    // `FunnelSystem` keeps references and has no default constructor, so it is built by hand here.
    // The settings and the user model must both outlive it.
    container.Single<FunnelSystem, IFunnelSystem>([](Container& services) {
        return std::make_unique<FunnelSystem>(services.Get<FunnelSettings>(),
                                              services.Get<Server::UserModel>());
    });
}

// Shows nothing and calls back at once, so whoever waits for the menu goes on in the same call.
void IdfaSystem::ShowMenu(bool, const Callback<void()>& callback)
{
    callback();
}

void IdfaSystem::OnMenuOk()
{
    // Scenes may lack a menu; what follows it has to run all the same.
    if (Menu) {
        Menu->Hide();
    }
    AfterMenu();
}

void IdfaConfirmationMenu::Describe(Fields& fields)
{
    fields.Required("_button", _button).Required("_text", _text);
    fields.Required("_background", _background).Required("_content", _content);
}

void IdfaConfirmationMenu::Offer(Operations& operations)
{
    operations("OnButtonClicked", this, &IdfaConfirmationMenu::OnButtonClicked);
}

void IdfaConfirmationMenu::OnCreated()
{
    // A menu created later takes the place of an earlier one, so `OnMenuOk` hides the newest.
    _idfaSystem->Menu = this;
    Hide();
}

void IdfaConfirmationMenu::SetText(const std::string& text)
{
    _text->SetText(text);
}

void IdfaConfirmationMenu::Show()
{
    _button->onClick.Add({this, &IdfaConfirmationMenu::OnButtonClicked});
    _background->SetActive(true);
    _content->SetActive(true);
}

void IdfaConfirmationMenu::Hide()
{
    // Takes the click handler away together with the picture, so that the next `Show` begins
    // without old handlers.
    _button->onClick.Clear();
    _background->SetActive(false);
    _content->SetActive(false);
}

void IdfaInstaller::InstallBindings(Container& container)
{
    container.Single<IdfaSystem>();
}

namespace {

/// Has the player asked for his consent where the law wants it. Only an open form keeps the boot waiting for
/// longer than a few seconds.
class TaskConsentForm : public Task {
public:
    void Inject(Container& container) override { container.Fill(_consentService, _mediation); }

protected:
    void DoStart() override;
    // Makes the callbacks of the start that ends here recognisable as old: they carry the former
    // number and compare it with this one.
    void DoStop() override { ++_attempt; }

private:
    void OnUpdated(const std::string& error);
    void OnFormClosed();
    void GoOn()
    {
        // The time limit and the service's answer can both arrive here; only the first may
        // complete the task.
        if (!IsCompleted()) {
            Complete();
        }
    }
    Routine WaitForTheService();

    IConsentService* _consentService = nullptr;
    Adverts::IMediationService* _mediation = nullptr;
    /// Answers to an earlier start of the task come too late.
    int _attempt = 0;
};

void TaskConsentForm::DoStart()
{
    StartRoutine(WaitForTheService());
    _consentService->RaiseAdEventsOnMainThread();
    _consentService->Update(false, {this, [this, attempt = _attempt](const std::string& error) {
                                        // Once the time limit has let the boot go on, a late
                                        // answer must not open a form over the running game.
                                        if (attempt == _attempt && !IsCompleted()) {
                                            OnUpdated(error);
                                        }
                                    }});
}

void TaskConsentForm::OnUpdated(const std::string& error)
{
    if (!error.empty()) {
        Log::Info("The consent is unknown: {}", error);
        GoOn();
        return;
    }
    // Unlike the check in `DoStart`, this one does not ask whether the task is completed: a player
    // who answers after the boot has gone on still has his choice passed to the mediation. The
    // error is ignored, since `CanRequestAds` is asked in either case.
    _consentService->LoadAndShowIfRequired({this, [this, attempt = _attempt](const std::string&) {
                                                if (attempt == _attempt) {
                                                    OnFormClosed();
                                                }
                                            }});
}

void TaskConsentForm::OnFormClosed()
{
    _mediation->SetHasUserConsent(_consentService->CanRequestAds());
    GoOn();
}

Routine TaskConsentForm::WaitForTheService()
{
    const int attempt = _attempt;
    co_await Seconds{5};
    // After five seconds a silent service no longer holds the boot. If the form is open, nothing
    // happens here and `OnFormClosed` completes the task, however long the player reads.
    if (attempt == _attempt && !_consentService->IsFormOpen()) {
        GoOn();
    }
}

/// Asks nobody: see `IdfaSystem`.
class TaskIDFATracking : public Task {};

/// Lets the crash reporter know whose game has crashed.
class TaskSetCrashlyticsUserID : public Task {
public:
    void Inject(Container& container) override { container.Fill(_userModel, _crashReporter); }

protected:
    void DoStart() override
    {
        // Reads the id once, so the user model must be filled before this task runs; a later
        // change of player is not passed on.
        _crashReporter->SetUserId(Server::PublicId(_userModel->id_user));
        Complete();
    }

private:
    Server::UserModel* _userModel = nullptr;
    Analytics::ICrashReporter* _crashReporter = nullptr;
};

} // namespace

void AddConsentTypes(Types& types)
{
    // `FunnelSystem` and `IdfaSystem` are absent because their installers bind them as services.
    types.Add<FunnelSettings, FunnelSystemInstaller, IdfaConfirmationMenu, IdfaInstaller, TaskConsentForm,
              TaskIDFATracking, TaskSetCrashlyticsUserID>();
}

} // namespace Velmora::Consent
