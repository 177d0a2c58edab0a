#pragma once

#include <string>
#include <utility>

#include "engine/base/Callback.h"
#include "engine/base/Enum.h"
#include "engine/base/Math.h"

namespace Velmora {
class Localization;
}

namespace Velmora::Dialog {

/// Where characters come in, and where they stand.
enum class eCharacterAlignment { TOP, CENTER, BOTTOM };
EnumNames NamesOf(eCharacterAlignment);

enum class eTextSpeed { Normal, Slow, Fast };
enum class eAlignment { Left, Right, Center };

/// The colours of a line, a title or a speaker: those of people, and those of whoever tells the story.
inline constexpr const char* DEFAULT_COLOR_CODE = "DEFAULT";
inline constexpr const char* NARRATOR_COLOR_CODE = "NARRATOR";

/// A line to say.
struct DialogMessageData {
    static constexpr eTextSpeed DEFAULT_TEXT_SPEED = eTextSpeed::Normal;

    DialogMessageData() = default;
    DialogMessageData(std::string key, std::string ofSheet, eTextSpeed speed = DEFAULT_TEXT_SPEED,
                      std::string color = DEFAULT_COLOR_CODE)
        : messageKey(std::move(key)),
          sheet(std::move(ofSheet)),
          colorCode(std::move(color)),
          _textSpeed(speed)
    {}

    /// In the player's language.
    std::string Message(const Localization& localization) const;
    /// Characters in a second.
    float textSpeed() const;

    std::string messageKey;
    std::string sheet;
    /// What stands in the text for "{0}"; empty leaves the text as it is.
    std::string format;
    std::string colorCode = DEFAULT_COLOR_CODE;
    eTextSpeed _textSpeed = DEFAULT_TEXT_SPEED;
};

/// Who says it.
struct DialogTitleData {
    DialogTitleData(std::string key, std::string sheet, eAlignment at = eAlignment::Left,
                    std::string color = DEFAULT_COLOR_CODE)
        : titleKey(std::move(key)), titleSheet(std::move(sheet)), colorCode(std::move(color)), alignment(at)
    {}

    std::string Title(const Localization& localization) const;

    std::string titleKey;
    std::string titleSheet;
    std::string colorCode;
    eAlignment alignment;
};

/// How somebody appears beside the box.
struct DialogCharacterData {
    std::string characterId;
    std::string expression;
    /// The box takes these colours.
    std::string colorCode;
    /// Speaks: large, bright and in front of those who listen.
    bool focus = false;
    bool flipped = false;
    eCharacterAlignment entryPoint = eCharacterAlignment::TOP;
    eCharacterAlignment alignment = eCharacterAlignment::TOP;
    Vec2 offset;
};

struct DialogBoxData {
    /// Which of the boxes.
    int boxType = 0;
};

// ---- what the dialog offers

/// Lets characters speak to the player.
struct IDialogService {
    virtual ~IDialogService() = default;
    /// Also on the way in and out.
    virtual bool IsVisible() const = 0;
    virtual void Initialize() = 0;
    virtual void Dispose() = 0;
    virtual void FinishCurrentDialog() = 0;
    virtual void Show(Callback<void()> onComplete) = 0;
    virtual void Hide(Callback<void()> onComplete) = 0;
    virtual void SetBoxData(const DialogBoxData& boxData) = 0;
    virtual void SetBoxOffset(Vec2 offset) = 0;
    virtual void SetColors(const std::string& colorCode) = 0;
    virtual void ShowExtraImage(const std::string& imageName) = 0;
    virtual void HideExtraImage() = 0;
    virtual void ShowArrow() = 0;
    virtual void HideArrow() = 0;
    /// Calls back at each tap that dismisses a line, until the next message. The title may be missing.
    virtual void ShowMessage(const DialogMessageData& message, const DialogTitleData* title,
                             Callback<void()> onLineDispatched) = 0;
    virtual void ShowMessage(const DialogMessageData& message, const DialogTitleData* title,
                             const DialogBoxData& boxData, Callback<void()> onLineDispatched) = 0;
    /// Null for who is not on the screen.
    virtual const DialogCharacterData* GetActiveCharacterData(const std::string& characterId) const = 0;
    virtual void ShowCharacter(const DialogCharacterData& data) = 0;
    virtual void HideCharacter(const std::string& characterId, eCharacterAlignment exitPoint) = 0;
};

// ---- what it needs

/// Bound only where somebody wants to know.
struct IDialogEventsListener {
    virtual ~IDialogEventsListener() = default;
    virtual void OnDialogFinished() = 0;
    virtual void OnDialogStepReached() = 0;
};

} // namespace Velmora::Dialog
