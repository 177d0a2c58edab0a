#pragma once

#include <optional>
#include <string>
#include <tuple>
#include <utility>

#include "engine/scene/SceneObject.h"
#include "engine/ui/Label.h"
#include "ui/framework/WidgetPool.h"
#include "world/overlay/OverlayPorts.h"

namespace Velmora::UI {
struct IWorldToUIService;
}

namespace Velmora::Overlay {

/// A label whose text is written only when what it tells has changed. Bubbles are shown anew at every blow,
/// and a text costs more than all the rest.
template <class... VALUES>
class LiveLabel {
public:
    Ref<Label> label;

    template <class Write>
    void Tell(VALUES... values, const Write& write)
    {
        std::tuple<VALUES...> now(std::move(values)...);
        if (_told != now) {
            _told = std::move(now);
            label->SetText(write());
        }
    }

private:
    std::optional<std::tuple<VALUES...>> _told;
};

/// A place in the world that a bubble hangs over. It moves with the object.
struct Anchor {
    Ref<SceneObject> object;
    Vec3 beside{};
    /// The bubble is as large as the object says, which may let it grow into view.
    bool isSized = false;
};

/// Keeps a bubble over its element, however element and view move.
class Tether {
public:
    void Describe(Fields& fields) { fields("_offset", _offset); }
    void Inject(Container& container);
    void TieTo(const Anchor& anchor) { _anchor = anchor; }
    /// So many cells above its usual place.
    void Raise(float height) { _height = height; }
    /// Leaves the bubble where it is when the element has gone.
    void Place(SceneObject& bubble) const;

private:
    UI::IWorldToUIService* _worldToUIService = nullptr;
    Anchor _anchor;
    /// In cells of the building, so that it holds however near the view is.
    Vec2 _offset;
    float _height = 0;
};

/// A bubble over one element of the building. It keeps the element's id, never the element, which may be gone
/// in the next frame: whoever matches bubbles with elements shows it the element again.
template <class ELEMENT>
class GameElementWidget : public UI::ListenedWidget<const ELEMENT*, IGameElementsWidgetService>,
                          public IGameElementWidget {
public:
    using Element = ELEMENT;

    const std::string& Id() const { return _id; }
    bool Shows(const ELEMENT* element) const { return IdOf(*element) == _id; }
    SceneObject& GetSceneObject() const final { return this->Object(); }
    SceneObject* ActionButton() const override { return nullptr; }
    /// In each frame, when everything else has moved.
    virtual void LateTick(float) { _tether.Place(this->Object()); }

    void Describe(Fields& fields) override { _tether.Describe(fields); }
    void Inject(Container& container) override { _tether.Inject(container); }

protected:
    void Raise(float height) { _tether.Raise(height); }

    // For concrete bubbles.
    virtual void Show(const ELEMENT& element) = 0;
    virtual Anchor AnchorOf(const ELEMENT& element) const { return {&element.View()->GetSceneObject()}; }

private:
    static const std::string& IdOf(const ELEMENT& element)
    {
        if constexpr (requires { element.Model(); }) {
            return element.Model().Id;
        } else {
            return element.Id();
        }
    }
    void SetDataInternal(const ELEMENT* const& element) final
    {
        if (element) {
            _id = IdOf(*element);
        }
    }
    void RefreshInternal() final
    {
        const ELEMENT& element = *std::exchange(this->_model, nullptr);
        _tether.TieTo(AnchorOf(element));
        Show(element);
    }

    std::string _id;
    Tether _tether;
};

/// All bubbles of one kind.
template <class WIDGET>
class GameElementWidgetPool
    : public UI::WidgetPool<WIDGET, const typename WIDGET::Element*, IGameElementsWidgetService> {
public:
    void LateTick(float deltaTime)
    {
        for (WIDGET* widget : this->Widgets()) {
            widget->LateTick(deltaTime);
        }
    }
    WIDGET* Find(const std::string& id) const
    {
        for (WIDGET* widget : this->Widgets()) {
            if (widget->Id() == id) {
                return widget;
            }
        }
        return nullptr;
    }
};

} // namespace Velmora::Overlay
