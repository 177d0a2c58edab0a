/*
 * Compares the shop's settings with the tables, the texts and the pictures, and hands each problem
 * as one line of text to the caller's function. The walk goes through the sections and, within
 * each, through its purchases. One Checker serves the whole walk, because it remembers the section
 * ids it has already met. A problem doesn't end the walk, so one run can report several; without
 * shop settings nothing is reported.
 */
#include "monetization/shop/ShopCheck.h"

#include <fmt/format.h>

#include <algorithm>
#include <set>

#include "data/tables/OstGameStaticModel.h"
#include "data/tables/TablesCheck.h"
#include "engine/scene/Assets.h"
#include "engine/scene/Localization.h"
#include "monetization/shop/ShopSettings.h"
#include "monetization/shop/ShopWidgets.h"

namespace Velmora::Shop {
namespace {

class Checker {
public:
    Checker(Assets& assets, const Localization& texts, const std::function<void(const std::string&)>& report)
        : _texts(texts), _report(report), _looks(UIShopSettings::GetSettings(assets))
    {
        GameData::ReadTables(assets, {"inApps", "inGames"}, _tables);
    }

    void Check(const ShopSectionData& section)
    {
        const EnumNames names = NamesOf(eShopSection{});
        // Compared as text, case included: "GEMS" passes, "Gems" doesn't. An unknown id never gets
        // into the set, so two sections with the same unknown id are each reported as unknown, not
        // as duplicates.
        if (std::ranges::none_of(names, [&](const EnumName& name) { return section.id == name.name; })) {
            Complain("{} is no section that the game knows", section.id);
        } else if (!_sections.insert(section.id).second) {
            Complain("there are two sections {}", section.id);
        }
        if (!section.sectionPrefab || !section.sectionPrefab->Get<ShopSectionWidget>()) {
            Complain("{} needs a \"sectionPrefab\" with a ShopSectionWidget", section.id);
        }
        if (!_texts.Has(section.id + "_TITLE", "SHOP")) {
            Complain("there is no text SHOP/{}_TITLE", section.id);
        }
        // Purchases are checked even if their section has problems of its own.
        for (const PurchaseData& purchase : section.purchases) {
            Check(purchase);
        }
    }

private:
    template <class... T>
    void Complain(fmt::format_string<T...> problem, const T&... values)
    {
        _report("Settings/ShopSettings: " + fmt::vformat(problem, fmt::make_format_args(values...)));
    }

    void Check(const PurchaseData& purchase)
    {
        const auto* widget =
            purchase.purchasePrefab ? purchase.purchasePrefab->Get<PurchaseWidget>() : nullptr;
        if (!widget) {
            Complain("{} needs a \"purchasePrefab\" with a PurchaseWidget", purchase.id);
            // The widget tells which table to look in, so without one the rest is left out for
            // this purchase.
            return;
        }
        // The kind of purchase comes from the prefab, not from the settings' entry; CreateModel()
        // in the shop's service chooses the table in the same way.
        const bool isForMoney = widget->Type() == Purchases::ePurchaseType::IN_APP;
        if (isForMoney ? !_tables.inApps.Has(purchase.id) : !_tables.inGames.Has(purchase.id)) {
            Complain("tables/{} has no {}", isForMoney ? "inApps" : "inGames", purchase.id);
        }
        // If the picture settings themselves are missing, each purchase that gets this far is
        // reported.
        if (!_looks || !_looks->GetPurchaseIllustration(purchase.id)) {
            Complain("{} has no picture in Settings/UIShopSettings", purchase.id);
        }
        // Chests have a menu of their own.
        if (!isForMoney && purchase.id.find("CHEST") == std::string::npos &&
            !_texts.Has(purchase.id + "_GET", "SHOP")) {
            Complain("there is no text SHOP/{}_GET", purchase.id);
        }
    }

    // Both are references to what the caller owns, so a Checker must not outlive the call that
    // made it.
    const Localization& _texts;
    const std::function<void(const std::string&)>& _report;
    std::shared_ptr<UIShopSettings> _looks;
    GameData::OstGameStaticModel _tables;
    std::set<std::string> _sections;
};

} // namespace

void CheckShop(Assets& assets, const Localization& texts,
               const std::function<void(const std::string& problem)>& report)
{
    Checker checker(assets, texts, report);
    if (const auto settings = ShopSettings::GetSettings(assets)) {
        for (const ShopSectionData& section : settings->Sections) {
            checker.Check(section);
        }
    }
}

} // namespace Velmora::Shop
