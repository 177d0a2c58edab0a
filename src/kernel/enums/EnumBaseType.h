#pragma once

#include <span>
#include <string>
#include <string_view>
#include <typeinfo>
#include <vector>

namespace Velmora {

/// A member of an enumeration whose members are objects, told apart by a number and found by name. Such an
/// enumeration lists them:
///
///     class StatType : public EnumBaseType {
///     public:
///         static const StatType NONE, HP;
///         static std::span<const StatType* const> Members();
///         static const StatType& GetDefaultValue() { return NONE; } // for unknown names
///     };
class EnumBaseType {
public:
    const int Value;
    /// In capitals.
    const std::string Name;

    bool operator==(const EnumBaseType& other) const { return Value == other.Value; }
    /// Sorting by it puts higher numbers first.
    int CompareTo(const EnumBaseType& other) const { return other.Value - Value; }

    /// However it is written, with blanks around it. An unknown name is logged.
    template <class T>
    static const T& Parse(std::string_view name)
    {
        const std::string wanted = Tidy(name);
        for (const T* member : T::Members()) {
            if (member->Name == wanted) {
                return *member;
            }
        }
        ReportUnknown(name, typeid(T));
        return T::GetDefaultValue();
    }
    template <class T>
    static std::vector<const T*> Parse(const std::vector<std::string>& names)
    {
        std::vector<const T*> members;
        for (const std::string& name : names) {
            members.push_back(&Parse<T>(name));
        }
        return members;
    }

protected:
    explicit EnumBaseType(std::string_view name);

private:
    static std::string Tidy(std::string_view name);
    static void ReportUnknown(std::string_view name, const std::type_info& type);
};

} // namespace Velmora
