/*
 * Lets generic code read events without knowing their classes. Describe hands each member to a
 * Fields visitor under a fixed name, and NamesOf supplies the texts for the enums among them. The
 * names are part of what a visitor receives, so renaming one changes the output even though the
 * C++ member stays the same. Kinds without members of their own keep the empty Describe of IEvent.
 */
#include "telemetry/analytics/AnalyticsPorts.h"

namespace Velmora::Analytics {

// The argument's value is ignored; its type alone picks the overload. Each number must equal the
// enumerator's position, here Addition 0 and Substraction 1, so reordering the enum means changing
// this table.
EnumNames NamesOf(ResourceEvent::EType)
{
    static constexpr EnumName names[]{{"Addition", 0}, {"Substraction", 1}};
    return names;
}

EnumNames NamesOf(ErrorEvent::ESeverity)
{
    static constexpr EnumName names[]{
        {"Info", 0}, {"Warning", 1}, {"Error", 2}, {"Critical", 3}, {"Debug", 4}};
    return names;
}

EnumNames NamesOf(VideoAdEvent::VIDEO_AD_EVENT_ACTION)
{
    static constexpr EnumName names[]{{"Printed", 0},   {"Cancelled", 1}, {"Saw", 2},
                                      {"Available", 3}, {"NoVideos", 4},  {"MaxVideos", 5}};
    return names;
}

EnumNames NamesOf(VideoAdEvent::VIDEO_AD_TYPE)
{
    static constexpr EnumName names[]{{"Rewarded", 0}, {"Interstitial", 1}};
    return names;
}

void DesignEvent::Describe(Fields& fields)
{
    fields("Name", Name)("Parameters", Parameters)("Categories", Categories);
    // The field is left out when there is no value, while a value of 0 is still written, which
    // keeps the two apart.
    if (Value) {
        fields("Value", *Value);
    }
}

void ResourceEvent::Describe(Fields& fields)
{
    fields("OperationType", OperationType)("ItemType", ItemType)("ItemId", ItemId);
    fields("ResourceAmount", ResourceAmount)("ResourceType", ResourceType);
}

void ErrorEvent::Describe(Fields& fields)
{
    fields("Name", Name)("Severity", Severity)("Message", Message);
}

void BusinessEvent::Describe(Fields& fields)
{
    fields("ItemType", ItemType)("ItemId", ItemId)("Price", Price)("PriceString", PriceString);
    fields("Currency", Currency)("Screen", Screen)("Receipt", Receipt)("Signature", Signature);
}

void VideoAdEvent::Describe(Fields& fields)
{
    fields("Name", Name)("action", action)("zone", zone)("adProvider", adProvider)("adType", adType);
}

void AdImpressionEvent::Describe(Fields& fields)
{
    fields("Name", Name)("AdPlatform", AdPlatform)("AdSource", AdSource)("AdUnit", AdUnit);
    fields("AdFormat", AdFormat)("Currency", Currency)("Value", Value);
}

// AdWatchEvent and ImpressionDataAdEvent both inherit this, so their fields look alike and only
// the class distinguishes them.
void AdRevenue::Describe(Fields& fields)
{
    fields("Name", Name)("Currency", Currency)("Value", Value)("Precision", Precision);
    fields("AdNetwork", AdNetwork)("Country", Country)("IDFA", IDFA)("IDFV", IDFV);
}

void CheckoutInitiatedEvent::Describe(Fields& fields)
{
    fields("itemType", itemType)("itemId", itemId)("price", price)("currency", currency);
    fields("isPaymentInfoAvailable", isPaymentInfoAvailable);
}

void LevelAchievedEvent::Describe(Fields& fields)
{
    fields("level", level)("score", score);
}

void RateEvent::Describe(Fields& fields)
{
    // The constructor takes the maximum first: RateEvent(5, 4) is described with ratingValue 4 and
    // maxRatingValue 5.
    fields("contentId", contentId)("contentType", contentType)("ratingValue", ratingValue);
    fields("maxRatingValue", maxRatingValue);
}

void DescribedEvent::Describe(Fields& fields)
{
    fields("description", description);
}

void TutorialCompletionEvent::Describe(Fields& fields)
{
    fields("tutorialId", tutorialId)("success", success);
}

} // namespace Velmora::Analytics
