#pragma once

#include "engine/scene/SceneObject.h"
#include "ui/mvc/ViewPorts.h"

namespace Velmora::Mvc {

/// Shows one model of kind T. A concrete view says in `Show` what it draws. The model must live until the
/// view is cleaned or shows another one.
template <class T>
class View : public Component, public IUpdatableView {
public:
    T* Model() const { return _model; }
    /// Also switches the view on.
    void UpdateView(T* model)
    {
        Object().SetActive(true);
        _model = model;
        Show(model);
    }

    SceneObject& GetSceneObject() const override { return Object(); }
    IModel* BaseModel() const override { return _model; }
    void UpdateView(IModel* model) override { UpdateView(dynamic_cast<T*>(model)); }
    void Clean() override { _model = nullptr; }

protected:
    /// None clears what is shown.
    virtual void Show(T* model) = 0;

private:
    T* _model = nullptr;
};

} // namespace Velmora::Mvc
