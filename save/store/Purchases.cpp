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
int GetNumber(const LootData& reward) { return int(reward.Currency() ? reward.Currency()->Value : reward.Number()); }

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
    if (hasOrderText && order.Shown > 0 && !payment.Promised.empty()) SetNumber(payment.Promised[0], order.Shown);
    const bool isFirstGemPurchase =
        !hasOrderText && !payment.IsGift() && Purchases::IsFirstGemPurchase(payment.Product);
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
    auto isCurrentPlayer = [](const std::string& player) { return Save::General.HasBelongedTo(player); };
    return !payment.Players.empty() && std::ranges::none_of(payment.Players, isCurrentPlayer);
}

// Whether the buyer is the current player. Orders of an account wait until the account signs in again, because somebody
// else may play on this device in the meantime.
bool IsBuyerPlaying(const Payment& payment) {
    return payment.Players.empty() || Contains(payment.Players, Save::General.Player);
}

bool IsPeriodOpen(const std::pair<const GameEvent, EventPeriod>& entry) {
    return EventPeriods::IsOpen(entry.first, entry.second);
}

void GrantGoods(const Payment& payment, const PurchaseProcess& process) {
    const std::string& product = payment.Product;
    Utils::Loot(process.Reward, process.Source);
    // Do not count the purchase again for an event period that has ended.
    const bool areAllPeriodsOpen = std::ranges::all_of(payment.Of, IsPeriodOpen);
    if (areAllPeriodsOpen) CallAndLogErrors(product, process.OnReward);
    CallAndLogErrors(product, [&] { process.Unlock(payment); });
    if (process.IsCounted) CallAndLogErrors(product, [&] { Save::PurchaseEventSave.SetDataPurchase(product); });
    if (payment.IsDoubled) {
        Preferences::Set(FirstGemShop, 0);
        Save::General.HasBoughtGems = true;
    }
    Save::General.AddPaymentMark(payment.GetMark());
}

bool IsInSavedGame(const Payment& payment) { return Contains(Save::General.Paid, payment.GetMark()); }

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
    const CurrencyData* promised = payment.Promised[0].Currency();
    return process.CanGrowUntilPaid && promised && process.Reward[0].Currency()->Value > promised->Value;
}

// Describes the granted goods for the log, for example "Pet;2 | Currency;Diamond;300".
std::string DescribeGoods(const PurchaseProcess& process) {
    std::string description = process.Unlocked;
    for (auto* goods : {&process.Reward, &process.Extras})
        for (const LootData& reward : *goods) description += (description.empty() ? "" : " | ") + ToText(reward);
    return description;
}
}  // namespace

namespace Purchases {

GrantResult Grant(const Payment& paid) {
    // Also writes the payments that have moved to another event period.
    if (EventPeriods::OpenDuePeriods()) DatasaveManager::WriteNow();
    Payment payment = GetStoredPayment(paid);
    if (payment.State == PaymentState::Granted) return GrantResult::GrantedBefore;
    if (!IsBuyerPlaying(payment)) return GrantResult::BelongsToAnotherPlayer;
    payment.At = UnbiasedTime::UtcNow();

    const std::string& product = payment.Product;
    std::optional<PurchaseProcess> process = GetProcess(payment);
    if (!process) {
        LogError("[Purchases] Invalid product ID " + product);
        return GrantResult::Impossible;
    }
    // Store the drawn rewards, so that restoring the purchase does not draw other ones.
    payment.Promised = Utils::DrawRandomRewards(process->Reward);
    process->Reward = Utils::ResolveRewards(payment.Promised);

    for (std::optional<GameEvent> event : {process->Event, process->IncludedPass})
        if (event) payment.Of[*event] = EventPeriods::GetOpen(*event);
    // Whether an event record contains the payment, even if the saved game lacks its other goods.
    const bool isInEventRecord = CopyFromEventRecord(payment, Save::Turns.GetPayments());
    // Whether another device has granted the payment, and its cloud save was loaded.
    const bool isInSavedGame = IsInSavedGame(payment);
    if (isInSavedGame || isInEventRecord) {
        process->Unlocked.clear();
        process->IncludedPass.reset();
    }

    Hold transaction = Preferences::BeginTransaction();
    if (!isInSavedGame) GrantGoods(payment, *process);
    StoreAsGranted(payment);
    DatasaveManager::WriteNow();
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

bool IsUnreported(const std::string& transaction) {
    return std::ranges::any_of(storedPayments.Read(), [&transaction](const Payment& payment) {
        return payment.Transaction == transaction && !payment.IsReported;
    });
}

void MarkAsReported(const std::string& transaction) {
    std::vector<Payment> payments = storedPayments.Read();
    std::ranges::find(payments, transaction, &Payment::Transaction)->IsReported = true;
    storedPayments.Write(payments);
}

void TransferPayments(const std::string& fromPlayer, const std::string& toPlayer) {
    std::vector<Payment> payments = storedPayments.Read();
    for (Payment& payment : payments)
        if (Contains(payment.Players, fromPlayer)) AddIfMissing(payment.Players, toPlayer);
    storedPayments.Write(payments);
}

void RestoreMissing() {
    Hold transaction = Preferences::BeginTransaction();
    for (const Payment& payment : GetGrantedPayments()) {
        std::optional<PurchaseProcess> process = GetProcess(payment);
        if (!process) continue;
        if (IsInSavedGame(payment) || payment.Progress != Save::General.Progress) {
            process->Unlock(payment);
            // A payment without rewards is complete at this point. Mark it, so that other devices do not restore it
            // again.
            if (payment.Promised.empty() && Save::General.AddPaymentMark(payment.GetMark()))
                On::PurchaseNotInCloudSave.Post();
            continue;
        }
        process->Reward = Utils::ResolveRewards(process->Reward);
        for (auto& [event, period] : payment.Of)
            if (!EventPeriods::IsOpen(event, period) && UnbiasedTime::HasCertainlyPassed(period.End))
                EventDefinition::Get(event).RemoveTokens(process->Reward);
        process->IsCounted &= PurchaseEventSave::IsInCurrentPeriod(payment.At);
        GrantGoods(payment, *process);
        Log(Format("[Purchases] {0} restored {1}", payment.Product, DescribeGoods(*process)));
        On::PurchaseNotInCloudSave.Post();
    }
    DatasaveManager::WriteNow();
}

void RestoreAll() {
    for (const Payment& payment : GetGrantedPayments())
        if (std::optional<PurchaseProcess> process = GetProcess(payment)) process->Unlock(payment);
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
            payment.IsGift() && !payment.Progress.empty() && payment.Progress != Save::General.Progress;
        return payment.State != PaymentState::Granted || BelongsToOtherPlayer(payment) || isGiftElsewhere;
    });
    return payments;
}

