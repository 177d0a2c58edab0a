#pragma once

#include <deque>
#include <map>
#include <string>

#include "engine/base/Math.h"
#include "engine/base/Tracked.h"

namespace Velmora {
class Assets;
class Container;
struct IAssetProvider;
struct IGlobalPoolSystem;
} // namespace Velmora

namespace Velmora::UI {

struct INumberFormatService;

/// Lets small labels float up over things of the world: "X2", a new level, an amount. Those of one id come
/// one after the other.
class InfoFXUseCases : public Tracked {
public:
    void Inject(Container& container);

    /// One of that id floats there at present.
    bool IsShown(const std::string& id) const;
    /// The id is mostly that of the thing below. The icon is a picture's name; empty for none.
    void ShowInfoFx(const std::string& id, const std::string& icon, const std::string& label, Vec3 position,
                    bool showBackground);
    /// "+5", with the picture of its currency.
    void ShowAmount(const std::string& id, const std::string& currencyType, double amount, Vec3 position);
    /// Ends the one that floats there now, if any; the next of its id follows.
    void End(const std::string& id) { OnCompleted(id); }

private:
    struct InfoFxRequest {
        std::string icon;
        std::string label;
        Vec3 position;
        bool showBackground;
    };
    void Show(const std::string& id, const InfoFxRequest& request);
    void OnCompleted(const std::string& id);

    IGlobalPoolSystem* _globalPoolSystem = nullptr;
    IAssetProvider* _assetProvider = nullptr;
    Assets* _assets = nullptr;
    INumberFormatService* _numberFormatService = nullptr;
    std::map<std::string, std::deque<InfoFxRequest>> _queuedRequests; // no empty queues
};

} // namespace Velmora::UI
