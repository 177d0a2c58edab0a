/*
 * Binds what the game needs to talk to its server into the container, and registers the classes
 * that scene content names. The settings are filled first, with their keys, the kind of build and
 * perhaps another address; the clock, scheduler, signer and call classes follow, then the parts
 * that other installers bring. Some bindings are made by the container, while the web engine, the
 * downloader and the country lookup are components that sit on this installer's own scene object.
 */
#include "server/DICoreServerInstaller.h"

#include "engine/Device.h"
#include "engine/base/Container.h"
#include "engine/files/Secrets.h"
#include "engine/scene/Installer.h"
#include "engine/scene/SceneObject.h"
#include "engine/scene/Types.h"
#include "kernel/settings/ProjectWideSettings.h"
#include "server/account/AccountCalls.h"
#include "server/account/AuthenticationSystem.h"
#include "server/account/CallGeoIp.h"
#include "server/account/CallUserController.h"
#include "server/account/GenericDownloader.h"
#include "server/account/LoginCalls.h"
#include "server/calls/CallEcho.h"
#include "server/calls/CallFactory.h"
#include "server/calls/CallServices.h"
#include "server/calls/WebCallJsonEngine.h"
#include "server/calls/WebCallScheduler.h"
#include "server/clans/ClanSystem.h"
#include "server/clock/ServerTimeController.h"
#include "server/combatlog/CombatLogSystem.h"
#include "server/friends/FriendsSystem.h"
#include "server/inbox/InBoxSystem.h"
#include "server/profile/UserController.h"
#include "server/profile/UserModel.h"
#include "server/quests/QuestsSystem.h"
#include "server/ranking/RankingController.h"
#include "server/save/SaveCalls.h"
#include "server/seasons/SeasonSystem.h"
#include "server/settings/CallSecuritySigner.h"
#include "server/settings/CoreServerSettings.h"

namespace Velmora::Server {
namespace {

/// Binds what the game needs to talk to its server, and the calls that every game has. Belongs to the first
/// scene, together with the components of its own object.
class DICoreServerInstaller : public Installer {
public:
    void Describe(Fields& fields) override { fields("settings", settings)("BindUserModel", BindUserModel); }
    void InstallBindings(Container& container) override;

private:
    void PrepareSettings(Container& container);

    std::shared_ptr<CoreServerSettings> settings;
    /// Off in a game that binds the player's profile together with its other models.
    bool BindUserModel = true;
};

void DICoreServerInstaller::InstallBindings(Container& container)
{
    // Keys, build kind and address are in the settings before a class that talks to the server is
    // bound, so whichever is made first finds them filled in.
    PrepareSettings(container);
    container.Single<ServerTimeController, ITimeProvider>();
    container.Single<WebCallDefaultScheduler, IWebCallScheduler>();
    // The pointer is dereferenced as it comes, so the scene object has to carry this component.
    // The same holds for GenericDownloader and CallGeoIp below.
    container.Instance<WebCallJsonEngine, IWebCallEngine>(*Object().Get<WebCallJsonEngine>());
    CallReportsInstaller::InstallBindings(container);
    container.Single<CallSecuritySigner, ISecuritySigner>();
    container.Single<CallServices>();
    container.Single<CallFactory>();
    container.Single<CallUserController, ICallUserController>();
    // Every call that AccountCalls.h declares is in this list. CallUserController and
    // AccountLinkUseCases ask the CallFactory for several of them by type.
    container.SingleAtOnce<
        CallCreators<CallAssignClientSideABTest, CallChangeAvatar, CallCheckLink, CallEcho, CallForceABTest,
                     CallGameDataRefresh, CallLoadData, CallResolveAttribution, CallSaveData, CallSetCampaign,
                     CallUpdateLink, CallUpdateNick, CallUserLogin, CallUserRegister, CallUserUpdateToken>>();
    CatalogueInstaller::InstallBindings(container);
    SaveRemoteInstaller::InstallBindings(container);
    SessionInstaller::InstallBindings(container);
    container.Instance(*Object().Get<GenericDownloader>());
    container.Instance<CallGeoIp, ICallGeoIp>(*Object().Get<CallGeoIp>());
    container.Single<UserController>();
    // AccountLinkUseCases and TaskAuthenticate fill a UserModel pointer from the container, so
    // with the flag off another installer has to bind one.
    if (BindUserModel) {
        container.Single<UserModel>();
    }
}

void DICoreServerInstaller::PrepareSettings(Container& container)
{
    BindSettings(container, settings);
    // Keys and build kind are no content fields of this installer: they are read from Secrets and
    // the device's facts at each install.
    settings->SetKeys(ServerKeys::Read(container.Get<Secrets>()));
    settings->SetDebugBuild(container.Get<Device>().Facts().isDebugBuild);
    // Looked up with Find because the binding is optional: without a ServerAddress in the
    // container the settings keep the address they have.
    if (const auto* address = container.Find<ServerAddress>()) {
        settings->SetAddress(*address);
    }
}

} // namespace

void AddServerTypes(Types& types)
{
    // The installer lives in an unnamed namespace, so other code can't name its class; it is
    // reached through this registration.
    types.Add<CallGeoIp, CoreServerSettings, DICoreServerInstaller, GenericDownloader, WebCallJsonEngine>();
    AddLoginTypes(types);
    AddAuthenticationTypes(types);
    AddFriendsTypes(types);
    InBox::AddInBoxTypes(types);
    Clans::AddClansTypes(types);
    Ranking::AddRankingTypes(types);
    Quests::AddQuestsTypes(types);
    Seasons::AddSeasonsTypes(types);
    CombatLog::AddCombatLogTypes(types);
}

} // namespace Velmora::Server
