/*
 * Builds one row per text by copying a hidden original, and lets each row report its index back
 * through `Select`, which updates the text, closes the list and raises `onChanged`. `Inject` must
 * have found the parts before options are set.
 */
#include "engine/ui/Dropdown.h"

#include "engine/scene/SceneObject.h"
#include "engine/ui/Label.h"

namespace Velmora {

void Dropdown::Describe(Fields& fields)
{
    Button::Describe(fields);
    fields("options", _options);
}

void Dropdown::Inject(Container& container)
{
    Button::Inject(container);
    _text = Object().FindBelow("Text")->Get<Label>();
    _list = Object().FindBelow("Options");
    _original = _list->FindBelow("Option");
    _original->SetActive(false);
    _list->SetActive(false);
}

void Dropdown::OnCreated()
{
    SetOptions(std::move(_options));
}

void Dropdown::SetOptions(std::vector<std::string> options)
{
    for (const Ref<SceneObject>& row : std::exchange(_rows, {})) {
        row->Destroy();
    }
    _options = std::move(options);
    for (std::size_t i = 0; i < _options.size(); ++i) {
        SceneObject& row = _list->AddCopy(*_original);
        row.SetName(_options[i]);
        row.SetActive(true);
        // The list may be closed, so the label is looked for among inactive objects too.
        row.GetBelow<Label>(Include::Inactive)->SetText(_options[i]);
        row.Get<DropdownOption>()->Bind(*this, i);
        _rows.push_back(&row);
    }
    // Also without options: the text becomes empty and `onChanged` still comes.
    Select(0);
}

void Dropdown::Select(std::size_t index)
{
    _selected = index;
    _text->SetText(SelectedText());
    _list->SetActive(false);
    onChanged();
}

void Dropdown::Click()
{
    Button::Click();
    _list->SetActive(!_list->IsSwitchedOn());
}

void DropdownOption::Bind(Dropdown& dropdown, std::size_t index)
{
    _dropdown = &dropdown;
    _index = index;
}

void DropdownOption::Click()
{
    // The row's own `onClick` comes before the selection.
    Button::Click();
    _dropdown->Select(_index);
}

} // namespace Velmora
