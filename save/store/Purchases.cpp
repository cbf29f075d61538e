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
#include "save/store/OrderText.h"
#include "save/store/PurchaseEvent.h"

namespace {
const StoredList<Payment> storedPayments("Purchases");

// Returns the ID of a hero, or the amount of any other reward.
int GetNumber(const LootData& reward) {
    return int(reward.AsCurrency() ? reward.AsCurrency()->Value : reward.GetIdOrAmount());
}

void SetNumber(LootData& reward, int number) {
    if (auto* money = std::get_if<CurrencyData>(&reward.Data)) money->Value = number;
    if (auto* other = std::get_if<int64_t>(&reward.Data)) *other = number;
}

// Whether the first reward can change between order and payment. This applies to the banner's hero, the content of the
// piggy bank, and doubled diamonds.
bool CanRewardChange(const Payment& payment) {
    if (payment.Promised.empty()) return false;
    const LootData& first = payment.Promised[0];
    return first.Type == LootType::Hero || payment.IsDoubled ||
           PurchaseProcessFactory::CreateReward(payment.Product)->CanGrowUntilPaid;
}

// Sets the promised rewards of a payment from the text of its order. Without such a text, uses the rewards that the
// shop currently shows.
void SetPromisedRewards(Payment& payment) {
    std::optional<PurchaseProcess> process = PurchaseProcessFactory::CreateReward(payment.Product);
    if (!process) return;
    payment.Promised = process->Reward;
    OrderText order;
    const bool hasOrderText = FromText(payment.Order, order);
    if (hasOrderText && order.ShownReward > 0 && !payment.Promised.empty())
        SetNumber(payment.Promised[0], order.ShownReward);
    const bool isFirstGemPurchase =
        !hasOrderText && !payment.IsFromGiftCode() && Purchases::IsFirstGemPurchase(payment.Product);
    constexpr int FirstPurchaseFactor = 2;
    if (isFirstGemPurchase) payment.Promised[0].Pow(FirstPurchaseFactor);
    payment.IsDoubled = FindProductRow(Base::Gem, payment.Product) && payment.Promised != process->Reward;
}

// Finds the stored payment with the same transaction, or else the stored order that `paid` belongs to.
std::vector<Payment>::iterator FindPayment(std::vector<Payment>& payments, const Payment& paid) {
    auto stored = std::ranges::find(payments, paid.Transaction, &Payment::Transaction);
    if (stored != payments.end()) return stored;
    return std::ranges::find_if(payments, [&paid](const Payment& other) {
        return other.State == PaymentState::Ordered && other.Order == paid.Order && other.Product == paid.Product;
    });
}

// Returns the stored payment or order that `paid` belongs to. If the order was placed on another device, returns a new
// payment.
Payment GetStoredPayment(const Payment& paid) {
    std::vector<Payment> payments = storedPayments.Read();
    auto stored = FindPayment(payments, paid);
    Payment entry = stored == payments.end() ? paid : *stored;
    if (stored == payments.end()) SetPromisedRewards(entry);
    entry.Transaction = paid.Transaction;
    return entry;
}

// Stores a payment as granted. Moves it to the end of the list, so that the list is sorted by the time of the grant.
void StoreAsGranted(Payment& granted) {
    granted.State = PaymentState::Granted;
    granted.Progress = Save::General.Progress;
    if (granted.Players.empty()) granted.Players = {Save::General.Player};
    std::vector<Payment> payments = storedPayments.Read();
    auto stored = FindPayment(payments, granted);
    if (stored != payments.end()) payments.erase(stored);
    payments.push_back(granted);
    storedPayments.Write(payments);
}

// Calls a function and logs its exceptions, so that an error in a screen cannot interrupt a purchase.
void CallAndLogErrors(const std::string& product, const std::function<void()>& function) {
    try {
        function();
    } catch (const std::exception& e) {
        LogException("[Purchases] While granting " + product, e);
    }
}

bool BelongsToOtherPlayer(const Payment& payment) {
    auto isCurrentPlayer = [](const std::string& player) { return Save::General.HasBelongedToPlayer(player); };
    return !payment.Players.empty() && std::ranges::none_of(payment.Players, isCurrentPlayer);
}

// Whether the buyer is the current player. Orders of an account wait until the account signs in again, because somebody
// else may play on this device in the meantime.
bool IsBuyerPlaying(const Payment& payment) {
    return payment.Players.empty() || Contains(payment.Players, Save::General.Player);
}

bool IsPeriodOpen(const std::pair<const GameEvent, EventPeriod>& entry) {
    return EventPeriods::IsPeriodOpen(entry.first, entry.second);
}

void GrantGoods(const Payment& payment, const PurchaseProcess& process) {
    const std::string& product = payment.Product;
    Utils::Loot(process.Reward, process.Source);
    // Do not count the purchase again for an event period that has ended.
    const bool areAllPeriodsOpen = std::ranges::all_of(payment.Of, IsPeriodOpen);
    if (areAllPeriodsOpen) CallAndLogErrors(product, process.OnReward);
    CallAndLogErrors(product, [&] { process.RestorePermanentGoods(payment); });
    if (process.CountsForPurchaseEvent)
        CallAndLogErrors(product, [&] { Save::PurchaseEventSave.SetDataPurchase(product); });
    if (payment.IsDoubled) {
        Preferences::Set(FirstGemShop, 0);
        Save::General.HasBoughtGems = true;
    }
    Save::General.AddPaymentHash(payment.GetHash());
}

bool IsInSavedGame(const Payment& payment) { return Contains(Save::General.Paid, payment.GetHash()); }

// Whether this is an open order of the current player. An order is complete if the saved game already contains its
// goods, even if the store has not reported the payment to this device.
bool IsPendingOrder(const Payment& payment) {
    return payment.State == PaymentState::Ordered && !BelongsToOtherPlayer(payment) && !IsInSavedGame(payment);
}

// Copies the time and the event periods of a payment from the event records. These are more accurate if another device
// has granted the payment first. Returns false if the event records do not contain the payment.
bool CopyFromEventRecord(Payment& payment, const std::vector<Payment>& eventPayments) {
    auto found = std::ranges::find(eventPayments, payment.Transaction, &Payment::Transaction);
    if (found == eventPayments.end()) return false;
    payment.At = found->At;
    payment.Of = found->Of;
    return true;
}

// Whether the piggy bank holds more diamonds now than when the player placed the order.
bool HasGrownSinceOrder(const PurchaseProcess& process, const Payment& payment) {
    const CurrencyData* promised = payment.Promised[0].AsCurrency();
    return process.CanGrowUntilPaid && promised && process.Reward[0].AsCurrency()->Value > promised->Value;
}

// Describes the granted goods for the log, for example "Pet;2 | Currency;Diamond;300".
std::string DescribeGoods(const PurchaseProcess& process) {
    std::string description = process.UnlockedPassTextKey;
    for (auto* goods : {&process.Reward, &process.ExtraRewards})
        for (const LootData& reward : *goods) description += (description.empty() ? "" : " | ") + ToText(reward);
    return description;
}
}  // namespace

