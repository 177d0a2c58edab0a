#pragma once

#include <string>
#include <string_view>

#include "ui/framework/NumberFormatPorts.h"

namespace Velmora {

class Cultures;
class Localization;

/// "1.23" and "B".
struct ShortAmount {
    std::string number;
    std::string unit;
};

/// Writes the game's amounts, which grow without bound: in full below 100,000, then with a unit.
class UnitUtils : public UI::INumberFormatService {
public:
    explicit UnitUtils(const Cultures& cultures) : _cultures(cultures) {}

    ShortAmount ToShortUnit(double value) const;
    ShortAmount ToShortNoDecimalsUnit(double value) const;
    /// "1.23 B". An amount without a unit ends in a space.
    std::string ToUnitReadableValue(double value) const;
    std::string ToUnitReadableValueNoDecimals(double value) const;
    /// The short name of 1000^index: "", "K", "M", ..., "AY".
    static std::string_view GetUnitShortName(int index);

    std::string ToResourceValue(double amount, const std::string& resourceId) const override;
    std::string ToNarrowValue(double amount) const override;

private:
    const Cultures& _cultures;
};

/// Writes the contents of offers: in full below 100,000,000, then without decimals and with the units of the
/// numbers' English names.
class ExtensionsUtil {
public:
    ExtensionsUtil(const Cultures& cultures, const Localization& localization)
        : _cultures(cultures), _localization(localization)
    {}

    ShortAmount ToShortNoDecimalsUnit(double value) const;

private:
    const Cultures& _cultures;
    const Localization& _localization;
};

} // namespace Velmora
