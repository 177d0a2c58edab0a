#pragma once

#include <string>

namespace Velmora {
class SceneObject;
}

namespace Velmora::Mvc {

/// What a view can show.
struct IModel {
    virtual ~IModel() = default;
    virtual const std::string& Id() const = 0;
    virtual void SetId(std::string id) = 0;
};

/// A view whose kind of model its user does not know.
struct IUpdatableView {
    virtual ~IUpdatableView() = default;
    virtual SceneObject& GetSceneObject() const = 0;
    virtual IModel* BaseModel() const = 0;
    /// Shows the model, or none where it is of a kind that the view can't show.
    virtual void UpdateView(IModel* model) = 0;
    virtual void Clean() = 0;
};

/// Shows models in views that it provides, and takes the views back.
struct IController {
    virtual ~IController() = default;
    virtual IUpdatableView* Show(IModel* model) = 0;
    /// False when no view of this controller shows the model.
    virtual bool FreeView(IModel* model) = 0;
    virtual bool FreeView(IUpdatableView* view) = 0;
};

} // namespace Velmora::Mvc
