#include "save/events/Turns.h"

#include "framework/UnbiasedTime.h"
#include "save/Loot.h"
#include "save/RemoteConfig.h"
#include "save/Search.h"
#include "save/events/Bingo.h"
#include "save/events/Christmas.h"
#include "save/events/Halloween.h"
#include "save/events/NewHero.h"
#include "save/events/Pizza.h"
#include "save/events/Season.h"
#include "save/events/Wheel.h"
#include "save/player/General.h"
#include "save/player/User.h"
#include "save/quests/BattlePass.h"
#include "save/store/Offers.h"

namespace {
// What stands for the end of its turn in a record that belongs to none: its last one is over, no other has begun.
const DateTime NoTurn(1970, 1, 1);

// What an event keeps of its player for one turn.
struct Held {
    GameEvent Event;
    Season Dates;
    BaseDataSave& Record;
    DateTime& End;  // of that turn
    std::function<void()> Reset;
    LootData Unspent;            // the tokens that its packages sell, as many as he has left
    bool HasUnusedPass = false;  // bought, and nothing taken for it
    std::function<void()> BuyPass;
};

template <class Pass>
bool IsUnused(const Pass& pass) {
    return pass.BoughtPremium && pass.ReceivedPremium < 0;
}

std::vector<Held> All() {
    using enum GameEvent;
    auto& pizza = Save::BattleFood;
    auto& christmas = Save::Christmas;
    auto& halloween = Save::Halloween;
    auto& hero = Save::NewHeroMode;
    auto& bingo = Save::Bingo;
    auto& wheel = Save::WheelOfFortuneSave;
    auto& pass = Save::BattlePassVaruziv;
    auto& heroPass = Save::BattlePassCharacterCollectionSave.Open(HeroType::Gojo);
    auto buyBattlePass = [&] {
        Save::Offer.CountPurchase(OfferType::BattlePass);
        pass.BuyPremium();
    };
    uint64_t tickets = AmountOf(Save::User.Currency, CurrencyType::BingoTicket);
    return {
        {.Event = BattleFood,
         .Dates = Season::Pizza(),
         .Record = pizza,
         .End = pizza.EndTime,
         .Reset = [&] { pizza.Reset(); },
         .Unspent = {LootType::Pizza, pizza.NewPizzaAmount}},
        {.Event = Christmas,
         .Dates = Season::Christmas(),
         .Record = christmas,
         .End = christmas.EndTime,
         .Reset = [&] { christmas.Reset(); },
         .Unspent = {LootType::ChristmasBox, christmas.GiftBox},
         .HasUnusedPass = IsUnused(christmas),
         .BuyPass = [&] { christmas.BuyPremium(); }},
        {.Event = Halloween,
         .Dates = Season::Halloween(),
         .Record = halloween,
         .End = halloween.EndTime,
         .Reset = [&] { halloween.Reset(); },
         .Unspent = {LootType::Pumpkin, halloween.NewPumpkin},
         .HasUnusedPass = IsUnused(halloween),
         .BuyPass = [&] { halloween.BuyPremium(); }},
        {.Event = NewHero,
         .Dates = Season::NewHero(),
         .Record = hero,
         .End = hero.EndTime,
         .Reset = [&] { hero.Reset(); },
         .Unspent = {LootType::MedalHeroMode, hero.heroModeSave.Medal}},
        {.Event = Bingo,
         .Dates = Season::Bingo(),
         .Record = bingo,
         .End = bingo.EndTime,
         .Reset = [&] { bingo.Reset(); },
         .Unspent = {CurrencyType::BingoTicket, tickets}},
        {.Event = Wheel,
         .Dates = Season::Wheel(),
         .Record = wheel,
         .End = wheel.EndTime,
         .Reset = [&] { wheel.ResetEvent(); },
         .Unspent = {LootType::WheelOfFortuneCoin, wheel.CoinWheelOfFortune}},
        {.Event = BattlePass,
         .Dates = Season::BattlePass(),
         .Record = pass,
         .End = pass.EndTime,
         .Reset = [&] { pass.Reset(); },
         .HasUnusedPass = IsUnused(pass),
         .BuyPass = buyBattlePass},
        {.Event = HeroPass,
         .Dates = Season::HeroPass(),
         .Record = Save::BattlePassCharacterCollectionSave,
         .End = heroPass.EndTime,
         .Reset = [&] { heroPass.Reset(); },
         .HasUnusedPass = IsUnused(heroPass),
         .BuyPass = [&] { heroPass.BuyPremiumSuccess(); }},
    };
}

int AmountIn(const LootData& tokens) {
    return int(tokens.Currency() ? int64_t(tokens.Currency()->Value) : tokens.Number());
}
bool IsAlike(const LootData& a, const LootData& b) {
    auto *money = a.Currency(), *other = b.Currency();
    return a.Type == b.Type && (!money || !other || money->Type == other->Type);
}
LootData Tokens(const LootData& like, int amount) {
    if (auto* money = like.Currency()) return {money->Type, uint64_t(amount)};
    return {like.Type, amount};
}

// What comes once the turn is over is late. While the time is in doubt that may turn out only afterwards.
void Note(LatePayment paid) {
    paid.At = UnbiasedTime::Latest();
    for (const Held& held : All()) {
        bool mayBeLate = held.End <= paid.At || UnbiasedTime::IsInDoubt();
        if (held.Event == paid.Event && mayBeLate) Save::General.PaidLate.push_back(paid);
    }
    Save::General.Save();
}

// What was paid for late stays noted until a turn begins, since the record then begins anew once more.
void Renew(Held& held, const std::optional<Turn>& begun) {
    std::erase_if(Save::General.PaidLate, [&held](const LatePayment& paid) {
        bool cameInTime = paid.At < held.End;
        return paid.Event == held.Event && cameInTime;
    });
    int tokens = 0;
    bool hasPass = false;
    for (const LatePayment& paid : Save::General.PaidLate) {
        if (paid.Event != held.Event) continue;
        tokens += paid.Tokens;
        bool isForThisTurn = held.HasUnusedPass || (begun && paid.At >= begun->Start);
        hasPass |= paid.IsPass && isForThisTurn;
    }
    if (begun) std::erase_if(Save::General.PaidLate, [&](const LatePayment& paid) { return paid.Event == held.Event; });
    Save::General.Save();

    held.Reset();
    tokens = std::min(tokens, AmountIn(held.Unspent));
    if (tokens > 0) Utils::Loot({Tokens(held.Unspent, tokens)}, "");
    if (hasPass) held.BuyPass();
    held.Record.Save();
}

bool HasClosed(const Held& held) {
    DateTime closes = held.Dates.Closes(held.End);
    return held.End == NoTurn || (UnbiasedTime::IsOver(closes) && Save::RemoteConfig.FetchedAt() >= closes);
}
}  // namespace

