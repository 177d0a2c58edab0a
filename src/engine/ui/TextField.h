#pragma once

#include <string>
#include <string_view>

#include "engine/ui/PointerEvent.h"
#include "engine/ui/Widget.h"

namespace Velmora {

class Input;
class Label;
class PointerEvents;

/// A text that the player types. A touch chooses all of it, so that the next letter replaces it; a second one
/// goes on at its end. It finds its parts by name: "Text" and, seen behind a chosen text, "Chosen".
class TextField : public Widget, public IPointerClickHandler {
public:
    const std::string& Text() const { return _text; }
    void SetText(std::string_view text);
    /// What is typed comes here, until the player touches something else.
    bool IsFocused() const { return _isFocused; }

    void Describe(Fields& fields) override;
    void Inject(Container& container) override;
    void OnUpdate(float deltaTime) override;
    void OnDisabled() override;
    void OnPointerClick(PointerEvent& event) override;

private:
    void SetFocused(bool isFocused);
    void Take(char letter);
    void Show();

    std::string _text;
    Ref<Label> _label;
    Ref<SceneObject> _mark;
    PointerEvents* _pointerEvents = nullptr;
    Input* _input = nullptr;
    float _blinkTime = 0;
    bool _isFocused = false;
    bool _isChosen = false;
};

} // namespace Velmora
