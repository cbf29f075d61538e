#include "save/storage/EarlierVersions.h"

#include "content/events/NewHero.h"
#include "content/store/Money.h"
#include "content/store/Offer.h"
#include "content/store/Vip.h"
#include "framework/UnbiasedTime.h"
#include "save/Search.h"
#include "save/events/Turns.h"
#include "save/player/General.h"
#include "save/player/Vip.h"
#include "save/store/Purchases.h"

namespace {
// For what nobody noted: no event's turn was then.
const Turn LongPast{DateTime::FromUnixTime(0), DateTime::FromUnixTime(0)};

// What was paid stood in one list, what was ordered in another, and up to two keys told all else.
void GatherPayments() {
    std::vector<std::string> earlier = Preferences::Keys("Purchases/");
    if (earlier.empty()) return;
    std::vector<Payment> payments = PaymentBook.Read();
    const std::string granted = "Purchases/Granted/", unreported = "Purchases/Unreported/";
    for (const std::string& key : Preferences::Keys(granted)) {
        std::string transaction = key.substr(granted.size());
        bool isReported = !Preferences::Has(unreported + transaction);
        payments.push_back({.Transaction = transaction,
                            .Product = Preferences::Text(key),
                            .State = isReported ? PaymentState::Reported : PaymentState::Granted,
                            .Of = LongPast});
    }
    std::vector<Payment> toCome = StoredList<Payment>("Purchases/Pending").Read();
    for (const std::string& product : StoredList<std::string>("Purchases/Ordered").Read())
        toCome.push_back({.Product = product, .State = PaymentState::Ordered});
    for (const std::string& key : earlier) Preferences::Delete(key);
    PaymentBook.Write(payments);
    for (Payment& payment : toCome) {
        if (payment.At == DateTime()) payment.At = UnbiasedTime::UtcNow();
        Purchases::Promise(payment);
        PaymentBook.Add(payment);
    }
}

// Nobody noted who stood on the banner when a pack was paid for. Whoever does so today was not.
void ForgetUnknownHeroes() {
    std::vector<Payment> payments = PaymentBook.Read();
    bool isChanged = false;
    for (Payment& payment : payments) {
        auto* pack = FindProduct(Base::NewHeroModeExchange, payment.Product);
        if (!pack || payment.State < PaymentState::Granted || !payment.Promised.empty()) continue;
        payment.Promised = pack->Reward;
        std::erase_if(payment.Promised, [](const LootData& reward) { return reward.Type == LootType::Hero; });
        isChanged = true;
    }
    if (isChanged) PaymentBook.Write(payments);
}

// No record was put aside, but some told the end of the turn that they belonged to.
void BeginShelves() {
    for (const EventKind& event : EventKind::All()) {
        if (!event.TakesTurns() || !event.EndTime || Save::Turns.Of.contains(event.Id)) continue;
        DateTime end = event.EndTime();
        if (end != DateTime()) Save::Turns.Of[event.Id].Open = {std::min(end.AddDays(-1), UnbiasedTime::UtcNow()), end};
    }
}

// Only the end of a card was known. It has had all that was paid for it by then; what a copy lacks comes again.
void ListCards(std::vector<PaidTerm>& cards, DateTime end, const std::string& product) {
    if (!cards.empty() || end == DateTime()) return;
    for (const Payment& payment : Purchases::GrantedPayments()) {
        bool isInCopy = payment.Progress.empty() || Holds(Save::General.Paid, payment.Mark());
        if (payment.Product == product && isInCopy) cards.push_back({payment.Transaction});
    }
    cards.push_back({"", end - PaidTerm::Length});
}

void ListMemberships() {
    NewVipMemberSave& cards = Save::NewVipMember;
    ListCards(cards.Normal, cards.Time_Of_Existence_Normal, Base::NewVipMember[VipMemberType::Normal].Product);
    ListCards(cards.Premium, cards.Time_Of_Existence_Premium, Base::NewVipMember[VipMemberType::Premium].Product);
    VipMemberSave& subscription = Save::VipMember;
    DateTime end = subscription.LastDailyRewardTime.AddDays(subscription.DeliveriesLeft());
    if (subscription.IsSubscribed()) ListCards(subscription.Purchases, end, Base::Offer[OfferType::MemberVIP].Product);
}
}  // namespace

void EarlierVersions::Rewrite() {
    GatherPayments();
    ForgetUnknownHeroes();
    BeginShelves();
    ListMemberships();
}
