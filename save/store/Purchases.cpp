#include "save/store/Purchases.h"

#include <algorithm>

#include "content/Package.h"
#include "content/store/Money.h"
#include "engine/base/Base64.h"
#include "engine/base/Format.h"
#include "engine/base/Log.h"
#include "engine/base/RandomStream.h"
#include "framework/Events.h"
#include "framework/UnbiasedTime.h"
#include "framework/storage/StoredList.h"
#include "save/DatasaveManager.h"
#include "save/Loot.h"
#include "save/Search.h"
#include "save/events/EventPeriods.h"
#include "save/player/General.h"
#include "save/store/EventPeriodChange.h"
#include "save/store/OrderPayload.h"
#include "save/store/PurchaseEvent.h"

namespace {
const StoredList<Payment> paymentList("Purchases");  // all orders and payments of this device

// Returns the ID of a hero, or the amount of any other reward.
int GetHeroIdOrAmount(const LootData& reward) {
    const CurrencyData* currency = reward.AsCurrency();
    return int(currency ? currency->Value : reward.GetIdOrAmount());
}

void SetHeroIdOrAmount(LootData& reward, int heroIdOrAmount) {
    if (auto* currency = std::get_if<CurrencyData>(&reward.Data)) currency->Value = heroIdOrAmount;
    if (auto* number = std::get_if<int64_t>(&reward.Data)) *number = heroIdOrAmount;
}

// Returns what the shop currently offers for a product. Returns nullopt if no table contains the product.
std::optional<PurchaseProcess> FindCurrentOffer(const std::string& productId) {
    return PurchaseProcessFactory::CreateReward(productId);
}

// Whether the first reward can change between order and payment. This applies to the banner's hero, the content of the
// piggy bank, and doubled diamonds.
bool CanRewardChange(const Payment& payment) {
    if (payment.PromisedRewards.empty()) return false;
    const bool isHero = payment.PromisedRewards[0].Type == LootType::Hero;
    return isHero || payment.IsDoubled || FindCurrentOffer(payment.Product)->CanRewardGrowUntilPaid;
}

// Sets the hero or the amount in the first reward to the value that the player saw when ordering, see
// OrderPayload::ShownReward.
void ApplyShownReward(std::vector<LootData>& rewards, int shownHeroIdOrAmount) {
    const bool couldRewardChange = shownHeroIdOrAmount > 0;
    if (couldRewardChange && !rewards.empty()) SetHeroIdOrAmount(rewards[0], shownHeroIdOrAmount);
}

// Multiplies the amount of diamonds by 2. `rewards` are the rewards of a diamond product, which contains nothing else.
void DoubleDiamonds(std::vector<LootData>& rewards) { rewards[0].Pow(2); }

// Returns the rewards that the player saw when ordering. `currentRewards` are the rewards that the product contains
// now. The order text contains the differences, see OrderPayload. If the payment has no order text, returns the rewards
// that the shop would show now.
std::vector<LootData> GetPromisedRewards(const Payment& payment, const std::vector<LootData>& currentRewards) {
    std::vector<LootData> promisedRewards = currentRewards;
    OrderPayload order;
    const bool hasOrderText = FromText(payment.Order, order);
    if (hasOrderText) {
        ApplyShownReward(promisedRewards, order.ShownReward);
        return promisedRewards;
    }
    const bool areDiamondsDoubled = !payment.IsFromGiftCode() && Purchases::IsFirstGemPurchase(payment.Product);
    if (areDiamondsDoubled) DoubleDiamonds(promisedRewards);
    return promisedRewards;
}

void SetPromisedRewards(Payment& payment) {
    const std::optional<PurchaseProcess> currentOffer = FindCurrentOffer(payment.Product);
    if (!currentOffer) return;
    payment.PromisedRewards = GetPromisedRewards(payment, currentOffer->Reward);
    // The amount of diamonds in a product only changes if they are doubled.
    const bool isDiamondPurchase = FindProductRow(Base::Gem, payment.Product);
    const bool hasAmountChanged = payment.PromisedRewards != currentOffer->Reward;
    payment.IsDoubled = isDiamondPurchase && hasAmountChanged;
}

// Finds the stored payment with the same transaction, or else the stored order that `payment` belongs to.
std::vector<Payment>::iterator FindStoredPayment(std::vector<Payment>& storedPayments, const Payment& payment) {
    const auto sameTransaction = std::ranges::find(storedPayments, payment.Transaction, &Payment::Transaction);
    if (sameTransaction != storedPayments.end()) return sameTransaction;
    return std::ranges::find_if(storedPayments, [&payment](const Payment& stored) {
        return stored.State == PaymentState::Ordered && stored.Order == payment.Order &&
               stored.Product == payment.Product;
    });
}

// Returns a payment with all details that this device has stored about the payment or its order. If this device has
// stored nothing, for example because the order was placed on another device, determines the promised rewards instead.
// `reportedPayment` comes from the store or a gift code.
Payment AddStoredDetails(const Payment& reportedPayment) {
    std::vector<Payment> payments = paymentList.Read();
    const auto storedPayment = FindStoredPayment(payments, reportedPayment);
    const bool isStored = storedPayment != payments.end();
    Payment payment = isStored ? *storedPayment : reportedPayment;
    payment.Transaction = reportedPayment.Transaction;
    if (!isStored) SetPromisedRewards(payment);
    return payment;
}

// Stores a payment at the end of the list, so that the list is sorted by the time of the grant. Removes the previous
// entry of the payment or its order.
void MoveToEndOfPaymentList(const Payment& payment) {
    std::vector<Payment> payments = paymentList.Read();
    const auto previousEntry = FindStoredPayment(payments, payment);
    if (previousEntry != payments.end()) payments.erase(previousEntry);
    payments.push_back(payment);
    paymentList.Write(payments);
}

bool WasGrantedInThisSavedGame(const Payment& payment) { return payment.SavedGameId == Save::General.SavedGameId; }

void StoreAsGranted(Payment& payment) {
    payment.State = PaymentState::Granted;
    payment.SavedGameId = Save::General.SavedGameId;
    if (payment.OwnerIds.empty()) payment.OwnerIds = {Save::General.OwnerId};
    MoveToEndOfPaymentList(payment);
}

// Calls a function that also notifies screens. Logs exceptions, so that an error in a screen cannot interrupt a
// purchase.
void CallAndLogScreenErrors(const std::string& productId, const std::function<void()>& function) {
    try {
        function();
    } catch (const std::exception& exception) {
        LogException("[Purchases] While granting " + productId, exception);
    }
}

bool BelongsToOtherPlayer(const Payment& payment) {
    auto isCurrentPlayer = [](const std::string& playerId) { return Save::General.HasBelongedToPlayer(playerId); };
    return !payment.OwnerIds.empty() && std::ranges::none_of(payment.OwnerIds, isCurrentPlayer);
}

// Whether the current player has placed the order. If the buyer has signed out since then, the order waits until they
// sign in again, because somebody else may be playing now. If the buyer is unknown, the current player gets the goods.
bool IsBuyerPlaying(const Payment& payment) {
    return payment.OwnerIds.empty() || Contains(payment.OwnerIds, Save::General.OwnerId);
}

bool AreAllEventPeriodsOpen(const Payment& payment) {
    for (auto& [event, period] : payment.Periods)
        if (!EventPeriods::IsPeriodOpen(event, period)) return false;
    return true;
}

void CountForPurchaseEvent(const std::string& productId) { Save::PurchaseEventSave.CountPurchase(productId); }

// Called after the player has received doubled diamonds, which are granted only once.
void EndFirstPurchaseBonus() {
    Preferences::Set(FirstGemShop, 0);
    Save::General.HasBoughtGems = true;
}

void GrantGoods(const Payment& payment, const PurchaseProcess& purchase) {
    const std::string& productId = payment.Product;
    Utils::Loot(purchase.Reward, purchase.Source);
    // Do not count the purchase again for an event period that has ended.
    if (AreAllEventPeriodsOpen(payment)) CallAndLogScreenErrors(productId, purchase.OnReward);
    CallAndLogScreenErrors(productId, [&] { purchase.RestorePermanentGoods(payment); });
    if (purchase.CountsAsSpentMoney) CallAndLogScreenErrors(productId, [&] { CountForPurchaseEvent(productId); });
    if (payment.IsDoubled) EndFirstPurchaseBonus();
    Save::General.AddPaymentHash(payment.GetHash());
}

bool DoesSavedGameContainGoods(const Payment& payment) {
    return Contains(Save::General.PaymentHashes, payment.GetHash());
}

// Whether the payment is an open order of the current player. An order is complete if the saved game already contains
// its goods, even if the store has not reported the payment to this device.
bool IsPendingOrder(const Payment& payment) {
    return payment.State == PaymentState::Ordered && !BelongsToOtherPlayer(payment) &&
           !DoesSavedGameContainGoods(payment);
}

// Sets the time and the event periods of a payment to the values in the event records. If another device has granted
// the payment first, only the event records contain the right values. Returns false if the event records do not contain
// the payment.
bool CopyFromEventRecord(Payment& payment, const std::vector<Payment>& eventPayments) {
    const auto eventPayment = std::ranges::find(eventPayments, payment.Transaction, &Payment::Transaction);
    if (eventPayment == eventPayments.end()) return false;
    payment.Time = eventPayment->Time;
    payment.Periods = eventPayment->Periods;
    return true;
}

// Returns the rewards of a redeemed gift code.
PurchaseProcess CreateGiftProcess(const Payment& payment) {
    PurchaseProcess gift{
        .Reward = payment.PromisedRewards, .Source = "Gift Code", .RemovesAds = false, .CountsAsSpentMoney = false};
    for (const EventDefinition& event : EventDefinition::GetAll())
        if (event.CountTokens(gift.Reward) > 0) gift.Event = event.Id;
    return gift;
}

// Whether the piggy bank holds more diamonds now than when the player placed the order.
bool HasGrownSinceOrder(const PurchaseProcess& purchase, const Payment& payment) {
    const CurrencyData* promisedDiamonds = payment.PromisedRewards[0].AsCurrency();
    if (!purchase.CanRewardGrowUntilPaid || !promisedDiamonds) return false;
    const CurrencyData* currentDiamonds = purchase.Reward[0].AsCurrency();
    return currentDiamonds->Value > promisedDiamonds->Value;
}

// Describes the granted goods for the log, for example "Pet;2 | Currency;Diamond;300".
std::string DescribeGoods(const PurchaseProcess& purchase) {
    std::string description = purchase.UnlockedPassTextKey;
    for (const LootData& reward : purchase.GetAllRewards()) {
        if (!description.empty()) description += " | ";
        description += ToText(reward);
    }
    return description;
}

// Sets the time of the payment to now, and its event periods to the open periods of the events that sell the product.
void SetCurrentTimeAndPeriods(Payment& payment, const PurchaseProcess& purchase) {
    payment.Time = UnbiasedTime::UtcNow();
    for (const std::optional<GameEvent>& event : {purchase.Event, purchase.IncludedPass})
        if (event) payment.Periods[*event] = EventPeriods::GetOpenPeriod(*event);
}

// Draws random rewards and stores them in the payment, so that restoring the purchase later grants the same rewards.
void DetermineRewards(Payment& payment, PurchaseProcess& purchase) {
    payment.PromisedRewards = Utils::RollRandomRewards(purchase.Reward);
    purchase.Reward = Utils::RollRewardsWithoutDuplicates(payment.PromisedRewards);
}

// Removes the passes from a purchase, so that the game does not announce them to the player as new.
void RemovePasses(PurchaseProcess& purchase) {
    purchase.UnlockedPassTextKey.clear();
    purchase.IncludedPass.reset();
}

// Determines the time, the final rewards and the event periods of a payment. If another device has granted the payment
// before, uses the time and the periods of that grant.
void SetFinalDetails(Payment& payment, PurchaseProcess& purchase) {
    SetCurrentTimeAndPeriods(payment, purchase);
    DetermineRewards(payment, purchase);
    const bool arePassesUnlocked = CopyFromEventRecord(payment, EventPeriods::GetRecordedPayments());
    if (arePassesUnlocked) RemovePasses(purchase);
}

void StoreWithoutGranting(Payment& payment) {
    const auto transaction = Preferences::BeginTransaction();
    StoreAsGranted(payment);
    DatasaveManager::FlushPendingWrites();
}

void PostPurchaseEvents(const std::string& productId, const PurchaseProcess& purchase) {
    CallAndLogScreenErrors(productId, [&] { On::PurchaseGranted.Post(purchase); });
    const bool isGiftWithoutProduct = productId.empty();
    if (!isGiftWithoutProduct) CallAndLogScreenErrors(productId, [&] { On::PurchaseRewarded.Post(productId); });
}

// Grants the goods and stores the payment in a single transaction.
void GrantAndStore(Payment& payment, const PurchaseProcess& purchase) {
    const auto transaction = Preferences::BeginTransaction();
    GrantGoods(payment, purchase);
    StoreAsGranted(payment);
    DatasaveManager::FlushPendingWrites();
    // Post the events before the transaction ends, because listeners may store rewards that the player has not seen
    // yet.
    PostPurchaseEvents(payment.Product, purchase);
}

GrantResult GrantToCurrentPlayer(Payment payment, PurchaseProcess purchase) {
    SetFinalDetails(payment, purchase);
    // True if the player has loaded the cloud save of the other device.
    const bool wasGrantedOnOtherDevice = DoesSavedGameContainGoods(payment);
    if (wasGrantedOnOtherDevice) {
        StoreWithoutGranting(payment);
        return GrantResult::GrantedBefore;
    }
    GrantAndStore(payment, purchase);
    Log(Format("[Purchases] {0} granted {1} (transaction {2}, {3})", payment.Product, DescribeGoods(purchase),
               payment.Transaction, payment.Time.ToString()));
    return GrantResult::Granted;
}

void RemoveTokensOfEndedPeriods(const Payment& payment, std::vector<LootData>& rewards) {
    for (auto& [event, period] : payment.Periods) {
        const bool hasEnded =
            !EventPeriods::IsPeriodOpen(event, period) && UnbiasedTime::HasPassedOnTrustedClock(period.End);
        if (hasEnded) EventDefinition::Get(event).RemoveTokens(rewards);
    }
}

// Grants a purchase again because the saved game has lost its goods.
void RestoreLostGoods(const Payment& payment, PurchaseProcess purchase) {
    purchase.Reward = Utils::RollRewardsWithoutDuplicates(purchase.Reward);
    RemoveTokensOfEndedPeriods(payment, purchase.Reward);
    if (PurchaseEventSave::IsTooOldToCount(payment.Time)) purchase.CountsAsSpentMoney = false;
    GrantGoods(payment, purchase);
    Log(Format("[Purchases] {0} restored {1}", payment.Product, DescribeGoods(purchase)));
    On::PurchaseNotInCloudSave.Post();
}

// Records that the saved game contains the goods of the payment, so that other devices do not restore them again.
void MarkGoodsAsReceived(const Payment& payment) {
    const bool isNewlyMarked = Save::General.AddPaymentHash(payment.GetHash());
    if (isNewlyMarked) On::PurchaseNotInCloudSave.Post();
}

// Grants goods of an earlier payment that the saved game lacks, for example because an older cloud save was loaded.
void RestoreMissingGoods(const Payment& payment, const PurchaseProcess& purchase) {
    const bool haveGoodsBeenLost = WasGrantedInThisSavedGame(payment) && !DoesSavedGameContainGoods(payment);
    if (haveGoodsBeenLost) {
        RestoreLostGoods(payment, purchase);
        return;
    }
    // Permanent goods, such as heroes and passes, belong to all saved games of the player. Other goods, such as coins,
    // belong only to the saved game in which they were granted.
    purchase.RestorePermanentGoods(payment);
    const bool hasOnlyPermanentGoods = payment.PromisedRewards.empty();
    if (hasOnlyPermanentGoods) MarkGoodsAsReceived(payment);
}

// Whether the goods of a gift code belong to another saved game, which has redeemed the code. Payments from event
// records contain no saved game.
bool IsGiftOfOtherSavedGame(const Payment& payment) {
    return payment.IsFromGiftCode() && !payment.SavedGameId.empty() && !WasGrantedInThisSavedGame(payment);
}

// Whether the payment has granted goods to the current player.
bool WasGrantedToPlayer(const Payment& payment) {
    return payment.State == PaymentState::Granted && !BelongsToOtherPlayer(payment) && !IsGiftOfOtherSavedGame(payment);
}

// Adds payments that only the event records contain. These payments come from other devices.
void AddEventPayments(std::vector<Payment>& payments, const std::vector<Payment>& eventPayments) {
    for (const Payment& eventPayment : eventPayments) {
        const bool isListed = std::ranges::count(payments, eventPayment.Transaction, &Payment::Transaction) > 0;
        if (!isListed) payments.push_back(eventPayment);
    }
}

// Whether both purchases contain the same pet.
bool ContainSamePet(const PurchaseProcess& purchase, const PurchaseProcess& otherPurchase) {
    const std::vector<LootData> otherRewards = otherPurchase.GetAllRewards();
    return std::ranges::any_of(purchase.GetAllRewards(), [&otherRewards](const LootData& reward) {
        return reward.Type == LootType::Pet && Contains(otherRewards, reward);
    });
}

// Whether `purchase` is for a pass that `otherPurchase` includes.
bool IsIncludedPass(const PurchaseProcess& purchase, const PurchaseProcess& otherPurchase) {
    const std::optional<GameEvent> eventOfPass = purchase.IsPass ? purchase.Event : std::nullopt;
    return eventOfPass && otherPurchase.IncludedPass == eventOfPass;
}
}  // namespace

