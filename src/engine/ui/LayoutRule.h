#pragma once

#include "engine/base/Math.h"
#include "engine/ui/UiComponent.h"

namespace Velmora {

class LayoutElement;

/// Knows how large its content wants to be.
struct IPreferredSize {
    virtual ~IPreferredSize() = default;
    virtual Vec2 PreferredSize() const = 0;
};

/// Places or sizes rectangles by themselves, once per frame after the late updates. It steps in only when
/// something that it depends on has changed: until then, what moves its objects has a free hand.
class LayoutRule : public UiComponent {
private:
    friend class Canvases;
    /// The objects around it have changed.
    virtual void Collect() = 0;
    /// True when it has stepped in.
    virtual bool Apply() = 0;
};

/// An object as layouts see it.
struct LayoutItem {
    explicit LayoutItem(SceneObject& laidOut);

    /// What its `LayoutElement` says, else what its content wants; none without either.
    Vec2 PreferredSize() const;

    SceneObject* object;
    const LayoutElement* element;
    const IPreferredSize* content;
};

/// Boils down everything that a layout depends on to one number.
class LayoutInputs {
public:
    void Add(float value);
    void Add(Vec2 value)
    {
        Add(value.x);
        Add(value.y);
    }
    void Add(const void* object);
    bool operator==(const LayoutInputs&) const = default;

private:
    void Mix(unsigned long long value);
    unsigned long long _sum = 14695981039346656037ull;
};

} // namespace Velmora
