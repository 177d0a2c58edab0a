/*
 * Shows one floating label per id and lets further requests for that id wait in a queue. The pool
 * serves as the record of what is shown: a widget is spawned under its id, and finding it there
 * sends a new request to the queue instead. When the widget's sequence completes, or End is
 * called, the widget is despawned and the oldest waiting request takes its place.
 */
#include "ui/shell/InfoFXUseCases.h"

#include "data/assets/AssetProviderPorts.h"
#include "data/looks/VisualSettings.h"
#include "engine/base/Container.h"
#include "engine/base/Log.h"
#include "engine/drawing/Sprite.h"
#include "engine/scene/Assets.h"
#include "kernel/pools/GlobalPoolPorts.h"
#include "ui/framework/NumberFormatPorts.h"
#include "ui/shell/InfoFxWidget.h"

namespace Velmora::UI {

void InfoFXUseCases::Inject(Container& container)
{
    container.Fill(_globalPoolSystem, _assetProvider, _assets, _numberFormatService);
}

void InfoFXUseCases::ShowInfoFx(const std::string& id, const std::string& icon, const std::string& label,
                                Vec3 position, bool showBackground)
{
    const InfoFxRequest request{icon, label, position, showBackground};
    if (IsShown(id)) {
        _queuedRequests[id].push_back(request);
    } else {
        Show(id, request);
    }
}

bool InfoFXUseCases::IsShown(const std::string& id) const
{
    return _globalPoolSystem->Find<InfoFxWidget>(id) != nullptr;
}

void InfoFXUseCases::ShowAmount(const std::string& id, const std::string& currencyType, double amount,
                                Vec3 position)
{
    const CurrencyVisualUISettings* looks =
        CurrencyUISettings::GetSettings(*_assets)->GetUISettings(currencyType);
    // A currency without looks or icon yields an empty name, which Show turns into a null sprite,
    // so the amount appears as text alone.
    ShowInfoFx(id, looks && looks->icon ? looks->icon->name : "",
               "+" + _numberFormatService->ToNarrowValue(amount), position, false);
}

void InfoFXUseCases::Show(const std::string& id, const InfoFxRequest& request)
{
    const Ref<SceneObject> original = GeneralSettings::GetSettings(*_assets)->infoFxWidget;
    SceneObject* object = _globalPoolSystem->SpawnObject(original.Get(), id);
    InfoFxWidget* widget = object ? object->Get<InfoFxWidget>() : nullptr;
    if (!widget) {
        Log::Error("GeneralSettings has no infoFxWidget to show '{}' with", request.label);
        return;
    }
    // The data goes in before Show, since the widget reads its position from the model.
    widget->SetData(
        {request.icon.empty() ? nullptr : _assetProvider->ProvideResourceByName<Sprite>(request.icon),
         request.label, request.position, request.showBackground});
    widget->Show().OnComplete({this, [this, id] { OnCompleted(id); }});
}

void InfoFXUseCases::OnCompleted(const std::string& id)
{
    // The id has to be free in the pool before the next widget is spawned under it.
    _globalPoolSystem->Despawn(id);
    const auto waiting = _queuedRequests.find(id);
    if (waiting == _queuedRequests.end()) {
        return;
    }
    // Copied, because pop_front and erase destroy the queued one. With three requests for one id,
    // the first completion leaves one waiting, the second erases the queue and the third returns
    // early.
    const InfoFxRequest next = waiting->second.front();
    waiting->second.pop_front();
    if (waiting->second.empty()) {
        _queuedRequests.erase(waiting);
    }
    Show(id, next);
}

} // namespace Velmora::UI
