#pragma once

#include "kernel/tasks/Task.h"

namespace Velmora {
class Application;
class Scenes;
} // namespace Velmora
namespace Velmora::Mvc {
class PooledByTypeController;
}

namespace Velmora::Splash {

class SplashScreen;

/// Covers the game at once, before it is taken down to start again.
class TaskShowSplashScreen : public Task {
public:
    void Describe(Fields& fields) override;

private:
    void DoStart() override;

    Ref<SplashScreen> splashScreen;
};

/// Takes the splash screen away, wherever it is, once the building stands behind it.
class TaskHideSplashScreen : public Task {
public:
    void Inject(Container& container) override;

private:
    void DoStart() override;
    Routine Hide();

    Scenes* _scenes = nullptr;
};

/// Makes the views that are asked for by type ready, once.
class TaskInitControllers : public Task {
public:
    void Inject(Container& container) override;

private:
    void DoStart() override;

    Mvc::PooledByTypeController* pooledByTypeController = nullptr;
};

/// Holds the place of the regional chat in the boot graph.
class TaskInitRegionChat : public Task {};

/// The frame rate of the scene that it stands in.
class SetupTargetFrameRate : public Component {
public:
    void Describe(Fields& fields) override;
    void Inject(Container& container) override;
    void OnCreated() override;

private:
    int _frameRate = 60;
    Application* _application = nullptr;
};

} // namespace Velmora::Splash
