#pragma once

#include <string>
#include <vector>

#include "engine/ui/Button.h"

namespace Velmora {

class Label;

/// A button that shows which one of several texts is chosen; a touch opens the others below it. It finds its
/// parts by name: "Text", "Options", and in there "Option", which is copied for each text.
class Dropdown : public Button {
public:
    void SetOptions(std::vector<std::string> options);
    /// Closes it as well.
    void Select(std::size_t index);
    /// Empty when there is nothing to choose.
    std::string SelectedText() const { return _selected < _options.size() ? _options[_selected] : ""; }

    Event<> onChanged;

    void Describe(Fields& fields) override;
    void Inject(Container& container) override;
    void OnCreated() override;

protected:
    void Click() override;

private:
    std::vector<std::string> _options;
    std::size_t _selected = 0;
    Ref<Label> _text;
    Ref<SceneObject> _list;
    Ref<SceneObject> _original;
    std::vector<Ref<SceneObject>> _rows;
};

/// One of the texts that a `Dropdown` offers.
class DropdownOption : public Button {
public:
    void Bind(Dropdown& dropdown, std::size_t index);

protected:
    void Click() override;

private:
    Ref<Dropdown> _dropdown;
    std::size_t _index = 0;
};

} // namespace Velmora
