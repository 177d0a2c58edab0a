#pragma once

#include <memory>
#include <string>
#include <vector>

#include "engine/files/Asset.h"
#include "engine/tweens/Sequence.h"
#include "ui/framework/WidgetPool.h"

namespace Velmora {
class Device;
class Image;
class Label;
class Sprite;
} // namespace Velmora

namespace Velmora::UI {

class BaseButton;
class UIVisibilityAnimationBase;

/// A page of the game in a social network.
struct SocialMediaModel {
    std::shared_ptr<Sprite> socialIcon;
    std::string socialName;
    std::string socialUrl;

    void Describe(Fields& fields);
};

/// All such pages, in the order in which they are shown.
class SocialMediaSettings : public Asset {
public:
    void Describe(Fields& fields) override { fields("socialMediaModels", socialMediaModels); }

    std::vector<SocialMediaModel> socialMediaModels;
};

/// One page: a click opens it.
class SocialMediaWidget : public ModelWidget<const SocialMediaModel*> {
public:
    void Describe(Fields& fields) override;
    void Inject(Container& container) override;

protected:
    void SubscribeToEventsInternal(Subscriptions& on) override;
    void RefreshInternal() override;

private:
    void OnLinkButtonClicked();

    Device* _device = nullptr;
    Ref<Image> _icon;
    Ref<Label> _name;
    Ref<BaseButton> _linkButton;
};

class SocialMediaPool : public WidgetPool<SocialMediaWidget, const SocialMediaModel*> {};

/// Lists the game's pages in social networks.
class SocialMediaPopup : public BaseWidget {
public:
    Sequence Show();
    Sequence Hide();
    bool HasPages() const { return !_socialMediaSettings->socialMediaModels.empty(); }

    void Describe(Fields& fields) override;

protected:
    void InitializeInternal() override;
    void DisposeInternal() override;
    void SubscribeToEventsInternal(Subscriptions& on) override;

private:
    void OnCloseClicked() { Hide(); }

    Ref<BaseButton> _closeButton;
    Ref<UIVisibilityAnimationBase> _animation;
    Ref<SocialMediaPool> _socialMediaPool;
    std::shared_ptr<SocialMediaSettings> _socialMediaSettings;
};

} // namespace Velmora::UI
