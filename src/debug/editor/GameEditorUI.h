#pragma once

#include <limits>
#include <map>
#include <string>
#include <string_view>
#include <vector>

#include "engine/scene/Component.h"

namespace Velmora {
class Assets;
class Label;
class Slider;
class TextField;
class Toggle;
} // namespace Velmora

namespace Velmora::Tools {

class GameEditor;
struct PlatformGameEditorSettings;

/// What stands on the screen for a control, kept from pass to pass. Its press waits for the next pass.
class EditorControl : public Component {
public:
    void Describe(Fields& fields) override;
    void Offer(Operations& operations) override;
    void Press() { isPressed = true; }

    Ref<Label> caption;
    Ref<Label> value;
    Ref<TextField> field;
    Ref<Velmora::Toggle> toggle;
    Ref<Velmora::Slider> slider;
    /// Where the controls within it go; none for a single one.
    Ref<SceneObject> content;

private:
    friend class GameEditorUI;
    const SceneObject* original = nullptr;
    // What the last pass let it show.
    std::string shown;
    float given = std::numeric_limits<float>::quiet_NaN();
    bool isPressed = false;
};

/// The controls that menus are built of. A menu asks for all of them anew in each frame, in order, and hands
/// over the values that they show; each returns what the developer has made of its value. Objects are named
/// like their captions, so that scripts can touch them: those of a section called "Workers" lie below
/// "WorkersSection", which "WorkersFold" opens.
class GameEditorUI {
public:
    GameEditorUI(Assets& assets, GameEditor& editor, const PlatformGameEditorSettings& sizes)
        : _assets(assets), _editor(editor), _sizes(sizes)
    {}

    /// Whatever the last pass drew into the object and this one doesn't goes. What scrolls may have an object
    /// of its own.
    void BeginPass(SceneObject& object, SceneObject* scrolled = nullptr);
    void EndPass();

    /// True when it was pressed since the last pass.
    bool Button(std::string_view caption);
    void Label(std::string_view text);
    /// A heading.
    void Box(std::string_view caption);
    void SeparatorWide() { Separator("editor/wide"); }
    void SeparatorMedium() { Separator("editor/medium"); }
    void SeparatorThin() { Separator("editor/thin"); }
    std::string TextField(std::string_view label, const std::string& val);
    int IntField(std::string_view label, int val);
    /// Takes no minus.
    float FloatField(std::string_view label, float val);
    bool Toggle(std::string_view label, bool val);
    float Slider(std::string_view label, float val, float minVal, float maxVal);
    /// Whether the section is open now. `EndCollapse` belongs to it in any case.
    bool StartCollapse(std::string_view label, bool open);
    void EndCollapse() { EndGroup(); }
    int ListPicker(std::string_view label, int curPick, const std::vector<std::string>& enumNames,
                   bool& isOpen);
    std::string ListPicker(std::string_view label, const std::string& curPickString,
                           const std::vector<std::string>& enumNames, bool& isOpen);
    /// Leads to the menu below this one. Whether it was pressed.
    bool BackButton();

    /// All that follows scrolls with the finger.
    void StartScroll();
    /// Side by side.
    void StartRow() { Open(Take("editor/row", "Row")); }
    /// One below the other, in a box.
    void StartGroup() { Open(Take("editor/group", "Group")); }
    void EndGroup();

private:
    /// One of a list, with its caption at the left.
    bool Entry(std::string_view caption, std::string_view name);

    struct Group {
        SceneObject* object;
        std::size_t next;
    };

    /// The control that stood here in the last pass, or a new one.
    EditorControl& Take(const char* original, std::string_view name);
    void Open(EditorControl& control);
    void Separator(const char* original) { Take(original, "Separator"); }
    /// What was typed since the last pass; none when nothing was.
    const std::string* Typed(std::string_view label, const std::string& val);

    Assets& _assets;
    GameEditor& _editor;
    const PlatformGameEditorSettings& _sizes;
    std::map<const char*, const SceneObject*> _originals;
    std::vector<Group> _groups;
    SceneObject* _scrolled = nullptr;
};

} // namespace Velmora::Tools
