/*
 * Declares what gives the game its support pages: settings, provider, a thin front and the
 * installers. A call goes from HelpshiftSystem through IHelpProviderService to HelpshiftProvider,
 * which adds the options and passes it to ICustomerSupport. The installer binds the settings and
 * completes their key, and the provider reads them through a pointer that injection fills in.
 */
#pragma once

#include <vector>

#include "engine/base/Tracked.h"
#include "engine/scene/Installer.h"
#include "kernel/settings/ProjectWideSettings.h"
#include "telemetry/support/SupportPorts.h"

namespace Velmora {
class StoredSettings;
class Types;
namespace Notifications {
struct IPushMessagingService;
struct PushMessage;
} // namespace Notifications
namespace Server {
class UserModel;
}
} // namespace Velmora

namespace Velmora::Help {

// Yes is 0 and no is 1, the reverse of a bool, so compare with the names and don't test the number
// for truth.
enum class HELPSHIFT_SETTINGS_YES_NO { yes = 0, no = 1 };
// These numbers reach the SDK as they stand, so they can't be renumbered freely.
enum class HELPSHIFT_SETTINGS_SCREEN_ORIENTATION {
    SCREEN_ORIENTATION_UNSPECIFIED = -1,
    SCREEN_ORIENTATION_LANDSCAPE = 0,
    SCREEN_ORIENTATION_PORTRAIT = 1
};
enum class HELPSHIFT_SETTINGS_CONTACT_US_OPTIONS {
    always = 0,
    never = 1,
    after_viewing_faqs = 2,
    after_marking_answer_unhelpful = 3
};
EnumNames NamesOf(HELPSHIFT_SETTINGS_YES_NO);
EnumNames NamesOf(HELPSHIFT_SETTINGS_SCREEN_ORIENTATION);
EnumNames NamesOf(HELPSHIFT_SETTINGS_CONTACT_US_OPTIONS);

/// The game's account with the support, and what its pages show.
class HelpshiftSettings : public ProjectWideSettings<HelpshiftSettings> {
public:
    using YesNo = HELPSHIFT_SETTINGS_YES_NO;

    void Describe(Fields& fields) override;
    JsonObject MapInstallConfig() const;
    JsonObject MapApiConfig() const;
    // The same map as for pages, so a change to MapApiConfig changes this one too.
    JsonObject MapFlowConfig() const { return MapApiConfig(); }

    /// Empty in the repository; the installer fills it in.
    std::string _apiKey;
    std::string _domainName;
    std::string _appIdAndroid;
    std::string _appIdIos;
    // From here to supportedFileFormats the values go into MapInstallConfig and reach the SDK with
    // Install.
    YesNo enableInAppNotification = YesNo::yes;
    YesNo enableDefaultFallbackLanguage = YesNo::yes;
    YesNo disableEntryExitAnimations = YesNo::no;
    YesNo enableInboxPolling = YesNo::no;
    YesNo enableLogging = YesNo::yes;
    YesNo enableAutomaticThemeSwitching = YesNo::yes;
    YesNo disableErrorReporting = YesNo::no;
    HELPSHIFT_SETTINGS_SCREEN_ORIENTATION screenOrientation =
        HELPSHIFT_SETTINGS_SCREEN_ORIENTATION::SCREEN_ORIENTATION_PORTRAIT;
    std::vector<std::string> supportedFileFormats{"token"};
    // From here on the values go into MapApiConfig and travel with each page that is opened.
    HELPSHIFT_SETTINGS_CONTACT_US_OPTIONS enableContactUs =
        HELPSHIFT_SETTINGS_CONTACT_US_OPTIONS::after_viewing_faqs;
    YesNo gotoConversationAfterContactUs = YesNo::no;
    YesNo requireEmail = YesNo::no;
    YesNo hideNameAndEmail = YesNo::no;
    YesNo enableFullPrivacy = YesNo::no;
    YesNo showSearchOnNewConversation = YesNo::no;
    YesNo showConversationResolutionQuestion = YesNo::yes;
    YesNo enableTypingIndicator = YesNo::yes;
    YesNo showConversationInfoScreen = YesNo::yes;
};

/// Introduces the player to the support each time anew, since his account may have changed.
class HelpshiftProvider : public IHelpProviderService, public Tracked {
public:
    void Inject(Container& container);
    // Needs all the pointers that Inject fills in, so it comes after it.
    void OnInjected();

    void ShowConversation() override;
    // The interface has no sections, so its call becomes the one below with an empty name.
    void ShowFAQS() override { ShowFAQS(""); }
    /// Empty for all of them.
    void ShowFAQS(const std::string& section);

    // For the support's pages, which tell what the player does there.

    void OnSessionBegan() const;
    void OnSessionEnded() const;
    void OnConversationEnded() const;
    void OnUnreadMessageCount(int count) const;
    void OnConversationActive(bool isActive) const;

private:
    // Installs, logs in and registers the stored token, in this order. A new method that opens a
    // page should call it first, as the existing ones do.
    void ConfigureUser();
    void OnToken(const std::string& token);
    void OnMessage(const Notifications::PushMessage& message);

    // Null until Inject has run, and used without a check after that.
    ICustomerSupport* _sdk = nullptr;
    HelpshiftSettings* _settings = nullptr;
    Notifications::IPushMessagingService* _pushMessaging = nullptr;
    StoredSettings* _storedSettings = nullptr;
    Server::UserModel* _userModel = nullptr;
};

// Passes calls on and keeps no state; introducing the player is left to the provider.
class HelpshiftSystem : public IHelpSystem {
public:
    explicit HelpshiftSystem(IHelpProviderService& provider) : _provider(provider) {}
    void ShowConversation() override { _provider.ShowConversation(); }
    void ShowFAQS() override { _provider.ShowFAQS(); }

private:
    // Not owned: the provider has to outlive this object.
    IHelpProviderService& _provider;
};

// Does the binding without being an Installer itself, so another installer can hold it as a
// member, as HelpshiftInstaller does.
class HelpshiftCoreInstaller {
public:
    void InstallBindings(Container& container);

private:
    // Empty until InstallBindings hands it to BindSettings.
    std::shared_ptr<HelpshiftSettings> _settings;
};

/// Binds the support. Belongs to the first scene.
class HelpshiftInstaller : public Installer {
public:
    void InstallBindings(Container& container) override { _core.InstallBindings(container); }

private:
    HelpshiftCoreInstaller _core;
};

void AddSupportTypes(Types& types);

} // namespace Velmora::Help
