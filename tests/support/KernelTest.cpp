/*
 * Builds a small game out of JSON files and opens its first scene. The constructor writes the list
 * of scenes, a test adds those it needs with WriteScene, and Boot writes the first one, registers
 * types and fakes, and loads it. A test therefore writes its scenes before the frames in which the
 * kernel asks for them.
 */
#include "support/KernelTest.h"

#include <fmt/format.h>

#include "kernel/KernelTypes.h"

namespace Velmora {

KernelTest::KernelTest()
{
    Write("Settings/KernelSettings.jsonc", R"({ "KernelSettings": { "scenes": [
        { "sceneName": "Boot", "id": 0, "sceneControllerName": "BootController" },
        { "sceneName": "Game", "id": 1, "sceneControllerName": "GameController", "loadType": "ADDITIVE_ASYNC" },
        { "sceneName": "Other", "id": 2, "sceneControllerName": "OtherController", "loadType": "ADDITIVE_SYNC" },
        { "sceneName": "Missing", "id": 3, "sceneControllerName": "None", "loadType": "ADDITIVE_ASYNC" },
        { "sceneName": "Beside", "id": 4, "loadType": "ADDITIVE_ASYNC" } ] } })");
    // The journal is static and outlives a test, so whatever an earlier one left in it is dropped
    // here.
    TestTask::TakeJournal();
}

void KernelTest::WriteScene(const std::string& name, const std::string& enterTasks,
                            const std::string& exitTasks, const std::string& objects)
{
    // The controller object is named after its scene, "Game" giving "GameController", which is how
    // the settings refer to it. Doubled braces come out as single ones.
    Write("scenes/" + name + ".jsonc", fmt::format(R"({{ "objects": [ {3},
        {{ "name": "{0}Controller", "SceneController": {{ "enterTasks": "Enter", "exitTasks": "Exit" }}, "children": [
            {{ "name": "Enter", "TaskManager": {{}}, "children": [ {1} ] }},
            {{ "name": "Exit", "TaskManager": {{}}, "children": [ {2} ] }} ] }} ] }})",
                                                   name, enterTasks, exitTasks, objects));
}

void KernelTest::Boot(const std::string& enterTasks, const std::string& restartTasks)
{
    WriteScene("Boot", enterTasks, "",
               R"(
        { "DIMessageBusInstaller": {}, "DITaskManagerInstaller": {}, "DIKernelInstaller": {}, "children": [
            { "Kernel": {}, "TaskManager": {}, "children": [{ "name": "boot", "TestTask": { "isBoot": true } }] },
            { "RestartManager": {}, "TaskManager": {}, "children": [)" +
                   restartTasks + "] }] }");
    // Types and fakes are registered before the load, because the scene's objects are made from
    // them.
    AddKernelTypes(GetEngine().GetTypes());
    GetEngine().GetTypes().Add<TestTask>();
    Container& container = GetEngine().GetContainer();
    container.Instance<Analytics, Velmora::Analytics::IAnalyticsProvider>(analytics);
    container.Instance<Calls, Server::IWebCallEngine>(calls);
    GetEngine().GetScenes().Load("Boot", LoadMode::Add);
}

bool KernelTest::Analytics::SendEvent(const Velmora::Analytics::IEvent& event)
{
    // Other kinds of events are accepted as well, but leave no trace in the list.
    if (const auto* design = dynamic_cast<const Velmora::Analytics::DesignEvent*>(&event)) {
        sent.push_back(design->Name);
    }
    return true;
}

} // namespace Velmora
