#pragma once

#include <deque>
#include <optional>

#include "engine/base/Container.h"
#include "engine/base/Crypto.h"
#include "engine/files/Json.h"
#include "engine/scene/Component.h"
#include "monetization/store/StorePorts.h"
#include "monetization/store/StoreReceipt.h"

namespace Velmora {

/// A store that answers as the test has planned, each time after so many seconds of the game. Without a plan
/// it sells at once. It keeps what it has sold until that is confirmed.
class ScriptedStore : public Component, public Store::IDeviceStore {
public:
    struct Answer {
        /// None sells.
        std::optional<Store::eStoreFailure> failure;
        float seconds = 0;
    };

    std::deque<Answer> answers;
    std::vector<Store::NativeInApp> products;
    std::vector<Store::PaidPurchase> open;
    int asked = 0;

    void Inject(Container& container) override { _key = Store::KeyOfStore(container.Get<Secrets>()); }
    void Open(Store::IDeviceStoreListener& listener) override
    {
        _listener = &listener;
        listener.OnStoreInitialized(products);
        for (const Store::PaidPurchase& purchase : open) {
            listener.OnPurchaseProcessed(purchase);
        }
    }
    void Buy(const std::string& sku) override
    {
        ++asked;
        _sku = sku;
        _answer = answers.empty() ? Answer() : answers.front();
        if (!answers.empty()) {
            answers.pop_front();
        }
    }
    void Confirm(const std::string& number) override
    {
        std::erase_if(open, [&](const Store::PaidPurchase& purchase) { return purchase.number == number; });
    }
    void OnUpdate(float deltaTime) override
    {
        if (_answer && (_answer->seconds -= deltaTime) <= 0) {
            const Answer answer = *std::exchange(_answer, std::nullopt);
            if (answer.failure) {
                _listener->OnPurchaseFailed(_sku, *answer.failure);
            } else {
                open.push_back(Sell(_sku));
                _listener->OnPurchaseProcessed(open.back());
            }
        }
    }
    /// Paid and signed, but not reported.
    Store::PaidPurchase Sell(const std::string& sku) const
    {
        const Store::Receipt receipt{ToHex(UnguessableBytes(8)), sku, 1, 0.99, "USD"};
        const std::string text = WriteJson(receipt);
        return {receipt.number, sku, text, HmacSha256Hex(text, _key)};
    }

private:
    std::string _key;
    std::string _sku;
    std::optional<Answer> _answer;
    Store::IDeviceStoreListener* _listener = nullptr;
};

} // namespace Velmora