std::optional<PurchaseProcess> GetProcess(const Payment& payment) {
    if (payment.Product.empty()) {
        PurchaseProcess gift{
            .Reward = payment.Promised, .Source = "Gift Code", .RemovesAds = false, .IsCounted = false};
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

void UpdateEventPeriods() {
    std::vector<Payment> payments = storedPayments.Read();
    const std::vector<Payment> eventPayments = Save::Turns.GetPayments();
    for (Payment& payment : payments) CopyFromEventRecord(payment, eventPayments);
    storedPayments.Write(payments);
}

std::string MakeOrderText(const std::string& product, const std::vector<std::string>& identities) {
    constexpr size_t IdBytes = 9;
    Payment payment{.Product = product};
    SetPromisedRewards(payment);
    OrderText order{.Id = ToBase64(MakeSecretBytes(IdBytes)), .Identities = identities};
    if (CanRewardChange(payment)) order.Shown = GetNumber(payment.Promised[0]);
    return ToText(order);
}

void BeginOrder(const std::string& product, const std::string& order) {
    Payment ordered{.Product = product,
                    .Order = order,
                    .At = UnbiasedTime::UtcNow(),
                    .State = PaymentState::Ordered,
                    .Players = {Save::General.Player}};
    SetPromisedRewards(ordered);
    storedPayments.Add(ordered);
    Preferences::Flush();
}

void EndOrder(const std::string& order) {
    storedPayments.EraseIf(
        [&order](const Payment& other) { return other.State == PaymentState::Ordered && other.Order == order; });
    Preferences::Flush();
}

void KeepOnlyOrders(const std::vector<std::string>& orders) {
    storedPayments.EraseIf([&orders](const Payment& other) {
        return other.State == PaymentState::Ordered && !Contains(orders, other.Order);
    });
}

bool IsOrderPending(const std::string& product) {
    return std::ranges::any_of(storedPayments.Read(), [&product](const Payment& payment) {
        return IsPendingOrder(payment) && payment.Product == product;
    });
}

bool IsIncludedInPendingOrder(const PurchaseProcess& process) {
    return std::ranges::any_of(storedPayments.Read(), [&process](const Payment& payment) {
        if (!IsPendingOrder(payment) || payment.Product == process.Product) return false;
        std::optional<PurchaseProcess> other = GetProcess(payment);
        if (!other) return false;
        if (process.IsPass && other->IncludedPass == process.Event) return true;
        auto isPetOfOther = [&other](const LootData& reward) {
            return reward.Type == LootType::Pet && (Contains(other->Reward, reward) || Contains(other->Extras, reward));
        };
        return std::ranges::any_of(process.Reward, isPetOfOther) || std::ranges::any_of(process.Extras, isPetOfOther);
    });
}

void CorrectTimes(const UncertainPeriod& period) {
    std::vector<Payment> payments = storedPayments.Read();
    for (Payment& payment : payments) period.CorrectTime({payment.At, StoredTime::Running});
    storedPayments.Write(payments);
}

bool IsFirstGemPurchase(const std::string& product) {
    bool hadFirst = Preferences::GetNumber(FirstGemShop, 1) != 1 || Save::General.HasBoughtGems;
    if (hadFirst || !FindProductRow(Base::Gem, product)) return false;
    return std::ranges::none_of(storedPayments.Read(), [&product](const Payment& payment) {
        return payment.IsDoubled && payment.Product != product && IsPendingOrder(payment);
    });
}

}  // namespace Purchases
