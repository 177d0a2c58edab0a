#include "kernel/pools/InternalPool.h"

#include "engine/base/Errors.h"

namespace Velmora {

void ObjectsBelow::Expand()
{
    if (!_parent) {
        throw InvalidOperationError("the pool's parent object is gone");
    }
    _entries.Add(_parent->AddCopy(_original));
}

void ObjectsBelow::FillUpTo(int size)
{
    while (static_cast<int>(_entries.Size()) < size) {
        Expand();
    }
}

void ObjectsBelow::Despawn(SceneObject& object)
{
    if (_entries.GiveBack(object)) {
        object.SetParent(_parent.Get());
        object.SetActive(false);
    }
}

void ObjectsBelow::Dispose()
{
    for (const Ref<SceneObject>& object : _entries.All()) {
        object->SetActive(false);
        // It dies at the end of the frame; a new pool over the same place must not take it in until then.
        object->SetParent(nullptr);
        object->Destroy();
    }
    _entries.Clear();
}

} // namespace Velmora