namespace Purchases {

GrantResult GrantPurchase(const Payment& reportedPayment) {
    // Open the current event periods first, because the purchase belongs to one of them. Write this change separately,
    // because opening a period can also move other payments.
    const bool havePeriodsChanged = EventPeriods::SwitchPeriodsIfDue();
    if (havePeriodsChanged) DatasaveManager::FlushPendingWrites();
    const Payment payment = AddStoredDetails(reportedPayment);
    if (payment.State == PaymentState::Granted) return GrantResult::GrantedBefore;
    if (!IsBuyerPlaying(payment)) return GrantResult::BelongsToAnotherPlayer;
    const std::optional<PurchaseProcess> purchase = FindPurchaseProcess(payment);
    if (!purchase) {
        LogError("[Purchases] Invalid product ID " + payment.Product);
        return GrantResult::Impossible;
    }
    return GrantToCurrentPlayer(payment, *purchase);
}

bool IsGrantPending(const Payment& reportedPayment) {
    const Payment payment = AddStoredDetails(reportedPayment);
    return payment.State == PaymentState::Ordered && IsBuyerPlaying(payment) && !DoesSavedGameContainGoods(payment);
}

bool NeedsAnalyticsReport(const std::string& transactionId) {
    return std::ranges::any_of(paymentList.Read(), [&transactionId](const Payment& payment) {
        return payment.Transaction == transactionId && !payment.IsReported;
    });
}

void MarkAsReportedToAnalytics(const std::string& transactionId) {
    std::vector<Payment> payments = paymentList.Read();
    for (Payment& payment : payments)
        if (payment.Transaction == transactionId) payment.IsReported = true;
    paymentList.Write(payments);
}

void AddOwnerToPayments(const std::string& currentOwnerId, const std::string& additionalOwnerId) {
    std::vector<Payment> payments = paymentList.Read();
    for (Payment& payment : payments)
        if (Contains(payment.OwnerIds, currentOwnerId)) AddIfMissing(payment.OwnerIds, additionalOwnerId);
    paymentList.Write(payments);
}

void RestoreMissingPurchases() {
    const auto transaction = Preferences::BeginTransaction();
    for (const Payment& payment : GetPaymentsWithGrantedGoods())
        if (const auto purchase = FindPurchaseProcess(payment)) RestoreMissingGoods(payment, *purchase);
    DatasaveManager::FlushPendingWrites();
}

void RestorePermanentPurchases() {
    for (const Payment& payment : GetPaymentsWithGrantedGoods())
        if (const auto purchase = FindPurchaseProcess(payment)) purchase->RestorePermanentGoods(payment);
}

std::vector<Payment> GetPaymentsWithGrantedGoods() {
    std::vector<Payment> payments = paymentList.Read();
    const std::vector<Payment> eventPayments = EventPeriods::GetRecordedPayments();
    for (Payment& payment : payments) CopyFromEventRecord(payment, eventPayments);
    AddEventPayments(payments, eventPayments);
    std::erase_if(payments, std::not_fn(WasGrantedToPlayer));
    return payments;
}

std::optional<PurchaseProcess> FindPurchaseProcess(const Payment& payment) {
    const bool isGiftWithoutProduct = payment.Product.empty();
    if (isGiftWithoutProduct) return CreateGiftProcess(payment);
    std::optional<PurchaseProcess> purchase = FindCurrentOffer(payment.Product);
    // `Reward` is empty if the product is a hero, pet or pass that the player does not own. The player may have owned
    // the product when ordering, and then loaded an older cloud save. In this case, `PromisedRewards` contains a
    // replacement, for example diamonds instead of a pass. Ignore the replacement, because the player now receives the
    // product.
    const bool hasRewards = purchase && !purchase->Reward.empty() && !payment.PromisedRewards.empty();
    if (hasRewards && !HasGrownSinceOrder(*purchase, payment)) purchase->Reward = payment.PromisedRewards;
    return purchase;
}

void UpdateEventPeriodsOfPayments() {
    std::vector<Payment> payments = paymentList.Read();
    const std::vector<Payment> eventPayments = EventPeriods::GetRecordedPayments();
    for (Payment& payment : payments) CopyFromEventRecord(payment, eventPayments);
    paymentList.Write(payments);
}

std::string CreateOrderPayload(const std::string& productId, const std::vector<std::string>& buyerIdentities) {
    constexpr size_t idByteCount = 9;
    Payment payment{.Product = productId};
    SetPromisedRewards(payment);
    OrderPayload order{.Id = ToBase64(GenerateSecureRandomBytes(idByteCount)), .Identities = buyerIdentities};
    if (CanRewardChange(payment)) order.ShownReward = GetHeroIdOrAmount(payment.PromisedRewards[0]);
    return ToText(order);
}

void SaveNewOrder(const std::string& productId, const std::string& orderPayload) {
    const DateTime orderTime = UnbiasedTime::UtcNow();
    Payment pendingPayment{.Product = productId,
                           .Order = orderPayload,
                           .Time = orderTime,
                           .State = PaymentState::Ordered,
                           .OwnerIds = {Save::General.OwnerId}};
    SetPromisedRewards(pendingPayment);
    paymentList.AppendToStorage(pendingPayment);
    Preferences::Flush();
}

void RemoveFailedOrder(const std::string& orderPayload) {
    paymentList.EraseIf([&orderPayload](const Payment& payment) {
        return payment.State == PaymentState::Ordered && payment.Order == orderPayload;
    });
    Preferences::Flush();
}

void RemoveOrdersExcept(const std::vector<std::string>& openOrders) {
    paymentList.EraseIf([&openOrders](const Payment& payment) {
        return payment.State == PaymentState::Ordered && !Contains(openOrders, payment.Order);
    });
}

bool IsOrderPending(const std::string& productId) {
    return std::ranges::any_of(paymentList.Read(), [&productId](const Payment& payment) {
        return IsPendingOrder(payment) && payment.Product == productId;
    });
}

bool IsOrderedInAnotherProduct(const PurchaseProcess& purchase) {
    for (const Payment& payment : paymentList.Read()) {
        const bool isOtherOrder = IsPendingOrder(payment) && payment.Product != purchase.Product;
        if (!isOtherOrder) continue;
        const std::optional<PurchaseProcess> otherPurchase = FindPurchaseProcess(payment);
        if (!otherPurchase) continue;
        if (IsIncludedPass(purchase, *otherPurchase) || ContainSamePet(purchase, *otherPurchase)) return true;
    }
    return false;
}

void CorrectPaymentTimes(const UncertainPeriod& period) {
    std::vector<Payment> payments = paymentList.Read();
    for (Payment& payment : payments) period.CorrectTime({payment.Time, StoredTimeReference::PeriodTime});
    paymentList.Write(payments);
}

bool IsFirstGemPurchase(const std::string& productId) {
    const bool hasBoughtGems = Preferences::GetNumber(FirstGemShop, 1) != 1 || Save::General.HasBoughtGems;
    if (hasBoughtGems || !FindProductRow(Base::Gem, productId)) return false;
    return std::ranges::none_of(paymentList.Read(), [&productId](const Payment& payment) {
        return payment.IsDoubled && payment.Product != productId && IsPendingOrder(payment);
    });
}

}  // namespace Purchases
