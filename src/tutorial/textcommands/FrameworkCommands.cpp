#include <fmt/format.h>

#include "engine/base/Container.h"
#include "engine/base/Errors.h"
#include "engine/base/Log.h"
#include "engine/particles/ParticleSystem.h"
#include "engine/scene/Assets.h"
#include "engine/scene/SceneObject.h"
#include "engine/scene/Scenes.h"
#include "engine/tweens/Tweens.h"
#include "engine/ui/PointerEvent.h"
#include "engine/ui/ScrollView.h"
#include "tutorial/textcommands/TextCommandPorts.h"
#include "tutorial/textcommands/TextCommandsInstaller.h"
#include "tutorial/textcommands/TxtCommandBase.h"
#include "tutorial/textcommands/TxtEventService.h"

namespace Velmora::TextCommands {
namespace {

using Words = std::vector<std::string>;

/// Moves and locks the view.
class TxtCommandCamera : public TxtCommandTargetable {
public:
    void Inject(Container& container) override
    {
        TxtCommandTargetable::Inject(container);
        container.Fill(_cameraService);
    }
    void Parse(const std::string& line) override;
    Routine Process() override;
    bool WaitsForPlayer() const override { return false; }
    void Check(ITxtScriptCheck& check) const override;

private:
    bool HasTarget() const { return _fields.size() > 2 && _action != "ZOOM"; }

    ITxtCommandsCameraService* _cameraService = nullptr;
    Words _fields;
    std::string _action;
    float _zoom = 1;
    float _time = 0;
    bool _wait = true;
};

class TxtCommandWait : public TxtCommandBase {
public:
    void Parse(const std::string& line) override
    {
        _isNumber = TryParseFloat(NeedWord(GetParsedLine(line), 1), _time);
    }
    Routine Process() override { co_await Seconds{_time}; }
    bool WaitsForPlayer() const override { return false; }
    void Check(ITxtScriptCheck& check) const override
    {
        check.AtMost(2);
        if (!_isNumber) {
            check.Complain("it waits for so many seconds");
        }
    }

private:
    float _time = 0;
    bool _isNumber = false;
};

/// Waits for something that happens in the game.
class TxtCommandListening : public ITxtEventReceiver {
public:
    TxtCommandListening() = default;
    ~TxtCommandListening() override { StopListening(); }
    TxtCommandListening(const TxtCommandListening&) = delete;

protected:
    void Listen()
    {
        _eventReached = false;
        _eventReceiver->AddListener(*this);
        _isListening = true;
    }
    void StopListening()
    {
        if (std::exchange(_isListening, false)) {
            _eventReceiver->RemoveListener(*this);
        }
    }

