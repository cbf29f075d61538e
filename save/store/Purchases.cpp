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
const StoredList<Payment> book("Purchases");

// A hero's number, or an amount.
int NumberOf(const LootData& reward) { return int(reward.Currency() ? reward.Currency()->Value : reward.Number()); }

void SetNumber(LootData& reward, int number) {
    if (auto* money = std::get_if<CurrencyData>(&reward.Data)) money->Value = number;
    if (auto* other = std::get_if<int64_t>(&reward.Data)) *other = number;
}

// Its first reward may be another one by now: the banner's hero, the piggy bank's content, or doubled diamonds.
bool MayChange(const Payment& payment) {
    if (payment.Promised.empty()) return false;
    const LootData& first = payment.Promised[0];
    return first.Type == LootType::Hero || payment.IsDoubled ||
           PurchaseProcessFactory::CreateReward(payment.Product)->CanGrowUntilPaid;
}

// What it is to bring: as its order says, or else as he is shown it today.
void Promise(Payment& payment) {
    std::optional<PurchaseProcess> process = PurchaseProcessFactory::CreateReward(payment.Product);
    if (!process) return;
    payment.Promised = process->Reward;
    OrderText order;
    if (FromText(payment.Order, order)) {
        if (order.Shown > 0 && !payment.Promised.empty()) SetNumber(payment.Promised[0], order.Shown);
    } else if (!payment.IsGift() && Purchases::IsFirstGemPurchase(payment.Product)) {
        payment.Promised[0].Pow(2);
    }
    payment.IsDoubled = FindProductRow(Base::Gem, payment.Product) && payment.Promised != process->Reward;
}

// Where the book has it: under its transaction, or else as the order that it pays.
std::vector<Payment>::iterator Find(std::vector<Payment>& payments, const Payment& paid) {
    auto known = std::ranges::find(payments, paid.Transaction, &Payment::Transaction);
    if (known != payments.end()) return known;
    return std::ranges::find_if(payments, [&paid](const Payment& other) {
        return other.State == PaymentState::Ordered && other.Order == paid.Order && other.Product == paid.Product;
    });
}

// What nobody has ordered here is promised by its order's text, or else today.
Payment EntryOf(const Payment& paid) {
    std::vector<Payment> payments = book.Read();
    auto known = Find(payments, paid);
    Payment entry = known == payments.end() ? paid : *known;
    if (known == payments.end()) Promise(entry);
    entry.Transaction = paid.Transaction;
    return entry;
}

// Last, so that all that has to come again comes in the same order.
void Note(Payment& granted) {
    granted.State = PaymentState::Granted;
    granted.Progress = Save::General.Progress;
    if (granted.Players.empty()) granted.Players = {Save::General.Player};
    std::vector<Payment> payments = book.Read();
    auto known = Find(payments, granted);
    if (known != payments.end()) payments.erase(known);
    payments.push_back(granted);
    book.Write(payments);
}

// A screen that fails while it listens must not cost the player the rest of what he has paid for.
void Guarded(const std::string& product, const std::function<void()>& step) {
    try {
        step();
    } catch (const std::exception& e) {
        LogException("[Purchases] While granting " + product, e);
    }
}

bool IsAnothers(const Payment& payment) {
    auto isOfHim = [](const std::string& player) { return Save::General.HasBelongedTo(player); };
    return !payment.Players.empty() && std::ranges::none_of(payment.Players, isOfHim);
}

// What an account has ordered waits until it is back, here or elsewhere: whoever plays on after it may be anybody.
bool IsBuyerHere(const Payment& payment) {
    return payment.Players.empty() || Contains(payment.Players, Save::General.Player);
}

bool IsOpen(const std::pair<const GameEvent, EventPeriod>& of) { return EventPeriods::IsOpen(of.first, of.second); }

void Give(const Payment& payment, const PurchaseProcess& process) {
    const std::string& product = payment.Product;
    Utils::Loot(process.Reward, process.Source);
    const bool isOfOpenTurn = std::ranges::all_of(payment.Of, IsOpen);  // else that one's record has counted it
    if (isOfOpenTurn) Guarded(product, process.OnReward);
    Guarded(product, [&] { process.Unlock(payment); });
    if (process.IsCounted) Guarded(product, [&] { Save::PurchaseEventSave.SetDataPurchase(product); });
    if (payment.IsDoubled) {
        Preferences::Set(FirstGemShop, 0);
        Save::General.HasBoughtGems = true;
    }
    Save::General.AddPaymentMark(payment.GetMark());
}

bool IsInProgress(const Payment& payment) { return Contains(Save::General.Paid, payment.GetMark()); }

