#include "monetization/offers/OffersSystem.h"

#include <algorithm>
#include <limits>

#include "data/tables/OstGameStaticModel.h"
#include "engine/base/Clock.h"
#include "engine/base/Container.h"
#include "engine/base/Culture.h"
#include "engine/base/InvariantText.h"
#include "monetization/offers/OffersPersistence.h"
#include "server/clock/ServerClockPorts.h"

namespace Velmora::Offers {
namespace {

std::int32_t ToTimestamp(std::int64_t seconds)
{
    using Limits = std::numeric_limits<std::int32_t>;
    return static_cast<std::int32_t>(std::clamp<std::int64_t>(seconds, Limits::min(), Limits::max()));
}

std::string_view Trimmed(std::string_view text)
{
    constexpr std::string_view blanks = " \t\r\n\f\v";
    const std::size_t first = text.find_first_not_of(blanks);
    return first == text.npos ? "" : text.substr(first, text.find_last_not_of(blanks) + 1 - first);
}

std::optional<std::int32_t> NumberOf(const OfferCondition& condition)
{
    if (condition.Key == "START_DATE") {
        const auto date = Culture().ParseDate(condition.Value, std::chrono::seconds(0));
        return date ? std::optional(ToTimestamp(*date)) : std::nullopt;
    }
    const auto number = condition.Key == "LEVEL" ? ParseWhole(condition.Value) : std::nullopt;
    return number && *number == ToTimestamp(*number) ? std::optional(ToTimestamp(*number)) : std::nullopt;
}

OfferCondition* FindCondition(std::vector<OfferCondition>& conditions, std::string_view key)
{
    const auto found = std::ranges::find_if(
        conditions, [&](const OfferCondition& other) { return ToUpper(other.Key) == ToUpper(key); });
    return found == conditions.end() ? nullptr : &*found;
}

/// "LEVEL=2; START_DATE=01/01/2025": pieces that are no pair don't count, and of two with one key the later.
std::vector<OfferCondition> ParseConditions(std::string_view text)
{
    std::vector<OfferCondition> conditions;
    while (!text.empty()) {
        std::string_view piece = text.substr(0, text.find(';'));
        text.remove_prefix(std::min(piece.size() + 1, text.size()));
        piece.remove_prefix(std::min(piece.find_first_not_of('='), piece.size()));
        const std::size_t end = std::min(piece.find('='), piece.size());
        const std::string_view key = Trimmed(piece.substr(0, end));
        const std::size_t begin = std::min(piece.find_first_not_of('=', end), piece.size());
        const std::string_view value = Trimmed(piece.substr(begin));
        if (key.empty() || value.empty()) {
            continue;
        }
        OfferCondition* condition = FindCondition(conditions, key);
        if (!condition) {
            condition = &conditions.emplace_back();
            condition->Key = key;
        }
        condition->Value = value;
        condition->Number = NumberOf(*condition);
    }
    return conditions;
}

} // namespace

// ---- one offer

OfferModel::OfferModel(const GameData::GameOfferStaticModel& record)
    : StaticModel(&record),
      Type(record.type),
      PurchaseType(record.purchase_type),
      Conditions(ParseConditions(record.conditions))
{}

const std::string& OfferModel::Id() const
{
    return StaticModel->id;
}

bool OfferModel::HasUnlimitedPurchases() const
{
    return StaticModel->purchase_limit == 0;
}

bool OfferModel::HasReachedPurchaseLimit() const
{
    return !HasUnlimitedPurchases() && PurchasesCount >= StaticModel->purchase_limit;
}

/// The life of one offer.
class OffersSystem::OfferController : public Tracked, public IOfferController {
public:
    OfferController(const GameData::GameOfferStaticModel& record, const OffersSystem& system)
        : _model(record), _system(system)
    {
        // The place of the rhythm is meant for the player's day: four in the afternoon is four for everybody.
        const OfferCondition* start = FindCondition(_model.Conditions, "START_DATE");
        if (start && _model.Type == eOfferType::FREQUENT) {
            static const Culture dayFirst("es-ES");
            _start = ToTimestamp(dayFirst.ParseDate(start->Value, system._clock->UtcOffset()).value_or(0));
        }
    }
    const OfferModel& Model() const override { return _model; }
    bool CanPurchase() const override { return _model.IsActive && !_model.HasReachedPurchaseLimit(); }
    void Tick(float deltaTime) override;

    void Purchase();
    void OnPurchased();
    OfferPersistentModel Save() const;
    void Load(const OfferPersistentModel& saved);

private:
    bool MayActivate() const;
    void Activate(double duration);
    void Deactivate();
    /// So many seconds ago.
    void FinalizeCycle(double ago = 0);
    std::int32_t NextCycleStart(double ago = 0) const;

