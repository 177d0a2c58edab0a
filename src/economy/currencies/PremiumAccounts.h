#pragma once

#include "economy/currencies/CurrenciesPersistence.h"
#include "economy/currencies/CurrenciesPorts.h"
#include "engine/base/Container.h"

namespace Velmora::Server {
class CallBase;
class CallFactory;
class UserModel;
} // namespace Velmora::Server

namespace Velmora::Currencies {

/// Premium currencies as the server keeps them, together with what it has yet to hear: one change after the
/// other, so that gems which are owed arrive before those that are spent.
class PremiumAccounts : public IPremiumAccounts, public ITickable, public Tracked {
public:
    void Inject(Container& container);

    int GetAmount(const std::string& currency) const override;
    void Change(const std::string& currency, int amount) override;
    std::vector<PremiumChangeSaveModel> GeneratePersistentData() override;
    void LoadPersistentData(const std::vector<PremiumChangeSaveModel>& changes) override;
    void Tick(float deltaTime) override;

private:
    template <class Call>
    void Send(const PremiumChangeSaveModel& change, int amount);
    void OnRefused(const Server::CallBase& call);
    void DropFirst();

    Server::CallFactory* _callFactory = nullptr;
    Server::UserModel* _player = nullptr;
    std::vector<PremiumChangeSaveModel> _changes;
    /// How many of them stand in a save. The others may yet be undone, together with what they were for.
    std::size_t _saved = 0;
    bool _isUnderWay = false;
    float _pause = 0;
};

} // namespace Velmora::Currencies