// The store need not tell this device that another one, whose copy is here, has got its goods.
bool IsOpenOrderOfHis(const Payment& payment) {
    return payment.State == PaymentState::Ordered && !IsAnothers(payment) && !IsInProgress(payment);
}

// When it was granted and for which turns, as this progress has noted it: another device may have told it first. False:
// it has noted nothing.
bool FollowNote(Payment& payment, const std::vector<Payment>& noted) {
    auto note = std::ranges::find(noted, payment.Transaction, &Payment::Transaction);
    if (note == noted.end()) return false;
    payment.At = note->At;
    payment.Of = note->Of;
    return true;
}

// It has gathered since he ordered it.
bool HasMoreNow(const PurchaseProcess& process, const Payment& payment) {
    const CurrencyData* promised = payment.Promised[0].Currency();
    return process.CanGrowUntilPaid && promised && process.Reward[0].Currency()->Value > promised->Value;
}

// "Pet;2 | Currency;Diamond;300", and what it unlocks.
std::string Given(const PurchaseProcess& process) {
    std::string given = process.Unlocked;
    for (auto* goods : {&process.Reward, &process.Extras})
        for (const LootData& reward : *goods) given += (given.empty() ? "" : " | ") + ToText(reward);
    return given;
}
}  // namespace

namespace Purchases {

GrantResult Grant(const Payment& paid) {
    if (EventPeriods::OpenDuePeriods()) DatasaveManager::WriteNow();  // together with what it has changed in the book
    Payment payment = EntryOf(paid);
    if (payment.State == PaymentState::Granted) return GrantResult::GrantedBefore;
    if (!IsBuyerHere(payment)) return GrantResult::BelongsToAnotherPlayer;
    payment.At = UnbiasedTime::UtcNow();

    const std::string& product = payment.Product;
    std::optional<PurchaseProcess> process = GetProcess(payment);
    if (!process) {
        LogError("[Purchases] Invalid Product Id " + product);
        return GrantResult::Impossible;
    }
    payment.Promised =
        Utils::DrawRandomRewards(process->Reward);  // should it have to come again, nothing is drawn anew
    process->Reward = Utils::ResolveRewards(payment.Promised);

    for (std::optional<GameEvent> event : {process->Event, process->IncludedPass})
        if (event) payment.Of[*event] = EventPeriods::GetOpen(*event);
    // Also if a guest took only its pass along into his account's progress.
    const bool isNoted = FollowNote(payment, Save::Turns.GetPayments());
    const bool isInProgress = IsInProgress(payment);  // another device has granted it, and its copy is here
    if (isInProgress || isNoted) {
        process->Unlocked.clear();
        process->IncludedPass.reset();
    }

    Hold together = Preferences::BeginTransaction();
    if (!isInProgress) Give(payment, *process);
    Note(payment);
    DatasaveManager::WriteNow();
    if (isInProgress) return GrantResult::GrantedBefore;
    // Still in the same write, as those who listen may note what he has yet to be shown.
    Guarded(product, [&] { On::PurchaseGranted.Post(*process); });
    if (!product.empty()) Guarded(product, [&] { On::PurchaseRewarded.Post(product); });
    together.Release();
    Log(Format("[Purchases] {0} gave {1} (transaction {2} of {3})", product, Given(*process), payment.Transaction,
               payment.At.ToString()));
    return GrantResult::Granted;
}

bool IsGrantPending(const Payment& paid) {
    const Payment payment = EntryOf(paid);
    return payment.State == PaymentState::Ordered && IsBuyerHere(payment) && !IsInProgress(payment);
}

bool IsUnreported(const std::string& transaction) {
    return std::ranges::any_of(book.Read(), [&transaction](const Payment& payment) {
        return payment.Transaction == transaction && !payment.IsReported;
    });
}

void MarkAsReported(const std::string& transaction) {
    std::vector<Payment> payments = book.Read();
    std::ranges::find(payments, transaction, &Payment::Transaction)->IsReported = true;
    book.Write(payments);
}

void TransferPayments(const std::string& fromPlayer, const std::string& toPlayer) {
    std::vector<Payment> payments = book.Read();
    for (Payment& payment : payments)
        if (Contains(payment.Players, fromPlayer)) AddIfMissing(payment.Players, toPlayer);
    book.Write(payments);
}

void RestoreMissing() {
    Hold together = Preferences::BeginTransaction();
    for (const Payment& payment : GetGrantedPayments()) {
        std::optional<PurchaseProcess> process = GetProcess(payment);
        if (!process) continue;
        if (IsInProgress(payment) || payment.Progress != Save::General.Progress) {
            process->Unlock(payment);
            // Without rewards that was all of it: his other devices are not to bring it again.
            if (payment.Promised.empty() && Save::General.AddPaymentMark(payment.GetMark()))
                On::PurchaseNotInCloudSave.Post();
            continue;
        }
        process->Reward = Utils::ResolveRewards(process->Reward);
        for (auto& [event, turn] : payment.Of)
            if (!EventPeriods::IsOpen(event, turn) && UnbiasedTime::HasCertainlyPassed(turn.End))
                EventDefinition::Get(event).RemoveTokens(process->Reward);
        process->IsCounted &= PurchaseEventSave::IsInCurrentPeriod(payment.At);
        Give(payment, *process);
        Log(Format("[Purchases] {0} gave {1} again", payment.Product, Given(*process)));
        On::PurchaseNotInCloudSave.Post();
    }
    DatasaveManager::WriteNow();
}

void RestoreAll() {
    for (const Payment& payment : GetGrantedPayments())
        if (std::optional<PurchaseProcess> process = GetProcess(payment)) process->Unlock(payment);
}

std::vector<Payment> GetGrantedPayments() {
    std::vector<Payment> payments = book.Read();
    const std::vector<Payment> noted = Save::Turns.GetPayments();
    for (Payment& payment : payments) FollowNote(payment, noted);
    for (const Payment& payment : noted)
        if (!std::ranges::count(payments, payment.Transaction, &Payment::Transaction)) payments.push_back(payment);
    std::erase_if(payments, [](const Payment& payment) {
        // What a gift code has brought stays in its progress. An event's record tells of it without saying in which.
        bool isGiftElsewhere =
            payment.IsGift() && !payment.Progress.empty() && payment.Progress != Save::General.Progress;
        return payment.State != PaymentState::Granted || IsAnothers(payment) || isGiftElsewhere;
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
    // What was promised in place of a hero, a pet or a pass that he had is nothing to him who lacks that again.
    bool isReward = !process->Reward.empty() && !payment.Promised.empty();
    if (isReward && !HasMoreNow(*process, payment)) process->Reward = payment.Promised;
    return process;
}

void UpdateEventPeriods() {
    std::vector<Payment> payments = book.Read();
    const std::vector<Payment> noted = Save::Turns.GetPayments();
    for (Payment& payment : payments) FollowNote(payment, noted);
    book.Write(payments);
}

std::string MakeOrderText(const std::string& product, const std::vector<std::string>& identities) {
    constexpr size_t bytes = 9;
    Payment payment{.Product = product};
    Promise(payment);
    OrderText order{.Id = ToBase64(MakeSecretBytes(bytes)), .Identities = identities};
    if (MayChange(payment)) order.Shown = NumberOf(payment.Promised[0]);
    return ToText(order);
}

void BeginOrder(const std::string& product, const std::string& order) {
    Payment ordered{.Product = product,
                    .Order = order,
                    .At = UnbiasedTime::UtcNow(),
                    .State = PaymentState::Ordered,
                    .Players = {Save::General.Player}};
    Promise(ordered);
    book.Add(ordered);
    Preferences::Flush();
}

void EndOrder(const std::string& order) {
    book.EraseIf(
        [&order](const Payment& other) { return other.State == PaymentState::Ordered && other.Order == order; });
    Preferences::Flush();
}

void KeepOnlyOrders(const std::vector<std::string>& orders) {
    book.EraseIf([&orders](const Payment& other) {
        return other.State == PaymentState::Ordered && !Contains(orders, other.Order);
    });
}

bool IsOrderPending(const std::string& product) {
    return std::ranges::any_of(book.Read(), [&product](const Payment& payment) {
        return IsOpenOrderOfHis(payment) && payment.Product == product;
    });
}

bool IsIncludedInPendingOrder(const PurchaseProcess& process) {
    return std::ranges::any_of(book.Read(), [&process](const Payment& payment) {
        if (!IsOpenOrderOfHis(payment) || payment.Product == process.Product) return false;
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
    std::vector<Payment> payments = book.Read();
    for (Payment& payment : payments) period.CorrectTime({payment.At, StoredTime::Running});
    book.Write(payments);
}

bool IsFirstGemPurchase(const std::string& product) {
    bool hadFirst = Preferences::GetNumber(FirstGemShop, 1) != 1 || Save::General.HasBoughtGems;
    if (hadFirst || !FindProductRow(Base::Gem, product)) return false;
    return std::ranges::none_of(book.Read(), [&product](const Payment& payment) {
        return payment.IsDoubled && payment.Product != product && IsOpenOrderOfHis(payment);
    });
}

}  // namespace Purchases
