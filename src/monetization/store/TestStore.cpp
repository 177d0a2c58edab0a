/*
 * Plays a device's store: it offers a catalogue's products on a sheet, signs a receipt for what is
 * bought and keeps the purchase in a file until it is confirmed. `Open` only notes the listener;
 * the next `OnUpdate` reads both files and reports the products, then the kept purchases. `Buy`
 * shows the sheet, and the operations offered to it end the purchase through `OnBuyClicked` or
 * `Refuse`, which answer the listener. `_sku` ties these steps together: while it is empty, those
 * operations do nothing. `Open` must come first, because the listener and the catalogue depend on
 * it.
 */
#include <algorithm>

#include "engine/base/Clock.h"
#include "engine/base/Container.h"
#include "engine/base/Crypto.h"
#include "engine/base/Log.h"
#include "engine/files/Files.h"
#include "engine/files/Json.h"
#include "engine/scene/Assets.h"
#include "engine/scene/Localization.h"
#include "engine/scene/Operations.h"
#include "engine/scene/RectTransform.h"
#include "engine/scene/SceneObject.h"
#include "engine/scene/Types.h"
#include "engine/tweens/Tweens.h"
#include "engine/ui/CanvasGroup.h"
#include "engine/ui/Label.h"
#include "monetization/store/StoreCatalogue.h"
#include "monetization/store/StoreInstaller.h"
#include "monetization/store/StorePorts.h"
#include "monetization/store/StoreReceipt.h"

namespace Velmora::Store {
namespace {

/// What the store remembers of a purchase that nobody has confirmed.
struct KeptPurchase {
    void Describe(Fields& fields)
    {
        fields("number", number)("sku", sku)("receipt", receipt)("signature", signature);
    }
    // The order of these four counts: they are filled and unpacked by position, and as all are
    // strings the compiler would not notice a swap.
    std::string number;
    std::string sku;
    // Kept as text and not as a `Receipt`, because the signature covers exactly these characters.
    std::string receipt;
    std::string signature;
};

/// Plays the store of a device where there is none, and says so. Its sheet lies over the game; what was
/// bought stands in a file of its own until it is confirmed.
class TestStore : public Component, public IDeviceStore {
public:
    void Describe(Fields& fields) override;
    void Offer(Operations& operations) override;
    void Inject(Container& container) override;
    void OnUpdate(float deltaTime) override;

    void Open(IDeviceStoreListener& listener) override;
    void Buy(const std::string& sku) override;
    void Confirm(const std::string& number) override;

private:
    void OnBuyClicked();
    void OnCancelClicked() { Refuse(eStoreFailure::UserCancelled); }
    void OnFailClicked() { Refuse(eStoreFailure::Unknown); }
    void Refuse(eStoreFailure reason);

    void ReadCatalogue();
    void ReadPurchases();
    void WritePurchases() const;
    void ShowSheet(const ProductOnSale& product);
    void HideSheet();
    void Slide(float to, float seconds, const Callback<void()>& onEnd);
    /// Below the screen (0), or on its lower edge (1).
    float Shown() const { return _shown; }
    void SetShown(float shown);

    Assets* _assets = nullptr;
    Clock* _clock = nullptr;
    Localization* _localization = nullptr;
    std::filesystem::path* _dataFolder = nullptr;
    std::string _key;

    Ref<SceneObject> _sheet;
    Ref<CanvasGroup> _dim;
    Ref<SceneObject> _panel;
    Ref<Label> _title;
    Ref<Label> _description;
    Ref<Label> _price;
    SequenceSlot _slide;
    float _shown = 0;

