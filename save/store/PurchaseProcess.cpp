#include "save/store/PurchaseProcess.h"

#include "content/progression/Pet.h"
#include "content/store/BattlePass.h"
#include "content/store/Money.h"
#include "content/store/PiggyBank.h"
#include "content/store/Product.h"
#include "content/store/Vip.h"
#include "engine/device/Preferences.h"
#include "framework/Events.h"
#include "save/Loot.h"
#include "save/events/Christmas.h"
#include "save/events/DailyBoss.h"
#include "save/events/EventPeriods.h"
#include "save/events/Halloween.h"
#include "save/player/General.h"
#include "save/player/Offers.h"
#include "save/player/Pets.h"
#include "save/player/Skins.h"
#include "save/player/Vip.h"
#include "save/quests/BattlePass.h"
#include "save/store/GrowthPacks.h"
#include "save/store/PiggyBank.h"
#include "save/store/Purchases.h"
#include "save/store/ZonePacks.h"

namespace {
using Process = std::optional<PurchaseProcess>;
using Id = const std::string&;

// The shop

Process GemPurchaseProcess(Id id) {
    auto* pack = FindProductRow(Base::Gem, id);
    if (!pack) return {};
    return {{.Reward = {{CurrencyType::Diamond, uint64_t(pack->Quantity)}},
             .Source = "Gem Shop",
             .Arrival = RewardAnimation::Flight}};
}

Process OfferPurchaseProcess(Id id) {
    auto* offer = FindProductRow(Base::Offer, id);
    if (!offer) return {};
    auto count = [type = offer->Type] {
        Save::Offer.CountPurchase(type);
        On::BuyOffer.Post(type);
    };
    return {{.Reward = offer->Reward,
             .Source = "Package Shop",
             .IsSoldOut = Save::Offer.IsSoldOut(offer->Type),
             .OnReward = count}};
}

Process StarterPurchaseProcess(Id id) {
    Process process = OfferPurchaseProcess(id);
    if (process) process->IsCounted = false;
    return process;
}

PaidTerm TermOf(const Payment& payment) {
    bool isMoved = !payment.Progress.empty() && payment.Progress != Save::General.Progress;
    return {payment.Transaction, payment.At, isMoved ? UnbiasedTime::UtcNow() : DateTime()};
}

Process VipMemberPurchaseProcess(Id id) {
    if (!FindProductRow(Base::Offer, id)) return {};
    auto subscribe = [](const Payment& payment) { return Save::VipMember.Subscribe(TermOf(payment)); };
    return {{.Reward = VipMemberSave::GetPurchaseReward(),
             .Source = "VipMember Package",
             .RemovesAds = false,
             .OnReward = [] { On::BuyOffer.Post(OfferType::MemberVIP); },
             .ActivateRight = subscribe}};
}

Process NewVipMemberPurchaseProcess(Id id) {
    auto* card = FindProductRow(Base::NewVipMember, id);
    if (!card) return {};
    auto& cards = Save::NewVipMember;
    bool isNormal = card->Type == VipMemberType::Normal;
    auto join = [isNormal](const Payment& payment) {
        return isNormal ? cards.BuyNormal(TermOf(payment)) : cards.BuyPremium(TermOf(payment));
    };
    return {{.Reward = card->Instant_Reward,
             .Source = "VipMember Package",
             .RemovesAds = false,
             .IsSoldOut = !cards.IsForSale(card->Type),
             .ActivateRight = join}};
}

// What is his for ever can still be paid for twice, on two devices: then it brings diamonds that are worth its price.
std::vector<LootData> DiamondsFor(Id product) {
    int diamonds = 0;
    for (auto& pack : Base::Gem)
        if (auto* sold = Base::Product.Find(pack.Product); sold && sold->Price <= Base::Product[product].Price)
            diamonds = std::max(diamonds, pack.Quantity);
    return {{CurrencyType::Diamond, uint64_t(diamonds)}};
}

template <GrowthPackType track>
Process OfferGrowthPackPurchaseProcess(Id id) {
    auto unlock = [](const Payment&) {
        bool isNew = Save::GrowthPack.UnlockPremium(track);
        On::UpdateGrowthItem.Post();
        return isNew;
    };
    bool isOwned = Save::GrowthPack.IsUnlocked(track);
    return {{.Reward = isOwned ? DiamondsFor(id) : std::vector<LootData>(),
             .Source = "Growth pack",
             .RemovesAds = false,
             .IsSoldOut = isOwned,
             .Unlocked = isOwned ? "" : "Growth pack",
             .ActivateRight = unlock}};
}

Process ZonePackPurchaseProcess(Id id) {
    auto* pack = FindProductRow(Base::ZonePackage, id);
    if (!pack) return {};
    auto count = [zone = pack->Id] {
        Save::ZonePack.AddPackSave({.ZoneId = zone, .Buy = 1});
        On::BuyZonePackage.Post(zone);
    };
    return {{.Reward = pack->Reward, .Source = "Zone Package", .RemovesAds = false, .OnReward = count}};
}

Process PiggyBankExchangePurchaseProcess(Id id) {
    if (!FindProductRow(Base::PiggyBank, id)) return {};
    return {{.Reward = {Save::PiggyBank.GetContent()},
             .Source = "Piggy Bank",
             .Arrival = RewardAnimation::Stream,
             .CanGrowUntilPaid = true,
             .RemovesAds = false,
             .OnReward = [] { Save::PiggyBank.ClaimDiamond(); }}};
}

// Heroes and pets: who is chosen stays chosen

template <class Rows>
std::optional<int> SoldAs(const Rows& rows, Id id) {
    for (auto& row : rows)
        if (row.Cost && row.Cost->Product == id) return row.Id;
    return {};
}

// No shop sells who is a prize, but a gift code may name his product: it ends in his number.
std::optional<int> HeroOf(Id product) {
    if (std::optional<int> sold = SoldAs(Base::Hero, product)) return sold;
    for (auto& hero : Base::Hero)
        if (product == ProductPrefix + "hero_" + std::to_string(hero.Id)) return hero.Id;
    return {};
}

Process HeroPurchaseProcess(Id id) {
    std::optional<int> hero = HeroOf(id);
    if (!hero) return {};
    LootData goods(LootType::Hero, *hero);
    if (Utils::IsAlreadyOwned(goods)) return {{.Reward = {goods}, .RemovesAds = false, .IsSoldOut = true}};
    auto own = [hero] { Save::Skin.Open(*hero, true); };
    return {{.RemovesAds = false, .OnReward = own, .Extras = {goods}}};
}

Process PetPurchaseProcess(Id id) {
    std::optional<int> pet = SoldAs(Base::Pet, id);
    if (!pet) return {};
    LootData goods(LootType::Pet, *pet);
    if (Utils::IsAlreadyOwned(goods)) return {{.Reward = {goods}, .RemovesAds = false, .IsSoldOut = true}};
    return {{.RemovesAds = false, .Extras = {goods}}};
}

// Passes: each is his for the turn in which he pays, or between two for the next; for good where the event takes none

PurchaseProcess PassOf(GameEvent event, bool isSoldOut, const std::vector<LootData>& reward = {},
                       const std::string& source = "") {
    return {.Reward = reward,
            .Source = source,
            .IsSoldOut = isSoldOut,
            .Unlocked = EventDefinition::Get(event).PassName,
            .Event = event,
            .IsPass = true};
}

// It brings the hero's along if that runs as he pays.
Process BattlePassPurchaseProcess(Id id) {
    auto* offer = FindProductRow(Base::Offer, id);
    if (!offer) return {};
    bool isSoldOut = Save::BattlePassVaruziv.BoughtPremium || Save::Offer.IsSoldOut(offer->Type);
    PurchaseProcess pass = PassOf(GameEvent::BattlePass, isSoldOut, offer->Reward, "Package Shop");
    bool hasHeros = Save::BattlePassCharacterCollectionSave.CheckOfferIsOwn(HeroType::Gojo);
    bool runsHeros = UnbiasedTime::UtcNow() < EventPeriods::GetOpen(GameEvent::HeroPass).End;
    if (runsHeros && !hasHeros) pass.IncludedPass = GameEvent::HeroPass;
    return pass;
}

Process BattlePassCharacterPurchaseProcess(Id id) {
    auto* offer = FindProductRow(Base::OfferBattlePassCharacterTable, id);
    if (!offer) return {};
    bool isSoldOut = Save::BattlePassCharacterCollectionSave.CheckOfferIsOwn(offer->Type);
    return PassOf(GameEvent::HeroPass, isSoldOut, offer->Reward, "BattlePass Character");
}

Process HalloweenPassPurchaseProcess(Id) { return PassOf(GameEvent::Halloween, Save::Halloween.BoughtPremium); }
Process ChristmasPassPurchaseProcess(Id) { return PassOf(GameEvent::Christmas, Save::Christmas.BoughtPremium); }
Process DailyBossPassPurchaseProcess(Id id) {
    if (!Save::DailyBoss.BoughtPremium) return PassOf(GameEvent::DailyBoss, false);
    return {{.Reward = DiamondsFor(id), .Source = "Boss Hunt pass", .IsSoldOut = true, .Event = GameEvent::DailyBoss}};
}

// What an event sells.
Process PackageProcess(Id id) {
    for (const EventDefinition& event : EventDefinition::GetAll()) {
        const EventPackages& packages = event.Packages;
        auto* package = packages.Rows ? FindProductRow(*packages.Rows, id) : nullptr;
        if (!package) continue;
        auto count = [&packages, number = package->Id] { packages.Count(number); };
        return {{.Reward = package->Reward,
                 .Source = packages.Source,
                 .IsCounted = packages.IsCounted,
                 .OnReward = count,
                 .Event = event.Id}};
    }
    return {};
}

// A product belongs to the first family that has its whole name, or its beginning where that ends in "_"; or else to an
// event.
const std::pair<std::string, Process (*)(Id)> families[] = {
    {ProductPrefix + "gem_", GemPurchaseProcess},
    {ProductPrefix + "offer_0", StarterPurchaseProcess},
    {ProductPrefix + "offer_1", BattlePassPurchaseProcess},
    {ProductPrefix + "offer_9", VipMemberPurchaseProcess},
    {ProductPrefix + "offer_", OfferPurchaseProcess},
    {ProductPrefix + "vipmember_", NewVipMemberPurchaseProcess},
    {ProductPrefix + "growth_1", OfferGrowthPackPurchaseProcess<GrowthPackType::Premium5Dollars>},
    {ProductPrefix + "growth_2", OfferGrowthPackPurchaseProcess<GrowthPackType::Premium10Dollars>},
    {ProductPrefix + "zone_pack_", ZonePackPurchaseProcess},
    {ProductPrefix + "piggybank_", PiggyBankExchangePurchaseProcess},
    {ProductPrefix + "hero_", HeroPurchaseProcess},
    {ProductPrefix + "pet_", PetPurchaseProcess},
    {ProductPrefix + "battle_", BattlePassCharacterPurchaseProcess},
    {PurchaseProductKey::QuarloPlenthHalloween_premium, HalloweenPassPurchaseProcess},
    {PurchaseProductKey::QuarloPlenthChristmas_premium, ChristmasPassPurchaseProcess},
    {PurchaseProductKey::QuarloPlenthDailyboss_premium, DailyBossPassPurchaseProcess},
};

// A hero or a pet, if he does not have it. Further copies of a hero are goods.
bool Own(const LootData& goods) {
    int id = int(goods.Number());
    bool isNewHero = goods.Type == LootType::Hero && !Save::Skin.Find(id);
    bool isNewPet = goods.Type == LootType::Pet && !Save::Pet.Find(id);
    if (isNewHero) Save::Skin.Open(id, true);
    if (isNewPet) Save::Pet.Open(id, true);
    return isNewHero || isNewPet;
}
}  // namespace

