/*
 * Looks up a text by key and sheet and writes it to the label on the same object, first on
 * injection and again when LocalizeAll walks the scenes, inactive objects included.
 */
#include "ui/framework/TextLocalize.h"

#include "engine/base/Container.h"
#include "engine/scene/Localization.h"
#include "engine/scene/SceneObject.h"
#include "engine/scene/Scenes.h"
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
        // An empty key clears the label without a lookup.
        label->SetText(_key.empty() ? "" : _localization->Text(_key, _sheet));
    }
}

void TextLocalize::LocalizeAll(const Scenes& scenes)
{
    for (TextLocalize* text : scenes.FindAll<TextLocalize>(Include::Inactive)) {
        text->Localize();
    }
}

} // namespace Velmora::UI
