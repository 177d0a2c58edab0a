#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <vector>

#include "engine/files/OrderedMap.h"

namespace Velmora::Analytics {

/// A record of something that happened. Receivers tell the kinds apart by their exact type and keep nothing
/// after the call.
struct IEvent {
    virtual ~IEvent() = default;
    virtual void Describe(Fields&) {}
};

struct DesignEvent : IEvent {
    DesignEvent(std::string name, OrderedMap<std::string> parameters, std::vector<std::string> categories,
                std::optional<float> value)
        : Name(std::move(name)),
          Parameters(std::move(parameters)),
          Categories(std::move(categories)),
          Value(value)
    {}
    void Describe(Fields& fields) override;

    std::string Name;
    OrderedMap<std::string> Parameters;
    /// The path of the event, most general first.
    std::vector<std::string> Categories;
    /// None and 0 are two things.
    std::optional<float> Value;
};

/// Some of a currency came in or went out.
struct ResourceEvent : IEvent {
    enum class EType { Addition, Substraction };
    ResourceEvent(EType type, std::string itemType, std::string itemId, float resourceAmount,
                  std::string resourceType)
        : OperationType(type),
          ItemType(std::move(itemType)),
          ItemId(std::move(itemId)),
          ResourceAmount(resourceAmount),
          ResourceType(std::move(resourceType))
    {}
    void Describe(Fields& fields) override;

    EType OperationType;
    /// What it was earned from or spent on.
    std::string ItemType;
    std::string ItemId;
    float ResourceAmount;
    /// The currency.
    std::string ResourceType;
};
EnumNames NamesOf(ResourceEvent::EType);

struct ErrorEvent : IEvent {
    enum class ESeverity { Info, Warning, Error, Critical, Debug };
    ErrorEvent(std::string name, ESeverity severity, std::string message)
        : Name(std::move(name)), Severity(severity), Message(std::move(message))
    {}
    void Describe(Fields& fields) override;

    std::string Name;
    ESeverity Severity;
    std::string Message;
};
EnumNames NamesOf(ErrorEvent::ESeverity);

/// Something was bought for money.
struct BusinessEvent : IEvent {
    BusinessEvent(std::string itemType, std::string itemId, float price, std::string priceString,
                  std::string currency, std::string screen, std::string receipt, std::string signature)
        : ItemType(std::move(itemType)),
          ItemId(std::move(itemId)),
          Price(price),
          PriceString(std::move(priceString)),
          Currency(std::move(currency)),
          Screen(std::move(screen)),
          Receipt(std::move(receipt)),
          Signature(std::move(signature))
    {}
    void Describe(Fields& fields) override;

    std::string ItemType;
    std::string ItemId;
    float Price;
    /// As the store shows it.
    std::string PriceString;
    std::string Currency;
    /// Where in the game it was bought.
    std::string Screen;
    std::string Receipt;
    /// The store's, of the receipt.
    std::string Signature;
};

struct VideoAdEvent : IEvent {
    enum class VIDEO_AD_EVENT_ACTION { Printed, Cancelled, Saw, Available, NoVideos, MaxVideos };
    enum class VIDEO_AD_TYPE { Rewarded, Interstitial };
    VideoAdEvent(VIDEO_AD_EVENT_ACTION videoAction, std::string videoZone, std::string provider,
                 VIDEO_AD_TYPE type)
        : action(videoAction), zone(std::move(videoZone)), adProvider(std::move(provider)), adType(type)
    {}
    void Describe(Fields& fields) override;

    std::string Name = "VIDEO";
    VIDEO_AD_EVENT_ACTION action;
    /// The place in the game that offered it.
    std::string zone;
    std::string adProvider;
    VIDEO_AD_TYPE adType;
};
EnumNames NamesOf(VideoAdEvent::VIDEO_AD_EVENT_ACTION);
EnumNames NamesOf(VideoAdEvent::VIDEO_AD_TYPE);

struct AdImpressionEvent : IEvent {
    AdImpressionEvent(std::string name, std::string adPlatform, std::string adSource, std::string adUnit,
                      std::string adFormat, std::string currency, double value)
        : Name(std::move(name)),
          AdPlatform(std::move(adPlatform)),
          AdSource(std::move(adSource)),
          AdUnit(std::move(adUnit)),
          AdFormat(std::move(adFormat)),
          Currency(std::move(currency)),
          Value(value)
    {}
    void Describe(Fields& fields) override;