    StoreCatalogue _catalogue;
    std::vector<KeptPurchase> _purchases;
    // Not owned, and null until `Open`; it has to outlive its use here.
    IDeviceStoreListener* _listener = nullptr;
    bool _hasNews = false;
    /// What the sheet shows; empty while there is none.
    std::string _sku;
};

void TestStore::Describe(Fields& fields)
{
    fields.Required("_sheet", _sheet).Required("_dim", _dim).Required("_panel", _panel);
    fields.Required("_title", _title).Required("_description", _description).Required("_price", _price);
}

void TestStore::Offer(Operations& operations)
{
    operations("Buy", this, &TestStore::OnBuyClicked)("Cancel", this, &TestStore::OnCancelClicked);
    operations("Fail", this, &TestStore::OnFailClicked);
}

void TestStore::Inject(Container& container)
{
    container.Fill(_assets, _clock, _localization);
    container.FillNamed("DataFolder", _dataFolder);
    _key = KeyOfStore(container.Get<Secrets>());
}

// ---- what it keeps

void TestStore::ReadCatalogue()
{
    // A catalogue in the data folder takes the place of the one in the assets as a whole; the two
    // are not merged.
    const auto own = ReadFile(*_dataFolder / storeCatalogueFile);
    _catalogue.clear();
    ReadJson(own ? *own : _assets->ReadText(storeCatalogueFile), _catalogue);
}

void TestStore::ReadPurchases()
{
    // Emptied first, so the list stays empty if no text is handed to the function below.
    _purchases.clear();
    ReadLastGood(*_dataFolder / "store" / "purchases.json", [this](const std::string& text) {
        ReadJson(text, _purchases);
        return true;
    });
}

void TestStore::WritePurchases() const
{
    // Writes the whole list anew. A `FileError` goes on to the caller: `OnBuyClicked` takes the
    // purchase back, `Confirm` only logs it.
    WriteFile(*_dataFolder / "store" / "purchases.json", WriteJson(_purchases, JsonStyle::Indented));
}

// ---- what the game asks for

void TestStore::Open(IDeviceStoreListener& listener)
{
    _listener = &listener;
    // The answer waits for `OnUpdate`, so the listener is not called back while it is still inside
    // `Open`.
    _hasNews = true;
    // A purchase still on the sheet is dropped without a word to the listener, and the sheet goes
    // at once, without sliding.
    _sku.clear();
    _sheet->SetActive(false);
}

void TestStore::OnUpdate(float)
{
    // The flag falls before anything is read, so a failed opening is reported once and not tried
    // again each frame; only another `Open` does that.
    if (!std::exchange(_hasNews, false)) {
        return;
    }
    try {
        ReadCatalogue();
        ReadPurchases();
    } catch (const std::exception& exception) {
        Log::Exception("The opening of the test store", exception);
        _listener->OnStoreInitializeFailed(eStoreFailure::Unknown);
        return;
    }
    std::vector<NativeInApp> products;
    for (const auto& [sku, product] : _catalogue) {
        products.push_back({sku, _localization->Text(product.title, "STORE"),
                            _localization->Text(product.description, "STORE"), product.price, "",
                            product.currency, product.value});
    }
    _listener->OnStoreInitialized(products);
    for (const auto& [number, sku, receipt, signature] : _purchases) {
        _listener->OnPurchaseProcessed({number, sku, receipt, signature});
    }
}

void TestStore::Buy(const std::string& sku)
{
    _sku = sku;
    ShowSheet(_catalogue[sku]);
}

void TestStore::Confirm(const std::string& number)
{
    // Each number is unique, so at most one purchase goes. An unknown number changes nothing,
    // though the file is still written.
    std::erase_if(_purchases, [&](const KeptPurchase& kept) { return kept.number == number; });
    try {
        WritePurchases();
    } catch (const FileError& error) { // it is reported and confirmed again at the next start
        Log::Warning("The test store can't forget a purchase: {}", error.what());
    }
}

// ---- the sheet

void TestStore::OnBuyClicked()
{
    if (_sku.empty()) {
        return;
    }
    const ProductOnSale& product = _catalogue[_sku];
    // The number is 16 random bytes in hex, so 32 characters.
    const Receipt receipt{ToHex(UnguessableBytes(16)), _sku, _clock->UtcSeconds(), product.value,
                          product.currency};
    const std::string text = WriteJson(receipt);
    // Signs the very text that is stored and handed out; writing the receipt a second time for
    // either could break the match.
    _purchases.push_back({receipt.number, _sku, text, HmacSha256Hex(text, _key)});
    try {
        // Saved before the listener hears of it, so a payment that was reported can be reported
        // again after a restart.
        WritePurchases();
    } catch (const FileError& error) { // what it can't remember it doesn't sell
        Log::Error("The test store can't keep a purchase: {}", error.what());
        _purchases.pop_back();
        // `_sku` must still be set here, or `Refuse` would return without telling the listener.
        Refuse(eStoreFailure::Unknown);
        return;
    }
    // Emptied before the sheet slides away, so a second click during the slide buys nothing.
    _sku.clear();
    HideSheet();
    const KeptPurchase& kept = _purchases.back();
    // The strings are copied into a new `PaidPurchase` before the call, so the listener may call
    // `Confirm` from within it although that erases `kept`.
    _listener->OnPurchaseProcessed({kept.number, kept.sku, kept.receipt, kept.signature});
}

void TestStore::Refuse(eStoreFailure reason)
{
    // Takes the sku out before the listener is told, so a refusal is reported once and a `Buy`
    // made from within the callback keeps its own sku.
    if (const std::string sku = std::exchange(_sku, {}); !sku.empty()) {
        HideSheet();
        _listener->OnPurchaseFailed(sku, reason);
    }
}

void TestStore::ShowSheet(const ProductOnSale& product)
{
    _title->SetText(_localization->Text(product.title, "STORE"));
    _description->SetText(_localization->Text(product.description, "STORE"));
    _price->SetText(product.price);
    _sheet->SetActive(true);
    // Starts below the screen each time, even if the last sheet was still on its way down.
    SetShown(0);
    Slide(1, 0.25f, {});
}

void TestStore::HideSheet()
{
    // The sheet stays active until the slide ends, otherwise it would vanish at once.
    Slide(0, 0.15f, {this, [this] { _sheet->SetActive(false); }});
}

void TestStore::Slide(float to, float seconds, const Callback<void()>& onEnd)
{
    // Both directions share one slot and the earlier slide is killed, so an opening and a closing
    // never pull at `_shown` together.
    _slide.Renew(GetTweens(), Previous::Kill)
        .Append(TweenTo(*this, &TestStore::Shown, &TestStore::SetShown, to, seconds))
        .OnComplete(onEnd);
}

void TestStore::SetShown(float shown)
{
    _shown = shown;
    _dim->SetAlpha(shown);
    // Moves the panel by its own height: at 400 high, `shown` 0 gives -400, 0.25 gives -300 and 1
    // gives 0.
    _panel->Rect()->SetAnchoredPosition({0, (shown - 1) * _panel->Rect()->LocalRect().size.y});
}

} // namespace

void AddTestStoreTypes(Types& types)
{
    types.Add<TestStore>();
}

} // namespace Velmora::Store