std::set<GameEvent> Turns::Follow() {
    std::set<GameEvent> ended;
    for (Held& held : All()) {
        std::optional<Turn> now = held.Dates.Current();
        DateTime end = now ? now->End : NoTurn;
        bool isUnknown = held.End == DateTime();  // a new player, or one who comes from an earlier version
        bool isSame = isUnknown || end == held.End || (now && now->Start < held.End);  // also if it was prolonged
        if (!isSame) {
            if (!HasClosed(held)) continue;
            if (held.End != NoTurn) ended.insert(held.Event);
            Renew(held, now);  // battles count for its missions and its pass all year
        }
        // While the time is in doubt the banner's hero stays from day to day, but his turn gets no longer by that.
        bool isPutOff = isSame && !isUnknown && UnbiasedTime::IsInDoubt();
        if (held.End == end || isPutOff) continue;
        held.End = end;
        held.Record.Save();
    }
    return ended;
}

std::set<GameEvent> Turns::Lasting() {
    std::set<GameEvent> lasting;
    for (const Held& held : All())
        if (held.Dates.Lasts()) lasting.insert(held.Event);
    return lasting;
}

void Turns::NotePaid(const std::vector<LootData>& goods) {
    for (const Held& held : All()) {
        int tokens = 0;
        for (const LootData& reward : goods)
            if (IsAlike(held.Unspent, reward)) tokens += AmountIn(reward);
        if (tokens > 0) Note({.Event = held.Event, .Tokens = tokens});
    }
}

void Turns::NotePaidPass(GameEvent event) { Note({.Event = event, .IsPass = true}); }

void Turns::KeepPaidPasses(const std::vector<LatePayment>& noted) {
    std::vector<LatePayment>& late = Save::General.PaidLate;
    for (const Held& held : All()) {
        auto isHis = [&held](const LatePayment& paid) { return paid.Event == held.Event && paid.IsPass; };
        auto waiting = std::ranges::find_if(noted, isHis);
        if (waiting == noted.end() || std::ranges::any_of(late, isHis)) continue;
        late.push_back(*waiting);
        held.BuyPass();
    }
}