    ITxtEventService* _eventReceiver = nullptr;
    bool _eventReached = false;

private:
    bool _isListening = false;
};

class TxtCommandWaitEvent : public TxtCommandBase, public TxtCommandListening {
public:
    void Inject(Container& container) override { container.Fill(_eventReceiver, _selectService); }
    eLockType BlockType() const override { return eLockType::None; }
    void Parse(const std::string& line) override;
    Routine Process() override;
    bool AwaitsDeed() const override { return !_eventReached; }
    void OnEvent(const std::string& eventName) override
    {
        _eventReached = _eventReached || eventName == _event;
    }
    void OnFinish() override { StopListening(); }
    void Check(ITxtScriptCheck& check) const override
    {
        check.AtMost(4);
        check.NeedEvent(_event);
    }

private:
    ITxtCommandsSelectService* _selectService = nullptr;
    std::string _event;
    bool _lockInput = false;
    bool _checkHistory = false;
};

class TxtCommandWaitMultipleEvents : public TxtCommandBase, public TxtCommandListening {
public:
    void Inject(Container& container) override { container.Fill(_eventReceiver); }
    eLockType BlockType() const override { return eLockType::None; }
    void Parse(const std::string& line) override
    {
        _events = GetParsedLine(line);
        _events.erase(_events.begin());
    }
    Routine Process() override
    {
        Listen();
        const Until reached{[this] { return _eventReached; }};
        co_await reached;
        StopListening();
    }
    bool AwaitsDeed() const override { return !_eventReached; }
    void OnEvent(const std::string& eventName) override
    {
        _eventReached = _eventReached || HasWord(_events, eventName);
    }
    void OnFinish() override { StopListening(); }
    void Check(ITxtScriptCheck& check) const override
    {
        if (_events.empty()) {
            check.Complain("it waits for one of several events");
        }
        for (const std::string& event : _events) {
            check.NeedEvent(event);
        }
    }

private:
    Words _events;
};

/// Lets an effect play at an object, and go on by itself.
class TxtCommandParticle : public TxtCommandTargetable {
public:
    void Inject(Container& container) override
    {
        TxtCommandTargetable::Inject(container);
        container.Fill(_assets, _ownScene);
    }
    void Parse(const std::string& line) override;
    Routine Process() override;
    bool WaitsForPlayer() const override { return false; }
    void Check(ITxtScriptCheck& check) const override;

private:
    Assets* _assets = nullptr;
    Scene* _ownScene = nullptr;
    Words _fields;
    std::string _action;
    std::string _particleName;
    std::string _targetTag;
    Vec3 _offset;
};

/// What CLICK and POINT have in common: a hand that shows an object.
class TxtCommandPointing : public TxtCommandTargetable {
public:
    void Inject(Container& container) override
    {
        TxtCommandTargetable::Inject(container);
        container.Fill(_pointerService);
    }
    bool ChangesPointer() const override { return true; }
    void TakeBack() override { _pointerService->HidePointers({}); }

protected:
    /// Ends when the hand is there.
    Routine Point();

    ITxtCommandPointerService* _pointerService = nullptr;
    Words _fields;
    std::string _targetTag;
    Vec3 _offset;
    int _type = 0;
    bool _isFollow = false;
};

/// Waits until the player has clicked the one thing that can be clicked.
class TxtCommandClick : public TxtCommandPointing, public TxtCommandListening {
public:
    void Inject(Container& container) override
    {
        TxtCommandPointing::Inject(container);
        container.Fill(_selectService, _eventReceiver);
    }
    void Parse(const std::string& line) override;
    Routine Process() override;
    bool AwaitsDeed() const override { return !_eventReached; }
    std::string Touchable() const override { return TargetName(_targetTag); }
    void OnEvent(const std::string& eventName) override;
    void OnFinish() override;
    void Check(ITxtScriptCheck& check) const override;

private:
    static constexpr const char* NULL_EVENT = "_";
    const std::string& AwaitedEvent() const { return _event == NULL_EVENT ? _targetTag : _event; }
    void FreeScroll();

