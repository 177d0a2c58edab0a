/*
 * Connects the game with the customer support: settings become option maps, and the provider hands
 * them to the SDK together with the player's public id and push token. If the device has the
 * support, the provider introduces the player at injection and starts to listen for tokens and
 * messages. Each request for a page introduces him again before the page opens. The installer
 * completes the API key while binding, as each introduction sends it.
 */
#include "telemetry/support/HelpshiftSystem.h"

#include "engine/base/Container.h"
#include "engine/base/Log.h"
#include "engine/files/Secrets.h"
#include "engine/files/StoredSettings.h"
#include "engine/scene/Types.h"
#include "server/profile/PublicId.h"
#include "server/profile/UserModel.h"
#include "telemetry/notifications/NotificationsPorts.h"

namespace Velmora::Help {

EnumNames NamesOf(HELPSHIFT_SETTINGS_YES_NO)
{
    // Static, so that the table outlives the call even if the result only points to it.
    static constexpr EnumName names[]{{"yes", 0}, {"no", 1}};
    return names;
}

EnumNames NamesOf(HELPSHIFT_SETTINGS_SCREEN_ORIENTATION)
{
    static constexpr EnumName names[]{{"SCREEN_ORIENTATION_UNSPECIFIED", -1},
                                      {"SCREEN_ORIENTATION_LANDSCAPE", 0},
                                      {"SCREEN_ORIENTATION_PORTRAIT", 1}};
    return names;
}

EnumNames NamesOf(HELPSHIFT_SETTINGS_CONTACT_US_OPTIONS)
{
    static constexpr EnumName names[]{
        {"always", 0}, {"never", 1}, {"after_viewing_faqs", 2}, {"after_marking_answer_unhelpful", 3}};
    return names;
}

// Pairs each field with its outside name. A new option needs an entry here and also one in
// MapInstallConfig or MapApiConfig, or the SDK never gets it.
void HelpshiftSettings::Describe(Fields& fields)
{
    fields("_apiKey", _apiKey)("_domainName", _domainName)("_appIdAndroid", _appIdAndroid);
    fields("_appIdIos", _appIdIos)("enableInAppNotification", enableInAppNotification);
    fields("enableDefaultFallbackLanguage", enableDefaultFallbackLanguage);
    fields("disableEntryExitAnimations", disableEntryExitAnimations)("enableInboxPolling",
                                                                     enableInboxPolling);
    fields("enableLogging", enableLogging)("enableAutomaticThemeSwitching", enableAutomaticThemeSwitching);
    fields("disableErrorReporting", disableErrorReporting)("screenOrientation", screenOrientation);
    fields("supportedFileFormats", supportedFileFormats)("enableContactUs", enableContactUs);
    fields("gotoConversationAfterContactUs", gotoConversationAfterContactUs)("requireEmail", requireEmail);
    fields("hideNameAndEmail", hideNameAndEmail)("enableFullPrivacy", enableFullPrivacy);
    fields("showSearchOnNewConversation", showSearchOnNewConversation);
    fields("showConversationResolutionQuestion", showConversationResolutionQuestion);
    fields("enableTypingIndicator", enableTypingIndicator);
    fields("showConversationInfoScreen", showConversationInfoScreen);
}

// Options for Install, sent anew with each introduction. The key, domain and app id are not among
// them, as Install takes those as arguments of their own.
JsonObject HelpshiftSettings::MapInstallConfig() const
{
    JsonObject map;
    map.Set("enableInAppNotification", EnumText(enableInAppNotification));
    map.Set("enableDefaultFallbackLanguage", EnumText(enableDefaultFallbackLanguage));
    map.Set("disableEntryExitAnimations", EnumText(disableEntryExitAnimations));
    map.Set("enableInboxPolling", EnumText(enableInboxPolling));
    map.Set("enableLogging", EnumText(enableLogging));
    map.Set("enableAutomaticThemeSwitching", EnumText(enableAutomaticThemeSwitching));
    map.Set("disableErrorReporting", EnumText(disableErrorReporting));
    // The one option here sent as a number: portrait goes out as 1 and unspecified as -1, while
    // the switches around it go out as text.
    map.Set("screenOrientation", static_cast<int>(screenOrientation));
    map.Set("supportedFileFormats", supportedFileFormats);
    return map;
}

// Options for a single page. The map is built at each opening, so a changed setting shows from the
// next page on.
JsonObject HelpshiftSettings::MapApiConfig() const
{
    JsonObject map;
    map.Set("enableContactUs", EnumText(enableContactUs));
    map.Set("gotoConversationAfterContactUs", EnumText(gotoConversationAfterContactUs));
    map.Set("requireEmail", EnumText(requireEmail));
    map.Set("hideNameAndEmail", EnumText(hideNameAndEmail));
    map.Set("enableFullPrivacy", EnumText(enableFullPrivacy));
    map.Set("showSearchOnNewConversation", EnumText(showSearchOnNewConversation));
    map.Set("showConversationResolutionQuestion", EnumText(showConversationResolutionQuestion));
    map.Set("enableTypingIndicator", EnumText(enableTypingIndicator));
    map.Set("showConversationInfoScreen", EnumText(showConversationInfoScreen));
    return map;
}

void HelpshiftProvider::Inject(Container& container)
{
    container.Fill(_sdk, _settings, _pushMessaging, _storedSettings, _userModel);
}

void HelpshiftProvider::OnInjected()
{
    // Without the support on the device nobody is introduced here, and no push handlers are added.
    if (_sdk->IsAvailable()) {
        ConfigureUser();
        // ConfigureUser has just passed on the stored token; this handler takes care of those that
        // arrive later.
        _pushMessaging->AddTokenHandler({this, &HelpshiftProvider::OnToken});
        _pushMessaging->AddMessageHandler({this, &HelpshiftProvider::OnMessage});
    }
}

// Runs at injection and again before each page. It reads the user model every time, so after a
// change of account the next page belongs to the new player.
void HelpshiftProvider::ConfigureUser()
{
    _sdk->Install(_settings->_apiKey, _settings->_domainName, _settings->_appIdAndroid,
                  _settings->MapInstallConfig());
    // The support gets the public form of the id instead of id_user itself, and the same text
    // serves as the name.
    const std::string id = Server::PublicId(_userModel->id_user);
    _sdk->Login(id, id);
    // This class only reads the stored token. Empty means that there is none yet, and then
    // registering waits for OnToken.
    const std::string token = _storedSettings->GetText("last_token");
    if (!token.empty()) {
        _sdk->RegisterDeviceToken(token);
    }
}

void HelpshiftProvider::ShowConversation()
{
    ConfigureUser();
    _sdk->ShowConversation(_settings->MapApiConfig());
}

void HelpshiftProvider::ShowFAQS(const std::string& section)
{
    ConfigureUser();
    if (section.empty()) {
        _sdk->ShowFAQs(_settings->MapApiConfig());
    } else {
        _sdk->ShowFAQSection(section, _settings->MapApiConfig());
    }
}

void HelpshiftProvider::OnToken(const std::string& token)
{
    _sdk->RegisterDeviceToken(token);
}

void HelpshiftProvider::OnMessage(const Notifications::PushMessage& message)
{
    // The handler may see messages that aren't the support's. Only those whose data has "origin"
    // set to "helpshift" go to the SDK; one with another origin, or with none, is ignored.
    const auto origin = message.data.find("origin");
    if (origin != message.data.end() && origin->second == "helpshift") {
        _sdk->HandlePush(message.data);
    }
}

void HelpshiftProvider::OnSessionBegan() const
{
    Log::Info("#helpshift# The session has begun");
}

void HelpshiftProvider::OnSessionEnded() const
{
    Log::Info("#helpshift# The session has ended");
}

void HelpshiftProvider::OnConversationEnded() const
{
    Log::Info("#helpshift# The conversation has ended");
}

void HelpshiftProvider::OnUnreadMessageCount(int count) const
{
    // Only logged: the count isn't kept, so whoever wants to show it has to store it.
    Log::Info("#helpshift# Unread messages: {}", count);
}

void HelpshiftProvider::OnConversationActive(bool isActive) const
{
    Log::Info("#helpshift# A conversation is open: {}", isActive);
}

void HelpshiftCoreInstaller::InstallBindings(Container& container)
{
    BindSettings(container, _settings);
    // A key that the settings already have wins over the one in the secrets. This must follow
    // BindSettings, which supplies the object, and the key is written into that same object for
    // the provider to find.
    if (_settings->_apiKey.empty()) {
        _settings->_apiKey = container.Get<Secrets>().Get("support_key");
    }
    container.Single<HelpshiftProvider, IHelpProviderService>();
    container.Single<HelpshiftSystem, IHelpSystem>([](Container& services) {
        return std::make_unique<HelpshiftSystem>(services.Get<IHelpProviderService>());
    });
}

void AddSupportTypes(Types& types)
{
    // Registers the outer installer; the core one is a member of it and needs no entry of its own.
    types.Add<HelpshiftInstaller, HelpshiftSettings>();
}

} // namespace Velmora::Help