    OfferModel _model;
    const OffersSystem& _system;
    /// When a frequent offer was there for the first time; 0 when nobody says.
    std::int32_t _start = 0;
};

void OffersSystem::OfferController::Tick(float deltaTime)
{
    if (_model.HasReachedPurchaseLimit()) {
        FinalizeCycle();
        return;
    }
    if (_model.IsActive) {
        if (_model.Type == eOfferType::PERMANENT) {
            return;
        }
        _model.RemainingDuration -= deltaTime;
        if (_model.RemainingDuration <= 0) {
            // It may have run out while nobody played: what came after that must not be missed, or who plays
            // once a day would see a daily offer every other day.
            FinalizeCycle(-_model.RemainingDuration);
            _system._eventsEmitter->EmitOfferExpired(_model);
        }
    } else if (MayActivate()) {
        Activate(_model.StaticModel->duration);
        _system._eventsEmitter->EmitOfferStarted(_model);
    }
}

bool OffersSystem::OfferController::MayActivate() const
{
    // A frequent offer that has been there comes back whatever has become of its conditions.
    if (_model.HasBeenShown && _model.Type != eOfferType::PERMANENT) {
        return _model.Type == eOfferType::FREQUENT &&
               _system._timeProvider->Time() >= _model.NextAvailableTimestamp;
    }
    return _system._conditionsService->AreConditionsSatisfied(_model);
}

void OffersSystem::OfferController::Activate(double duration)
{
    _model.RemainingDuration = duration;
    _model.IsActive = true;
    _model.HasBeenShown = true;
}

void OffersSystem::OfferController::Deactivate()
{
    _model.IsActive = false;
    _model.RemainingDuration = 0;
}

void OffersSystem::OfferController::FinalizeCycle(double ago)
{
    Deactivate();
    if (_model.Type == eOfferType::FREQUENT) {
        _model.PurchasesCount = 0;
        _model.NextAvailableTimestamp = NextCycleStart(ago);
    }
}

std::int32_t OffersSystem::OfferController::NextCycleStart(double ago) const
{
    const std::int64_t now = _system._timeProvider->Time() - static_cast<std::int64_t>(ago);
    const std::int64_t frequency = _model.StaticModel->frequency;
    if (frequency <= 0) {
        return ToTimestamp(now);
    }
    if (_start <= 0) {
        return ToTimestamp(now + frequency);
    }
    return ToTimestamp(now < _start ? _start : _start + frequency * ((now - _start) / frequency + 1));
}

void OffersSystem::OfferController::Purchase()
{
    _system._purchaseService->Purchase(
        _model, {this, [this] { OnPurchased(); }},
        {this, [this] { _system._eventsEmitter->EmitOfferPurchasedError(_model); }});
}

void OffersSystem::OfferController::OnPurchased()
{
    ++_model.PurchasesCount;
    FinalizeCycle();
    _system._eventsEmitter->EmitOfferPurchased(_model);
}

OfferPersistentModel OffersSystem::OfferController::Save() const
{
    return {_model.Id(),           _model.IsActive,     static_cast<float>(_model.RemainingDuration),
            _model.PurchasesCount, _model.HasBeenShown, _model.NextAvailableTimestamp};
}

void OffersSystem::OfferController::Load(const OfferPersistentModel& saved)
{
    _model.PurchasesCount = saved.purchasesCount;
    _model.HasBeenShown = saved.hasBeenShown || saved.isActive || saved.purchasesCount > 0;
    _model.NextAvailableTimestamp = saved.nextAvailableTimestamp;
    if (saved.isActive && !_model.HasReachedPurchaseLimit()) {
        Activate(saved.remainingDuration);
    } else {
        Deactivate();
    }
    if (_model.Type == eOfferType::FREQUENT && _model.HasBeenShown) {
        const std::int32_t latest = NextCycleStart();
        const bool isKnown = saved.nextAvailableTimestamp != 0;
        // Anything later was noted while the clock ran ahead.
        _model.NextAvailableTimestamp = isKnown ? std::min(saved.nextAvailableTimestamp, latest) : latest;
    }
}

// ---- all of them

OffersSystem::OffersSystem() = default;
OffersSystem::~OffersSystem() = default;

void OffersSystem::Inject(Container& container)
{
    container.Fill(_clock, _gameStaticModel, _conditionsService, _purchaseService, _eventsEmitter,
                   _timeProvider);
}

void OffersSystem::Initialize()
{
    Dispose();
    for (const auto& [id, record] : _gameStaticModel->offers) {
        _offers.push_back(_controllers.emplace_back(std::make_unique<OfferController>(*record, *this)).get());
    }
    _purchaseService->SubscribeToLatePurchases({this, &OffersSystem::OnPurchasedLate});
}

void OffersSystem::Dispose()
{
    _purchaseService->UnsubscribeFromLatePurchases({this, &OffersSystem::OnPurchasedLate});
    _offers.clear();
    _controllers.clear();
}

void OffersSystem::Tick(float deltaTime)
{
    for (IOfferController* offer : _offers) {
        offer->Tick(deltaTime);
    }
}

OffersSystem::OfferController* OffersSystem::FindOffer(const std::string& offerId) const
{
    const auto found =
        std::ranges::find_if(_controllers, [&](const auto& offer) { return offer->Model().Id() == offerId; });
    return found == _controllers.end() ? nullptr : found->get();
}

IOfferController* OffersSystem::Find(const std::string& offerId) const
{
    return FindOffer(offerId);
}

bool OffersSystem::Purchase(const std::string& offerId)
{
    OfferController* offer = FindOffer(offerId);
    if (!offer || !offer->CanPurchase()) {
        return false;
    }
    offer->Purchase();
    return true;
}

void OffersSystem::OnPurchasedLate(const std::string& purchaseId)
{
    for (const auto& offer : _controllers) {
        if (offer->Model().StaticModel->purchase_id == purchaseId) {
            offer->OnPurchased();
        }
    }
}

OffersSystemPersistentData OffersSystem::GeneratePersistentData() const
{
    OffersSystemPersistentData data;
    for (const auto& offer : _controllers) {
        data.models.push_back(offer->Save());
    }
    return data;
}

void OffersSystem::LoadPersistentData(const OffersSystemPersistentData& data)
{
    for (const OfferPersistentModel& saved : data.models) {
        if (OfferController* offer = FindOffer(saved.id)) {
            offer->Load(saved);
        }
    }
}

} // namespace Velmora::Offers
