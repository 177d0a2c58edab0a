#include <gtest/gtest.h>

#include <cmath>

#include "economy/currencies/CurrenciesSystem.h"
#include "engine/base/Container.h"
#include "engine/base/Log.h"

namespace Velmora::Currencies {
namespace {

/// Tables, header and server of the purse.
struct Neighbours : ICurrencyRepository, ICurrencyEventListener, IPremiumAccounts {
    std::vector<CurrencyStaticModel> GetCurrenciesStaticModel() override
    {
        return {{"money", 50, false}, {"gems", 0, true}, {"blueprints", 0, false}};
    }
    void OnAmountAdded(double delta, double total, const std::string& type, const std::string&) override
    {
        journal += fmt::format("+{} {} {}; ", delta, type, total);
    }
    void OnAmountSpent(double delta, double total, const std::string& type, const std::string&) override
    {
        journal += fmt::format("-{} {} {}; ", delta, type, total);
    }
    int GetAmount(const std::string&) const override { return gems; }
    void Add(const std::string&, int amount, const std::string&, Callback<void()> onSuccess,
             Callback<void()>) override
    {
        journal += fmt::format("server +{}; ", amount);
        onSuccess();
    }
    void Spend(const std::string&, int amount, const std::string&, Callback<void()>,
               Callback<void()> onError) override
    {
        journal += fmt::format("server -{}; ", amount);
        onError();
    }

    std::string journal;
    int gems = 9;
};

class CurrenciesSystemTest : public ::testing::Test {
protected:
    CurrenciesSystemTest()
    {
        container.Instance<Neighbours, ICurrencyRepository, ICurrencyEventListener, IPremiumAccounts>(
            neighbours);
        container.Inject(currencies);
        currencies.Initialize();
    }
    std::string Take() { return std::exchange(neighbours.journal, {}); }
    std::string Do(bool isSpending, const std::string& currency, double amount)
    {
        const Callback<void()> onSuccess([this] { neighbours.journal += "done"; });
        const Callback<void()> onError([this] { neighbours.journal += "refused"; });
        if (isSpending) {
            currencies.Spend(currency, amount, {}, onSuccess, onError);
        } else {
            currencies.Add(currency, amount, {}, onSuccess, onError);
        }
        return Take();
    }

    Neighbours neighbours;
    Container container;
    CurrenciesSystem currencies;
};

TEST_F(CurrenciesSystemTest, EveryDeedIsAnsweredOnceAndChangesAllOrNothing)
{
    const double noNumber = std::nan("");
    struct Case {
        bool isSpending;
        const char* currency;
        double amount;
        const char* journal;
        double balance;
    };
    for (const Case& c :
         {Case{false, "money", 100, "+100 money 150; done", 150}, Case{true, "money", 151, "refused", 150},
          Case{true, "money", -5, "refused", 150}, Case{true, "money", noNumber, "refused", 150},
          Case{false, "money", noNumber, "refused", 150}, Case{true, "money", 150, "-150 money 0; done", 0},
          Case{false, "gems", 2.7, "server +2; +2 gems 9; done", 9},
          Case{false, "gems", 1e20, "server +2147483647; +2147483647 gems 9; done", 9},
          Case{true, "gems", -3, "refused", 9}, Case{true, "gems", 3, "server -3; refused", 9}}) {
        EXPECT_EQ(Do(c.isSpending, c.currency, c.amount), c.journal) << c.currency << " " << c.amount;
        EXPECT_EQ(currencies.GetAmount(c.currency), c.balance) << c.currency << " " << c.amount;
    }
    EXPECT_TRUE(currencies.HasEnough("gems", 9.9));
    EXPECT_FALSE(currencies.HasEnough("gems", 10));
    EXPECT_FALSE(currencies.HasEnough("gems", noNumber));
    EXPECT_FALSE(currencies.HasEnough("shells", 0));
}

TEST_F(CurrenciesSystemTest, ASaveKeepsWhatTheServerDoesNot)
{
    Do(false, "money", 20);
    CurrenciesSystemPersistentData data = currencies.GeneratePersistentData();
    ASSERT_EQ(data.models.size(), 2u);
    EXPECT_EQ(data.models[0].amount, 70);
    EXPECT_EQ(data.models[0].lifetimeAmount, 20);
    data.models = {{"money", 5}, {"shells", 7}};
    currencies.LoadPersistentData(data);
    EXPECT_EQ(currencies.GetAmount("money"), 5);
    currencies.ResetToInitial("money");
    EXPECT_EQ(currencies.GetAmount("money"), 50);
}

} // namespace
} // namespace Velmora::Currencies