    ITxtCommandsSelectService* _selectService = nullptr;
    std::string _event = NULL_EVENT;
    bool _pointerEnabled = true;
    /// Stands still meanwhile, or it would carry the target away.
    Ref<ScrollView> ParentScroll;
    bool _parentScrollEnabled = true;
};

class TxtCommandPoint : public TxtCommandPointing {
public:
    void Parse(const std::string& line) override;
    Routine Process() override;
    bool WaitsForPlayer() const override { return false; }
    void Check(ITxtScriptCheck& check) const override;

private:
    bool _isHideCommand = false;
};

/// Only this object takes clicks while the next commands wait.
class TxtCommandFilterInput : public TxtCommandBase {
public:
    void Inject(Container& container) override { container.Fill(_selectService); }
    void Parse(const std::string& line) override { _targetToFilter = NeedWord(GetParsedLine(line), 1); }
    std::string Touchable() const override { return _targetToFilter; }
    Routine Process() override
    {
        _selectService->Lock(_targetToFilter);
        co_return;
    }
    void Check(ITxtScriptCheck& check) const override
    {
        check.AtMost(2);
        check.NeedTarget(_targetToFilter);
    }

protected:
    std::string _targetToFilter;

private:
    ITxtCommandsSelectService* _selectService = nullptr;
};

/// The same, found by its tag.
class TxtCommandFilterInputByComponent : public TxtCommandFilterInput {
public:
    void Inject(Container& container) override
    {
        TxtCommandFilterInput::Inject(container);
        container.Fill(_cameraService, _scene);
    }
    void Parse(const std::string& line) override;
    Routine Process() override
    {
        _cameraService->Lock();
        return TxtCommandFilterInput::Process();
    }

private:
    ITxtCommandsCameraService* _cameraService = nullptr;
    Scene* _scene = nullptr;
};

class TxtCommandScroll : public TxtCommandTargetable {
public:
    void Parse(const std::string& line) override;
    Routine Process() override;
    void Check(ITxtScriptCheck& check) const override
    {
        check.AtMost(4);
        check.NeedTarget(TargetName(_fields[1]));
    }

private:
    Words _fields;
    float _value = 0;
    float _duration = 1;
};

/// A button that is held lets go: it would go on buying.
class TxtCommandReleaseButton : public TxtCommandBase {
public:
    void Inject(Container& container) override { container.Fill(_scenes); }
    void Parse(const std::string& line) override { _buttonToRelease = NeedWord(GetParsedLine(line), 1); }
    Routine Process() override
    {
        const SceneObject* button = _scenes->Find(_buttonToRelease);
        if (auto* handler = button ? button->Get<IPointerUpHandler>() : nullptr) {
            PointerEvent nobodysFinger;
            handler->OnPointerUp(nobodysFinger);
        }
        co_return;
    }
    void Check(ITxtScriptCheck& check) const override
    {
        check.AtMost(2);
        check.NeedTarget(_buttonToRelease);
    }

private:
    Scenes* _scenes = nullptr;
    std::string _buttonToRelease;
};

} // namespace

void TxtCommandCamera::Parse(const std::string& line)
{
    TxtCommandTargetable::Parse(line);
    _fields = GetParsedLine(line);
    _action = NeedWord(_fields, 1);
    if (_action == "ZOOM") {
        TryParseFloat(NeedWord(_fields, 2), _zoom);
    }
    if (_fields.size() > 3) {
        TryParseFloat(_fields[3], _time);
    }
    if (_fields.size() > 4) {
        ParseToVector3(_fields[4]); // without effect, but it has to be one
    }
    _wait = !HasWord(_fields, "NO_WAIT");
}

Routine TxtCommandCamera::Process()
{
    if (HasTarget()) {
        ParseTarget(_fields[2]);
    }
    if (_action == "UNLOCK") {
        _cameraService->Unlock();
    } else if (_action == "LOCK" && Target) {
        _cameraService->LockOnElement(*Target);
    } else if (_action == "LOCK") {
        _cameraService->Lock();
    } else if (_action == "CENTER" || _action == "ZOOM") {
        _cameraService->Lock();
        if (_action == "ZOOM") {
            _cameraService->ZoomTo(_zoom, _time);
        } else {
            _cameraService->CenterOn(Target.Get());
        }
        if (_wait) {
            co_await Seconds{_time + 0.1f};
        }
    } else {
        Log::Error("Invalid camera command");
    }
}

void TxtCommandCamera::Check(ITxtScriptCheck& check) const
{
    check.AtMost(6);
    check.NeedOneOf("action of the camera", _action, {"UNLOCK", "LOCK", "CENTER", "ZOOM"});
    if (HasTarget() && _fields[2] != "NO_WAIT") {
        check.NeedTarget(TargetName(_fields[2]));
    }
}

void TxtCommandWaitEvent::Parse(const std::string& line)
{
    const Words words = GetParsedLine(line);
    _event = NeedWord(words, 1);
    if (words.size() > 2) {
        _lockInput = NeedBoolean(words[2]);
    }
    _checkHistory = HasWord(words, "CHECK_HISTORY");
}

Routine TxtCommandWaitEvent::Process()
{
    if (_checkHistory && _eventReceiver->HasBeenFired(_event)) {
        co_return;
    }
    Listen();
    if (_lockInput) {
        _selectService->Lock("perritoBonito1234");
    }
    const Until reached{[this] { return _eventReached; }};
    co_await reached;
    StopListening();
}

void TxtCommandParticle::Parse(const std::string& line)
{
    TxtCommandTargetable::Parse(line);
    _fields = GetParsedLine(line);
    _action = NeedWord(_fields, 1);
    if (_action == "PLAY" && _fields.size() > 2) {
        _particleName = _fields[2];
        _targetTag = NeedWord(_fields, 3);
    }
    if (_fields.size() > 4) {
        _offset = ParseToVector3(_fields[4]);
    }
}

Routine TxtCommandParticle::Process()
{
    if (_action != "PLAY") {
        co_return;
    }
    ParseTarget(_targetTag);
    const SceneObject* effect = _assets->LoadTemplate(_particleName);
    if (!effect) {
        throw InvalidOperationError(fmt::format("there is no effect \"{}\"", _particleName));
    }
    SceneObject& copy = Target ? Target->AddCopy(*effect) : _ownScene->AddCopy(*effect);
    copy.SetLocalPosition(_offset);
    if (auto* particles = copy.GetBelow<ParticleSystem>()) {
        particles->Play();
    }
    co_await NextFrame{};
}

void TxtCommandParticle::Check(ITxtScriptCheck& check) const
{
    check.AtMost(5);
    check.NeedOneOf("action of effects", _action, {"PLAY"});
    if (!check.Content().LoadTemplate(_particleName)) {
        check.Complain(fmt::format("there is no effect \"{}\"{}", _particleName,
                                   check.Content().SuggestionFor(_particleName)));
    }
    check.NeedTarget(TargetName(_targetTag));
}

Routine TxtCommandPointing::Point()
{
    if (Target->Rect()) {
        _pointerService->PointToInterface(*Target, {_offset.x, _offset.y}, _type, Ask());
    } else if (_isFollow) {
        _pointerService->FollowWorldObject(*Target, _offset, Ask());
    } else {
        _pointerService->PointToWorld(*Target, _offset, _type, Ask());
    }
    const Until answer = Answer();
    co_await answer;
}

void TxtCommandClick::Parse(const std::string& line)
{
    TxtCommandTargetable::Parse(line);
    _fields = GetParsedLine(line);
    _targetTag = NeedWord(_fields, 1);
    if (_fields.size() > 2) {
        _event = _fields[2];
    }
    if (_fields.size() > 3) {
        _pointerEnabled = _fields[3] != "NO_POINTER";
    }
    if (_fields.size() > 4) {
        _offset = ParseToVector3(_fields[4]);
    }
    if (_fields.size() > 5) {
        _type = NeedWhole(_fields[5]);
    }
    _isFollow = HasWord(_fields, "FOLLOW");
}

Routine TxtCommandClick::Process()
{
    co_await AwaitTarget(_targetTag);
    Listen();
    if (_pointerEnabled) {
        ParentScroll = Target->Rect() ? Target->GetUpwards<ScrollView>() : nullptr;
        if (ParentScroll) {
            _parentScrollEnabled = ParentScroll->IsEnabled();
            ParentScroll->SetEnabled(false);
        }
        co_await Point();
    }
    if (!_eventReached && Target) {
        _selectService->Lock(Target->Name());
    }
    const Until reached{[this] { return _eventReached; }};
    co_await reached;
    LetTargetGo();
    StopListening();
    _pointerService->HidePointers(Ask());
    const Until hidden = Answer();
    co_await hidden;
    FreeScroll();
}

void TxtCommandClick::OnEvent(const std::string& eventName)
{
    if (eventName == AwaitedEvent()) {
        _selectService->Lock("PerritoBonito123");
        _eventReached = true;
    }
}

void TxtCommandClick::OnFinish()
{
    StopListening();
    FreeScroll();
}

void TxtCommandClick::FreeScroll()
{
    if (ParentScroll) {
        ParentScroll->SetEnabled(_parentScrollEnabled);
        ParentScroll = nullptr;
    }
}

void TxtCommandClick::Check(ITxtScriptCheck& check) const
{
    check.AtMost(7);
    check.NeedTarget(TargetName(_targetTag));
    check.NeedEvent(AwaitedEvent());
    check.SetLeftOn("the pointer", false);
}

void TxtCommandPoint::Parse(const std::string& line)
{
    TxtCommandTargetable::Parse(line);
    _fields = GetParsedLine(line);
    _targetTag = NeedWord(_fields, 1);
    _isHideCommand = _targetTag == "HIDE";
    if (_isHideCommand) {
        return;
    }
    if (_fields.size() > 2) {
        _offset = ParseToVector3(_fields[2]);
    }
    if (_fields.size() > 3) {
        _type = NeedWhole(_fields[3]);
    }
    _isFollow = HasWord(_fields, "FOLLOW");
}

Routine TxtCommandPoint::Process()
{
    if (_isHideCommand) {
        _pointerService->HidePointers(Ask());
        const Until hidden = Answer();
        co_await hidden;
    } else {
        co_await AwaitTarget(_targetTag);
        co_await Point();
    }
}

void TxtCommandPoint::Check(ITxtScriptCheck& check) const
{
    check.AtMost(_isHideCommand ? 2 : 5);
    check.SetLeftOn("the pointer", !_isHideCommand);
    if (!_isHideCommand) {
        check.NeedTarget(TargetName(_targetTag));
    }
}

void TxtCommandFilterInputByComponent::Parse(const std::string& line)
{
    TxtCommandFilterInput::Parse(line);
    for (std::size_t i = 0; _scene && i < _scene->RootCount(); ++i) {
        if (!_scene->Root(i).IsActive()) {
            continue;
        }
        for (const ComponentFindable* findable : _scene->Root(i).GetAllBelow<ComponentFindable>()) {
            if (findable->tag == _targetToFilter) {
                _targetToFilter = findable->Object().Name();
                return;
            }
        }
    }
}

void TxtCommandScroll::Parse(const std::string& line)
{
    TxtCommandTargetable::Parse(line);
    _fields = GetParsedLine(line);
    TryParseFloat(NeedWord(_fields, 2), _value);
    if (_fields.size() > 3) {
        TryParseFloat(_fields[3], _duration);
    }
}

Routine TxtCommandScroll::Process()
{
    co_await AwaitTarget(_fields[1]);
    auto* scroll = Target->Get<ScrollView>();
    if (!scroll) {
        throw InvalidOperationError(fmt::format("{} is no list", Target->Name()));
    }
    const auto get = [scroll] { return scroll->Position().y; };
    const auto set = [scroll](float y) { scroll->SetPosition({scroll->Position().x, y}); };
    const Sequence scrolling =
        scroll->GetTweens().Create().Append(TweenTo(*scroll, get, set, _value, _duration));
    const Until isThere{[scrolling] { return !scrolling.IsActive(); }};
    co_await isThere;
}

void AddFrameworkCommands(TxtCommandList& list)
{
    list.Add<TxtCommandCamera>("CAMERA");
    list.Add<TxtCommandWait>("WAIT");
    list.Add<TxtCommandWaitEvent>("WAIT_EVENT");
    list.Add<TxtCommandParticle>("PARTICLE");
    list.Add<TxtCommandClick>("CLICK");
    list.Add<TxtCommandFilterInput>("FILTER");
    list.Add<TxtCommandFilterInputByComponent>("FILTER_FINDABLE");
    list.Add<TxtCommandPoint>("POINT");
    list.Add<TxtCommandWaitMultipleEvents>("WAIT_MULTI_EVENT");
    list.Add<TxtCommandScroll>("SCROLL");
    list.Add<TxtCommandReleaseButton>("RELEASE_BUTTON");
}

} // namespace Velmora::TextCommands
