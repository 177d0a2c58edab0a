#include "ui/framework/TextLocalize.h"

#include "engine/base/Container.h"
#include "engine/scene/Localization.h"
#include "engine/scene/Scene.h"
#include "engine/scene/SceneObject.h"
#include "engine/ui/Label.h"

namespace Velmora::UI {

void TextLocalize::Describe(Fields& fields)
{
    fields("key", _key)("sheet", _sheet);
}

void TextLocalize::Inject(Container& container)
{
    container.Fill(_localization);
    // Not later: a menu is measured before it is ever active.
    Localize();
}

void TextLocalize::Localize()
{
    Label* label = Object().Get<Label>();
    if (label && IsEnabled()) {
        label->SetText(_key.empty() ? "" : _localization->Text(_key, _sheet));
    }
}

void TextLocalize::LocalizeAll(const Scene& scene)
{
    for (std::size_t i = 0; i < scene.RootCount(); ++i) {
        for (TextLocalize* text : scene.Root(i).GetAllBelow<TextLocalize>(Include::Inactive)) {
            text->Localize();
        }
    }
}

} // namespace Velmora::UI
