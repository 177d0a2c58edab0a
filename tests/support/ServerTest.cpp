/*
 * Runs a real game server next to the engine under test and connects the two. Start registers the
 * types, starts the server, puts its address into the container and only then opens the scene with
 * the calls. Settings files, such as the one of UseCiphers, have to be written before Start. After
 * that a test makes calls and lets AwaitAnswers run frames until the call engine is idle.
 */
#include "support/ServerTest.h"

#include "data/DIGameDataInstaller.h"
#include "kernel/KernelTypes.h"
#include "monetization/store/StoreReceipt.h"
#include "server/DICoreServerInstaller.h"
#include "server/calls/WebCallPorts.h"
#include "telemetry/analytics/DIAnalyticsControllerInstaller.h"

namespace Velmora {

Backend::GameServerSettings SettingsOfServer(Secrets& secrets)
{
    Backend::GameServerSettings settings;
    settings.content = {VELMORA_CONTENT "/server"};
    settings.gameData = VELMORA_ASSETS "/data_bundles";
    // Keys of the server and of the store come from the same secrets that the caller passes in;
    // Start passes those of the client's container, so both sides agree.
    settings.keys = Server::ServerKeys::Read(secrets);
    settings.storeKey = Store::KeyOfStore(secrets);
    // A fixed time, which Start replaces by one that the test can move.
    settings.now = [] { return 1'700'000'000; };
    return settings;
}

ServerTest::ServerTest()
{
    Write("Settings/AnalyticsSettings.jsonc",
          R"({ "AnalyticsSettings": { "_analyticsInDevelopmentEnabled": true } })");
}

ServerTest::~ServerTest()
{
    CloseEngine(); // the server waits for its clients
}

void ServerTest::UseCiphers()
{
    Write("Settings/CoreServerSettings.jsonc",
          R"({ "CoreServerSettings": { "_encryptedCalls": true, "_encryptedBundle": true } })");
}

void ServerTest::Start(const std::string& objects)
{
    AddKernelTypes(GetEngine().GetTypes());
    AddDataTypes(GetEngine().GetTypes());
    Analytics::AddAnalyticsTypes(GetEngine().GetTypes());
    Server::AddServerTypes(GetEngine().GetTypes());
    Container& container = GetEngine().GetContainer();
    Backend::GameServerSettings settings = SettingsOfServer(container.Get<Secrets>());
    settings.folder = serverFolder;
    // Read anew at each call, so a change of serverTime takes effect while the server runs.
    settings.now = [this] { return serverTime.load(); };
    server = std::make_unique<Backend::GameServer>(std::move(settings));
    // The port is known only once the server exists, so the address is filled in here, before the
    // scene is opened.
    address.base = server->Address();
    container.Instance(address);
    Open(
        R"({ "DIMessageBusInstaller": {}, "DITaskManagerInstaller": {}, "DIKernelInstaller": {}, "DIGameDataInstaller": {}, "children": [
                { "Kernel": {}, "TaskManager": {} }, { "RestartManager": {}, "TaskManager": {} } ] },
            { "DIAnalyticsControllerInstaller": { "appsFlyerGameObject": "." }, "AppsFlyerGameObject": {}, "DiAssertionSystemInstaller": {} },
            { "DICoreServerInstaller": {}, "WebCallJsonEngine": {}, "GenericDownloader": {}, "CallGeoIp": {} }, )" +
        objects);
    Frames(3);
    TakeLog(); // the scene is none that the kernel knows
}

void ServerTest::AwaitAnswers()
{
    // One frame runs in any case, before the engine is first asked whether it is idle.
    do {
        Frames(1);
    } while (!The<Server::IWebCallEngine>().IsLazy());
}

} // namespace Velmora