namespace Purchases {

GrantResult GrantPurchase(const Payment& paid) {
    // Also writes the payments that have moved to another event period.
    if (EventPeriods::OpenCurrentPeriods()) DatasaveManager::FlushPendingWrites();
    Payment payment = GetStoredPayment(paid);
    if (payment.State == PaymentState::Granted) return GrantResult::GrantedBefore;
    if (!IsBuyerPlaying(payment)) return GrantResult::BelongsToAnotherPlayer;
    payment.At = UnbiasedTime::UtcNow();

    const std::string& product = payment.Product;
    std::optional<PurchaseProcess> process = FindPurchaseProcess(payment);
    if (!process) {
        LogError("[Purchases] Invalid product ID " + product);
        return GrantResult::Impossible;
    }
    // Store the drawn rewards, so that restoring the purchase does not draw other ones.
    payment.Promised = Utils::RollRandomRewards(process->Reward);
    process->Reward = Utils::DetermineFinalRewards(payment.Promised);

    for (std::optional<GameEvent> event : {process->Event, process->IncludedPass})
        if (event) payment.Of[*event] = EventPeriods::GetOpenPeriod(*event);
    // Whether an event record contains the payment, even if the saved game lacks its other goods.
    const bool isInEventRecord = CopyFromEventRecord(payment, Save::Turns.GetPayments());
    // Whether another device has granted the payment, and its cloud save was loaded.
    const bool isInSavedGame = IsInSavedGame(payment);
    if (isInSavedGame || isInEventRecord) {
        process->UnlockedPassTextKey.clear();
        process->IncludedPass.reset();
    }

    Hold transaction = Preferences::BeginTransaction();
    if (!isInSavedGame) GrantGoods(payment, *process);
    StoreAsGranted(payment);
    DatasaveManager::FlushPendingWrites();
    if (isInSavedGame) return GrantResult::GrantedBefore;
    // Post this before the transaction ends, because listeners may store rewards that the player has not seen yet.
    CallAndLogErrors(product, [&] { On::PurchaseGranted.Post(*process); });
    if (!product.empty()) CallAndLogErrors(product, [&] { On::PurchaseRewarded.Post(product); });
    transaction.Release();
    Log(Format("[Purchases] {0} granted {1} (transaction {2}, {3})", product, DescribeGoods(*process),
               payment.Transaction, payment.At.ToString()));
    return GrantResult::Granted;
}

bool IsGrantPending(const Payment& paid) {
    const Payment payment = GetStoredPayment(paid);
    return payment.State == PaymentState::Ordered && IsBuyerPlaying(payment) && !IsInSavedGame(payment);
}

bool NeedsAnalyticsReport(const std::string& transactionId) {
    return std::ranges::any_of(storedPayments.Read(), [&transactionId](const Payment& payment) {
        return payment.Transaction == transactionId && !payment.IsReported;
    });
}

void MarkAsReportedToAnalytics(const std::string& transactionId) {
    std::vector<Payment> payments = storedPayments.Read();
    std::ranges::find(payments, transactionId, &Payment::Transaction)->IsReported = true;
    storedPayments.Write(payments);
}

void AddPaymentOwner(const std::string& currentOwnerId, const std::string& newOwnerId) {
    std::vector<Payment> payments = storedPayments.Read();
    for (Payment& payment : payments)
        if (Contains(payment.Players, currentOwnerId)) AddIfMissing(payment.Players, newOwnerId);
    storedPayments.Write(payments);
}

void RestoreMissingPurchases() {
    Hold transaction = Preferences::BeginTransaction();
    for (const Payment& payment : GetGrantedPayments()) {
        std::optional<PurchaseProcess> process = FindPurchaseProcess(payment);
        if (!process) continue;
        if (IsInSavedGame(payment) || payment.Progress != Save::General.Progress) {
            process->RestorePermanentGoods(payment);
            // A payment without rewards is complete at this point. Mark it, so that other devices do not restore it
            // again.
            if (payment.Promised.empty() && Save::General.AddPaymentHash(payment.GetHash()))
                On::PurchaseNotInCloudSave.Post();
            continue;
        }
        process->Reward = Utils::DetermineFinalRewards(process->Reward);
        for (auto& [event, period] : payment.Of)
            if (!EventPeriods::IsPeriodOpen(event, period) && UnbiasedTime::HasCertainlyPassed(period.End))
                EventDefinition::Get(event).RemoveTokens(process->Reward);
        process->CountsForPurchaseEvent &= PurchaseEventSave::IsInCurrentPeriod(payment.At);
        GrantGoods(payment, *process);
        Log(Format("[Purchases] {0} restored {1}", payment.Product, DescribeGoods(*process)));
        On::PurchaseNotInCloudSave.Post();
    }
    DatasaveManager::FlushPendingWrites();
}

void RestorePermanentPurchases() {
    for (const Payment& payment : GetGrantedPayments())
        if (std::optional<PurchaseProcess> process = FindPurchaseProcess(payment))
            process->RestorePermanentGoods(payment);
}

std::vector<Payment> GetGrantedPayments() {
    std::vector<Payment> payments = storedPayments.Read();
    const std::vector<Payment> eventPayments = Save::Turns.GetPayments();
    for (Payment& payment : payments) CopyFromEventRecord(payment, eventPayments);
    for (const Payment& payment : eventPayments)
        if (!std::ranges::count(payments, payment.Transaction, &Payment::Transaction)) payments.push_back(payment);
    std::erase_if(payments, [](const Payment& payment) {
        // The goods of a gift code stay in the saved game that redeemed it. Payments from event records have no
        // `Progress`.
        bool isGiftElsewhere =
            payment.IsFromGiftCode() && !payment.Progress.empty() && payment.Progress != Save::General.Progress;
        return payment.State != PaymentState::Granted || BelongsToOtherPlayer(payment) || isGiftElsewhere;
    });
    return payments;
}

std::optional<PurchaseProcess> FindPurchaseProcess(const Payment& payment) {
    if (payment.Product.empty()) {
        PurchaseProcess gift{
            .Reward = payment.Promised, .Source = "Gift Code", .RemovesAds = false, .CountsForPurchaseEvent = false};
        for (const EventDefinition& event : EventDefinition::GetAll())
            if (event.CountTokens(gift.Reward) > 0) gift.Event = event.Id;
        return gift;
    }
    std::optional<PurchaseProcess> process = PurchaseProcessFactory::CreateReward(payment.Product);
    if (!process) return {};
    // If the player already owned the hero, pet or pass, the promised reward is a replacement. If the player no longer
    // owns it, the purchase grants the original instead.
    bool hasBothRewards = !process->Reward.empty() && !payment.Promised.empty();
    if (hasBothRewards && !HasGrownSinceOrder(*process, payment)) process->Reward = payment.Promised;
    return process;
}

void CopyEventPeriodsToPayments() {
    std::vector<Payment> payments = storedPayments.Read();
    const std::vector<Payment> eventPayments = Save::Turns.GetPayments();
    for (Payment& payment : payments) CopyFromEventRecord(payment, eventPayments);
    storedPayments.Write(payments);
}

std::string CreateOrderText(const std::string& productId, const std::vector<std::string>& buyerIdentities) {
    constexpr size_t IdBytes = 9;
    Payment payment{.Product = productId};
    SetPromisedRewards(payment);
    OrderText order{.Id = ToBase64(GenerateSecureRandomBytes(IdBytes)), .Identities = buyerIdentities};
    if (CanRewardChange(payment)) order.ShownReward = GetNumber(payment.Promised[0]);
    return ToText(order);
}

void SaveNewOrder(const std::string& productId, const std::string& orderText) {
    Payment ordered{.Product = productId,
                    .Order = orderText,
                    .At = UnbiasedTime::UtcNow(),
                    .State = PaymentState::Ordered,
                    .Players = {Save::General.Player}};
    SetPromisedRewards(ordered);
    storedPayments.Add(ordered);
    Preferences::Flush();
}

void RemoveFailedOrder(const std::string& orderText) {
    storedPayments.EraseIf([&orderText](const Payment& other) {
        return other.State == PaymentState::Ordered && other.Order == orderText;
    });
    Preferences::Flush();
}

void RemoveOrdersExcept(const std::vector<std::string>& openOrders) {
    storedPayments.EraseIf([&openOrders](const Payment& other) {
        return other.State == PaymentState::Ordered && !Contains(openOrders, other.Order);
    });
}

bool IsOrderPending(const std::string& productId) {
    return std::ranges::any_of(storedPayments.Read(), [&productId](const Payment& payment) {
        return IsPendingOrder(payment) && payment.Product == productId;
    });
}

bool IsIncludedInPendingOrder(const PurchaseProcess& purchase) {
    return std::ranges::any_of(storedPayments.Read(), [&purchase](const Payment& payment) {
        if (!IsPendingOrder(payment) || payment.Product == purchase.Product) return false;
        std::optional<PurchaseProcess> other = FindPurchaseProcess(payment);
        if (!other) return false;
        if (purchase.IsPass && other->IncludedPass == purchase.Event) return true;
        auto isPetOfOther = [&other](const LootData& reward) {
            return reward.Type == LootType::Pet &&
                   (Contains(other->Reward, reward) || Contains(other->ExtraRewards, reward));
        };
        return std::ranges::any_of(purchase.Reward, isPetOfOther) ||
               std::ranges::any_of(purchase.ExtraRewards, isPetOfOther);
    });
}

void CorrectPaymentTimes(const UncertainPeriod& period) {
    std::vector<Payment> payments = storedPayments.Read();
    for (Payment& payment : payments) period.CorrectTime({payment.At, StoredTime::PeriodTime});
    storedPayments.Write(payments);
}

bool IsFirstGemPurchase(const std::string& productId) {
    bool hadFirst = Preferences::GetNumber(FirstGemShop, 1) != 1 || Save::General.HasBoughtGems;
    if (hadFirst || !FindProductRow(Base::Gem, productId)) return false;
    return std::ranges::none_of(storedPayments.Read(), [&productId](const Payment& payment) {
        return payment.IsDoubled && payment.Product != productId && IsPendingOrder(payment);
    });
}

}  // namespace Purchases
