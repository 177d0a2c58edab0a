/*
 * Tests the purse without a game, with one object standing in for its tables, its listener and the
 * premium accounts. Events and answers are written into one journal, so a single string shows what
 * happened, how often and in which order. Money and blueprints are kept by the system itself,
 * while the balance of gems is asked from the accounts. The tests cover single deeds, the running
 * totals and what goes into a save.
 */
#include <gtest/gtest.h>

#include "economy/currencies/CurrenciesSystem.h"
#include "engine/base/Container.h"
#include "engine/base/Log.h"

namespace Velmora::Currencies {
namespace {

/// Tables, header and server of the purse.
struct Neighbours : ICurrencyRepository, ICurrencyEventListener, IPremiumAccounts {
    std::vector<CurrencyStaticModel> GetCurrenciesStaticModel() override
    {
        // Each row holds the name, the amount at the beginning and whether the server keeps the
        // balance.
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
    // Accepts every change, even one that would lead below zero, so a refusal seen in the tests
    // comes from the currency system itself.
    bool Change(const std::string&, int amount) override
    {
        gems += amount;
        return true;
    }
    void Purchase(const std::string&, int, const PurchaseSaveModel&, const Callback<void(bool)>&) override {}
    void Settle(const Callback<void()>&) override {}
    std::vector<PremiumChangeSaveModel> GeneratePersistentData() override { return {}; }
    void LoadPersistentData(const std::vector<PremiumChangeSaveModel>&) override {}

    std::string journal;
    int gems = 9;
};

class CurrenciesSystemTest : public ::testing::Test {
protected:
    CurrenciesSystemTest()
    {
        container.Instance<Neighbours, ICurrencyRepository, ICurrencyEventListener, IPremiumAccounts>(
            neighbours);
        // The system has to get its neighbours before Initialize, which needs the list of
        // currencies from them.
        container.Inject(currencies);
        currencies.Initialize();
    }
    // Empties the journal while reading it, so each check sees only what came after the last one.
    std::string Take() { return std::exchange(neighbours.journal, {}); }
    // Returns the events of one deed followed by its answer. A second answer or a missing one
    // would show in the string.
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

    // Declared first and so destroyed last: the container and the system refer to this object and
    // do not own a copy.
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
    // The cases build on each other, beginning with 50 money and 9 gems. Spending 151 of 150 takes
    // nothing at all, while exactly 150 is allowed. Gems are cut to whole numbers: 2.7 adds 2 and
    // makes 11, and 2.9 takes 2 and makes 9. Negative amounts and NaN are refused without an
    // event.
    for (const Case& c :
         {Case{false, "money", 100, "+100 money 150; done", 150}, Case{true, "money", 151, "refused", 150},
          Case{true, "money", -5, "refused", 150}, Case{true, "money", noNumber, "refused", 150},
          Case{false, "money", noNumber, "refused", 150}, Case{true, "money", 150, "-150 money 0; done", 0},
          Case{false, "gems", 2.7, "+2 gems 11; done", 11}, Case{true, "gems", -3, "refused", 11},
          Case{true, "gems", 12, "refused", 11}, Case{true, "gems", 2.9, "-2 gems 9; done", 9}}) {
        EXPECT_EQ(Do(c.isSpending, c.currency, c.amount), c.journal) << c.currency << " " << c.amount;
        EXPECT_EQ(currencies.GetAmount(c.currency), c.balance) << c.currency << " " << c.amount;
    }
    // The amount asked for is cut to whole gems as well, so 9.9 counts as 9. An unknown currency
    // is not enough even for 0.
    EXPECT_TRUE(currencies.HasEnough("gems", 9.9));
    EXPECT_FALSE(currencies.HasEnough("gems", 10));
    EXPECT_FALSE(currencies.HasEnough("gems", noNumber));
    EXPECT_FALSE(currencies.HasEnough("shells", 0));
}

TEST_F(CurrenciesSystemTest, TheBooksSayWhatEverCame)
{
    const auto books = [&](const char* currency) {
        const CurrencySaveModel all = currencies.GetAmounts(currency);
        return std::vector{all.amount, all.amountPending, all.accumulatedAmount, all.lifetimeAmount};
    };
    Do(false, "money", 20);
    currencies.SetAmountPending("money", 3);
    // The 50 from the beginning are part of the balance but not of the two totals, which count
    // only the 20 that were added.
    EXPECT_EQ(books("money"), (std::vector<double>{70, 3, 20, 20}));
    // Setting an amount replaces the balance of 70, yet it is reported and counted as income: both
    // totals grow from 20 to 28. The two invalid values after it change nothing.
    currencies.SetAmount("money", 8, "gift");
    EXPECT_EQ(Take(), "+8 money 8; ");
    currencies.SetAmount("money", -8, "gift");
    currencies.SetAmount("money", std::nan(""), "gift");
    EXPECT_EQ(books("money"), (std::vector<double>{8, 3, 28, 28}));
    // A reset clears the balance, the pending amount and the accumulated total, but the lifetime
    // total survives.
    currencies.ResetCurrency("money");
    EXPECT_EQ(books("money"), (std::vector<double>{0, 0, 0, 28}));
    currencies.ResetCurrency("gems");
    EXPECT_EQ(currencies.GetAmount("gems"), 9) << "the server keeps them";
    EXPECT_EQ(books("gems"), (std::vector<double>{0, 0, 0, 0}));
}

TEST_F(CurrenciesSystemTest, ASaveKeepsWhatTheServerDoesNot)
{
    Do(false, "money", 20);
    CurrenciesSystemPersistentData data = currencies.GeneratePersistentData();
    // Only money and blueprints are saved, since the gems belong to the server.
    ASSERT_EQ(data.models.size(), 2u);
    EXPECT_EQ(data.models[0].amount, 70);
    EXPECT_EQ(data.models[0].lifetimeAmount, 20);
    // The loaded list is in another order and names an unknown currency, so entries have to be
    // matched by name and strangers skipped.
    data.models = {{"shells", 7}, {"money", 5}, {"blueprints", std::numeric_limits<double>::infinity()}};
    currencies.LoadPersistentData(data);
    EXPECT_EQ(currencies.GetAmount("money"), 5);
    EXPECT_EQ(currencies.GetAmount("blueprints"), 0) << "such an amount makes no sense";
    currencies.ResetToInitial("money");
    EXPECT_EQ(currencies.GetAmount("money"), 50);
}

} // namespace
} // namespace Velmora::Currencies
