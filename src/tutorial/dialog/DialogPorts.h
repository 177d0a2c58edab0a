#pragma once

#include <string>

#include "engine/base/Callback.h"
#include "engine/base/Math.h"

namespace Velmora::Dialog {

/// Where characters come in, and where they stand.
enum class eCharacterAlignment { TOP, CENTER, BOTTOM };

struct DialogBoxData;
struct DialogCharacterData;
struct DialogMessageData;
struct DialogTitleData;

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

} // namespace Velmora::Dialog