void PurchaseProcess::Unlock(const Payment& payment) const {
    bool isNew = RemovesAds && Save::General.Ads;
    if (RemovesAds) Save::General.SetAds(false);
    for (auto* goods : {&Reward, &Extras})
        for (const LootData& one : *goods) isNew |= Own(one);
    isNew |= ActivateRight(payment);
    if (isNew && payment.State == PaymentState::Granted) On::PurchaseNotInCloudSave.Post();
    UnlockEventPasses(payment);
}

void PurchaseProcess::UnlockEventPasses(const Payment& payment) const {
    bool isNew = false;
    for (auto& [event, turn] : payment.Of) {
        if (!EventPeriods::IsOpen(event, turn)) continue;
        const EventDefinition& kind = EventDefinition::Get(event);
        const bool isNoted = EventPeriods::AddPayment(event, payment);
        const bool hasOpened = IsPass && kind.UnlockPass();
        isNew |= kind.HasPeriods() ? isNoted : hasOpened;  // each turn opens all that is noted anew
    }
    if (isNew && payment.State == PaymentState::Granted) On::PurchaseNotInCloudSave.Post();
}

std::optional<PurchaseProcess> PurchaseProcessFactory::CreateReward(const std::string& productId) {
    if (!Base::Product.Find(productId)) return {};
    auto isOfFamily = [&productId](auto& family) {
        return family.first.ends_with('_') ? productId.starts_with(family.first) : productId == family.first;
    };
    auto family = std::ranges::find_if(families, isOfFamily);
    Process process = family == std::end(families) ? PackageProcess(productId) : family->second(productId);
    if (process) process->Product = productId;
    return process;
}
