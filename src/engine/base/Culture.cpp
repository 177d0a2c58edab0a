/*
 * Collects from ICU what a culture needs for numbers and dates, once, when a `Culture` is built
 * from a name. The result is an immutable `Rules` object that copies share. Numbers are then
 * written by `WriteDecimal` and dates read by `ReadDate` with these rules, while dates are written
 * by ICU with the stored pattern. A separate helper filters UTF-8 text by character class.
 */
#include "engine/base/Culture.h"

#include <unicode/decimfmt.h>
#include <unicode/dtptngen.h>
#include <unicode/locid.h>
#include <unicode/smpdtfmt.h>
#include <unicode/uchar.h>
#include <unicode/utf8.h>

#include "engine/base/DateReader.h"
#include "engine/base/Decimal.h"

namespace Velmora {

// The defaults are the invariant culture, whose name stays empty; changing one changes what
// `Culture()` writes and reads.
struct Culture::Rules {
    std::string name;
    icu::Locale locale = icu::Locale::getRoot();
    NumberMarks marks;
    icu::UnicodeString datePattern = u"MM/dd/yyyy HH:mm:ss";
    DateOrder dateOrder = DateOrder::MonthFirst;
};

namespace {

std::string ToUtf8(const icu::UnicodeString& text)
{
    std::string result;
    return text.toUTF8String(result);
}

/// With plain blanks, which players and callers know how to leave out.
std::string WithPlainBlanks(icu::UnicodeString text)
{
    text.findAndReplace(u"\u00a0", u" ");
    text.findAndReplace(u"\u202f", u" ");
    return ToUtf8(text);
}

/// Language, script and country alone, the country being the language's own when the name has none.
icu::Locale FindLocale(std::string_view name)
{
    if (name == "C" || name == "POSIX" || name.starts_with("C.")) {
        return icu::Locale::getUS();
    }
    // An empty name falls back to ICU's default locale. The copy into a string supplies the
    // closing zero that ICU needs and a string_view may lack.
    const icu::Locale named =
        name.empty() ? icu::Locale::getDefault() : icu::Locale::createCanonical(std::string(name).c_str());
    icu::Locale full = named;
    UErrorCode error = U_ZERO_ERROR;
    // Fills in the likeliest country: "es" becomes es_Latn_ES, from which only ES is used below,
    // giving "es_ES". A country in the name stays, so "es_MX" remains Mexico.
    full.addLikelySubtags(error);
    std::string id = named.getLanguage();
    // The script is taken from the name itself and not from the completed locale, so it appears
    // only where it was asked for, as in "zh_Hant". Variants and keywords are dropped.
    if (*named.getScript()) {
        id += std::string("_") + named.getScript();
    }
    return icu::Locale((id + "_" + full.getCountry()).c_str());
}

// Takes the locale by value because it sets a keyword on it; the caller's locale must keep its own
// digits.
NumberMarks FindNumberMarks(icu::Locale locale)
{
    UErrorCode error = U_ZERO_ERROR;
    // The game's numbers have the digits 0 to 9 in every culture.
    locale.setKeywordValue("numbers", "latn", error);
    // ICU calls do nothing once `error` holds a failure, so the single check further down covers
    // them all. After a failure the default marks are returned.
    const icu::DecimalFormatSymbols symbols(locale, error);
    const std::unique_ptr<icu::NumberFormat> number(icu::NumberFormat::createInstance(locale, error));
    const std::unique_ptr<icu::NumberFormat> percent(icu::NumberFormat::createPercentInstance(locale, error));
    const auto* numberRules = dynamic_cast<icu::DecimalFormat*>(number.get());
    const auto* percentRules = dynamic_cast<icu::DecimalFormat*>(percent.get());
    NumberMarks marks;
    if (U_FAILURE(error) || !numberRules || !percentRules) {
        return marks;
    }
    marks.point = ToUtf8(symbols.getConstSymbol(icu::DecimalFormatSymbols::kDecimalSeparatorSymbol));
    marks.group = ToUtf8(symbols.getConstSymbol(icu::DecimalFormatSymbols::kGroupingSeparatorSymbol));
    marks.minus = ToUtf8(symbols.getConstSymbol(icu::DecimalFormatSymbols::kMinusSignSymbol));
    marks.firstGroup = numberRules->getGroupingSize();
    marks.laterGroups = numberRules->getSecondaryGroupingSize();
    // ICU gives no second size where all groups are alike: American English has 3 and none, which
    // becomes 3 and 3. Hindi has 3 and 2, as in 12,34,567.
    if (marks.laterGroups <= 0) {
        marks.laterGroups = marks.firstGroup;
    }
    icu::UnicodeString affix;
    // Reads what surrounds the number in the culture's percentages: German has nothing before it
    // and a blank with "%" after it. `affix` can be reused because `WithPlainBlanks` works on its
    // own copy.
    marks.beforePercentage = WithPlainBlanks(percentRules->getPositivePrefix(affix));
    marks.afterPercentage = WithPlainBlanks(percentRules->getPositiveSuffix(affix));
    return marks;
}

icu::UnicodeString FindDatePattern(const icu::Locale& locale)
{
    UErrorCode error = U_ZERO_ERROR;
    const std::unique_ptr<icu::DateTimePatternGenerator> generator(
        icu::DateTimePatternGenerator::createInstance(locale, error));
    // "j" stands for the hour as the locale prefers it, so the pattern gets either 24 hours or 12
    // with a day period. Without a generator the pattern is empty.
    return generator ? generator->getBestPattern(u"yMdjms", error) : icu::UnicodeString();
}

DateOrder FindOrder(const icu::UnicodeString& pattern)
{
    const int day = pattern.indexOf(u'd');
    const int month = pattern.indexOf(u'M');
    // Only the first "d" and "M" count: "d.M.y" is day first, "M/d/y" month first. "y/M/d" gives
    // month first, too, and so does an empty pattern, where both positions are -1.
    return day < month ? DateOrder::DayFirst : DateOrder::MonthFirst;
}

} // namespace

Culture::Culture()
{
    // One object serves all invariant cultures, so default construction costs only a shared
    // pointer.
    static const std::shared_ptr<const Rules> invariant = std::make_shared<Rules>();
    _rules = invariant;
}

Culture::Culture(std::string_view name)
{
    auto rules = std::make_shared<Rules>();
    rules->locale = FindLocale(name);
    UErrorCode error = U_ZERO_ERROR;
    rules->name = rules->locale.toLanguageTag<std::string>(error);
    rules->marks = FindNumberMarks(rules->locale);
    // The pattern has to be set before the order, which is read from it.
    rules->datePattern = FindDatePattern(rules->locale);
    rules->dateOrder = FindOrder(rules->datePattern);
    _rules = std::move(rules);
}

std::optional<Culture> Culture::OfLanguage(std::string_view englishName)
{
    // Goes through ICU's language codes and compares English names exactly, case included. The
    // bare code carries no country, so `FindLocale` adds the likeliest: "Spanish" finds "es" and
    // ends as es-ES.
    for (const char* const* code = icu::Locale::getISOLanguages(); *code; ++code) {
        icu::UnicodeString name;
        if (ToUtf8(icu::Locale(*code).getDisplayLanguage(icu::Locale::getEnglish(), name)) == englishName) {
            return Culture(*code);
        }
    }
    return std::nullopt;
}

const std::string& Culture::Name() const
{
    return _rules->name;
}

std::string Culture::FormatDecimal(std::string_view number, std::string_view format) const
{
    return WriteDecimal(number, format, _rules->marks);
}

std::string Culture::FormatDate(std::int64_t seconds) const
{
    UErrorCode error = U_ZERO_ERROR;
    icu::SimpleDateFormat format(_rules->datePattern, _rules->locale, error);
    // The seconds already contain the shift to the clock being shown; any zone but GMT would shift
    // them a second time.
    format.setTimeZone(*icu::TimeZone::getGMT());
    icu::UnicodeString text;
    // ICU counts milliseconds in a double, so the cast comes before the multiplication, which then
    // cannot overflow an integer.
    return WithPlainBlanks(format.format(static_cast<UDate>(seconds) * 1000, text));
}

std::optional<std::int64_t> Culture::ParseDate(std::string_view text, std::chrono::seconds offset) const
{
    return ReadDate(text, _rules->dateOrder, offset);
}

Cultures::Cultures(std::string_view deviceCulture, std::string_view deviceLanguage)
    : _current(deviceCulture), _deviceLanguage(Culture::OfLanguage(deviceLanguage).value_or(_current))
{}

std::string OnlyLettersAndDigits(std::string_view text, std::string_view otherKept)
{
    std::string kept;
    const auto length = static_cast<std::int32_t>(text.size());
    for (std::int32_t i = 0; i < length;) {
        const std::int32_t begin = i;
        UChar32 character = 0;
        // Moves `i` behind the character and yields a negative value for malformed UTF-8, which
        // the test below then drops.
        U8_NEXT(text.data(), i, length, character);
        const std::string_view bytes =
            text.substr(static_cast<std::size_t>(begin), static_cast<std::size_t>(i - begin));
        // Looks for the whole byte sequence of the character, so kept characters may be longer
        // than one byte. With "-" kept, "a-b c!" becomes "a-bc".
        if (character >= 0 && (u_isalnum(character) || otherKept.find(bytes) != otherKept.npos)) {
            kept += bytes;
        }
    }
    return kept;
}

} // namespace Velmora