    std::string Name;
    std::string AdPlatform;
    std::string AdSource;
    std::string AdUnit;
    std::string AdFormat;
    std::string Currency;
    double Value;
};

/// What a shown advert earned; two kinds of event tell it.
struct AdRevenue : IEvent {
    AdRevenue(std::string name, std::string currency, double value, std::string precision,
              std::string adNetwork, std::string country, std::string idfa, std::string idfv)
        : Name(std::move(name)),
          Currency(std::move(currency)),
          Value(value),
          Precision(std::move(precision)),
          AdNetwork(std::move(adNetwork)),
          Country(std::move(country)),
          IDFA(std::move(idfa)),
          IDFV(std::move(idfv))
    {}
    void Describe(Fields& fields) override;

    std::string Name;
    std::string Currency;
    double Value;
    std::string Precision;
    std::string AdNetwork;
    std::string Country;
    std::string IDFA;
    std::string IDFV;
};
struct AdWatchEvent : AdRevenue {
    using AdRevenue::AdRevenue;
};
struct ImpressionDataAdEvent : AdRevenue {
    using AdRevenue::AdRevenue;
};

struct CheckoutInitiatedEvent : IEvent {
    CheckoutInitiatedEvent(std::string type, std::string id, float itemPrice, std::string priceCurrency)
        : itemType(std::move(type)),
          itemId(std::move(id)),
          price(itemPrice),
          currency(std::move(priceCurrency))
    {}
    void Describe(Fields& fields) override;

    std::string itemType;
    std::string itemId;
    float price;
    std::string currency;
    bool isPaymentInfoAvailable = true;
};

struct CompleteRegistrationEvent : IEvent {};
struct LoginEvent : IEvent {};
struct OpenedFromPushNotificationEvent : IEvent {};

struct LevelAchievedEvent : IEvent {
    LevelAchievedEvent(std::int32_t achievedLevel, std::int32_t achievedScore)
        : level(achievedLevel), score(achievedScore)
    {}
    void Describe(Fields& fields) override;

    std::int32_t level;
    std::int32_t score;
};

struct RateEvent : IEvent {
    RateEvent(float maximum, float rating) : ratingValue(rating), maxRatingValue(maximum) {}
    void Describe(Fields& fields) override;

    std::string contentId = "APP_RATE";
    std::string contentType = "APP_RATE";
    float ratingValue;
    float maxRatingValue;
};

/// An event that is told in one text.
struct DescribedEvent : IEvent {
    explicit DescribedEvent(std::string text) : description(std::move(text)) {}
    void Describe(Fields& fields) override;

    std::string description;
};
struct SocialInviteEvent : DescribedEvent {
    using DescribedEvent::DescribedEvent;
};
struct SocialShareEvent : DescribedEvent {
    using DescribedEvent::DescribedEvent;
};
struct AchievementUnlockedEvent : DescribedEvent {
    using DescribedEvent::DescribedEvent;
};

struct TutorialCompletionEvent : IEvent {
    explicit TutorialCompletionEvent(std::string id) : tutorialId(std::move(id)) {}
    void Describe(Fields& fields) override;

    std::string tutorialId;
    bool success = true;
};

/// Takes the reports of all features.
struct IAnalyticsProvider {
    virtual ~IAnalyticsProvider() = default;
    /// Starts the services. Both texts may be "N/A".
    virtual void Initialize(const std::string& country, const std::string& continent) = 0;
    /// Never the id that a login needs: outside services hear it.
    virtual void SetUserId(const std::string& publicId) = 0;
    virtual void SetCurrencyCode(const std::string& currencyCode) = 0;
    /// The application came back from the background.
    virtual void Resume() = 0;
    /// False when a receiver could not take the event.
    virtual bool SendEvent(const IEvent& event) = 0;
    /// Tells only the service that knows where players come from.
    virtual bool SendEventToAppsflyer(const IEvent& event) = 0;
};

} // namespace Velmora::Analytics
