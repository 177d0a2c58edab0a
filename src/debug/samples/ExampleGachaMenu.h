#pragma once

#include <vector>

#include "data/player/SocialRecords.h"
#include "ui/older/Menu.h"

namespace Velmora {
class Camera;
class GridLayout;
} // namespace Velmora

namespace Velmora::Samples {

using GameData::GachaPrizesModel;

/// Shows one prize of a draw.
class GachaPrizeView : public Component {
public:
    GachaPrizesModel model;

    void Setup(const GachaPrizesModel& prize)
    {
        model = prize;
        Show();
    }

protected:
    virtual void SetupJson() = 0;
    virtual void SetupValue() = 0;
    virtual void SetupHighlitght() = 0;
    void Show()
    {
        SetupJson();
        SetupValue();
        SetupHighlitght();
    }
};

/// Shows what was drawn: resources and items in a grid, a character before a camera of its own.
class ExampleGachaMenu : public Older::Menu {
public:
    /// Those of earlier draws stay until the menu is hidden.
    void AssociatePrizes(const std::vector<GachaPrizesModel>& prizes);

    void Describe(Fields& fields) override;

private:
    void InitializeInternal() override;
    Sequence ShowInternal() override;
    Sequence HideInternal() override;
    void ShowInstantlyInternal() override;
    void HideInstantlyInternal() override;
    void PreShow() override;
    void PostHide() override;

    void CreateIconGachaView(const GachaPrizesModel& prize);
    void CreateCharacterGachaView(const GachaPrizesModel& prize);

    Ref<GridLayout> _iconsGrid;
    Ref<Camera> _previewCamera;
    Ref<SceneObject> _characterPlaceHolder;
    Ref<GachaPrizeView> _iconGachaView;
    Ref<GachaPrizeView> _characterGachaView;
    std::vector<Ref<SceneObject>> _created;
};

} // namespace Velmora::Samples
