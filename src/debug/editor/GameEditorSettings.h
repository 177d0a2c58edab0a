#pragma once

#include <memory>

#include "engine/files/Asset.h"
#include "engine/files/Fields.h"

namespace Velmora::Tools {

/// How large the editor's parts are, in units of its canvas.
struct PlatformGameEditorSettings {
    int menuBarHeight = 40;
    int menuBarPadding = 5;
    int menuBarButtonWidth = 100;
    int menuWidth = 250;
    int menuButtonW = 100;
    int fontSize = 15;
    int toggleSize = 10;

    int MenuY() const { return menuBarHeight + menuBarPadding; }

    void Describe(Fields& fields)
    {
        fields("menuBarHeight", menuBarHeight)("menuBarPadding", menuBarPadding);
        fields("menuBarButtonWidth", menuBarButtonWidth)("menuWidth", menuWidth)("menuButtonW", menuButtonW);
        fields("fontSize", fontSize)("toggleSize", toggleSize);
    }
};

/// The editor's sizes for each kind of device, and which of them are in use.
class GameEditorSettings : public Asset {
public:
    PlatformGameEditorSettings desktopUI;
    PlatformGameEditorSettings mobileUI;
    /// None until one is chosen.
    const PlatformGameEditorSettings* currentPlatformSettings = nullptr;

    void EnableMobileUI() { currentPlatformSettings = &mobileUI; }
    void EnableDesktopUI() { currentPlatformSettings = &desktopUI; }

    void Describe(Fields& fields) override { fields("desktopUI", desktopUI)("mobileUI", mobileUI); }
};

} // namespace Velmora::Tools
