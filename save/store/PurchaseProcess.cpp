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

// Products of the shop

Process GemPurchaseProcess(Id id) {
    auto* pack = FindProductRow(Base::Gem, id);
    if (!pack) return {};
    return {{.Reward = {{CurrencyType::Diamond, uint64_t(pack->Quantity)}},
             .Source = "Gem Shop",
             .Animation = RewardAnimation::Flight}};
}

Process OfferPurchaseProcess(Id id) {
    auto* offer = FindProductRow(Base::Offer, id);
    if (!offer) return {};
    auto countPurchase = [type = offer->Type] {
        Save::Offer.RecordPurchase(type);
        On::BuyOffer.Post(type);
    };
    return {{.Reward = offer->Reward,
             .Source = "Package Shop",
             .IsSoldOut = Save::Offer.IsSoldOut(offer->Type),
             .OnReward = countPurchase}};
}

Process StarterPurchaseProcess(Id id) {
    Process process = OfferPurchaseProcess(id);
    if (process) process->CountsForPurchaseEvent = false;
    return process;
}

MembershipPurchase GetPaidTerm(const Payment& payment) {
    bool isFromOtherSavedGame = !payment.Progress.empty() && payment.Progress != Save::General.Progress;
    return {payment.Transaction, payment.At, isFromOtherSavedGame ? UnbiasedTime::UtcNow() : DateTime()};
}

Process VipMemberPurchaseProcess(Id id) {
    if (!FindProductRow(Base::Offer, id)) return {};
    auto subscribe = [](const Payment& payment) { return Save::VipMember.AddPurchase(GetPaidTerm(payment)); };
    return {{.Reward = VipMemberSave::GetPurchaseReward(),
             .Source = "VipMember Package",
             .RemovesAds = false,
             .OnReward = [] { On::BuyOffer.Post(OfferType::MemberVIP); },
             .ActivateEntitlement = subscribe}};
}

Process NewVipMemberPurchaseProcess(Id id) {
    auto* card = FindProductRow(Base::NewVipMember, id);
    if (!card) return {};
    auto& cards = Save::NewVipMember;
    bool isNormalCard = card->Type == VipMemberType::Normal;
    auto activateCard = [isNormalCard](const Payment& payment) {
        return isNormalCard ? cards.BuyNormal(GetPaidTerm(payment)) : cards.BuyPremium(GetPaidTerm(payment));
    };
    return {{.Reward = card->Instant_Reward,
             .Source = "VipMember Package",
             .RemovesAds = false,
             .IsSoldOut = !cards.CanBuyCard(card->Type),
             .ActivateEntitlement = activateCard}};
}

// Returns diamonds that are worth as much as the product. The player receives them after paying twice for the same
// permanent goods, for example on two devices.
std::vector<LootData> GetCompensation(Id product) {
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
    bool isOwned = Save::GrowthPack.IsTrackUnlocked(track);
    return {{.Reward = isOwned ? GetCompensation(id) : std::vector<LootData>(),
             .Source = "Growth pack",
             .RemovesAds = false,
             .IsSoldOut = isOwned,
             .UnlockedPassTextKey = isOwned ? "" : "Growth pack",
             .ActivateEntitlement = unlock}};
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
    return {{.Reward = {Save::PiggyBank.GetDiamondReward()},
             .Source = "Piggy Bank",
             .Animation = RewardAnimation::Stream,
             .CanGrowUntilPaid = true,
             .RemovesAds = false,
             .OnReward = [] { Save::PiggyBank.ClaimDiamond(); }}};
}

// Heroes and pets. A purchase does not change the selected hero or pet.

template <class Rows>
std::optional<int> FindSoldId(const Rows& rows, Id id) {
    for (auto& row : rows)
        if (row.Cost && row.Cost->Product == id) return row.Id;
    return {};
}

// Returns the hero in a product. Some heroes are not for sale, but gift codes can contain their product. The ID of such
// a product ends with the hero's ID.
std::optional<int> FindHeroOfProduct(Id product) {
    if (std::optional<int> sold = FindSoldId(Base::Hero, product)) return sold;
    for (auto& hero : Base::Hero)
        if (product == ProductPrefix + "hero_" + std::to_string(hero.Id)) return hero.Id;
    return {};
}

Process HeroPurchaseProcess(Id id) {
    std::optional<int> hero = FindHeroOfProduct(id);
    if (!hero) return {};
    LootData goods(LootType::Hero, *hero);
    if (Utils::IsDuplicateReward(goods)) return {{.Reward = {goods}, .RemovesAds = false, .IsSoldOut = true}};
    auto unlockHero = [hero] { Save::Skin.Open(*hero, true); };
    return {{.RemovesAds = false, .OnReward = unlockHero, .ExtraRewards = {goods}}};
}

Process PetPurchaseProcess(Id id) {
    std::optional<int> pet = FindSoldId(Base::Pet, id);
    if (!pet) return {};
    LootData goods(LootType::Pet, *pet);
    if (Utils::IsDuplicateReward(goods)) return {{.Reward = {goods}, .RemovesAds = false, .IsSoldOut = true}};
    return {{.RemovesAds = false, .ExtraRewards = {goods}}};
}

// Event passes. A pass is valid for the event period in which the player pays, or for the next period if none is open.
// If the event has no periods, the pass is permanent.

PurchaseProcess CreatePassPurchase(GameEvent event, bool isSoldOut, const std::vector<LootData>& reward = {},
                                   const std::string& source = "") {
    return {.Reward = reward,
            .Source = source,
            .IsSoldOut = isSoldOut,
            .UnlockedPassTextKey = EventDefinition::Get(event).PassName,
            .Event = event,
            .IsPass = true};
}

// Returns the purchase of the battle pass. It includes the hero pass if the event of the hero pass is active and the
// player does not own that pass.
Process BattlePassPurchaseProcess(Id id) {
    auto* offer = FindProductRow(Base::Offer, id);
    if (!offer) return {};
    bool isSoldOut = Save::BattlePassVaruziv.BoughtPremium || Save::Offer.IsSoldOut(offer->Type);
    PurchaseProcess pass = CreatePassPurchase(GameEvent::BattlePass, isSoldOut, offer->Reward, "Package Shop");
    bool ownsHeroPass = Save::BattlePassCharacterCollectionSave.CheckOfferIsOwn(HeroType::Gojo);
    bool isHeroPassRunning = UnbiasedTime::UtcNow() < EventPeriods::GetOpenPeriod(GameEvent::HeroPass).End;
    if (isHeroPassRunning && !ownsHeroPass) pass.IncludedPass = GameEvent::HeroPass;
    return pass;
}

Process BattlePassCharacterPurchaseProcess(Id id) {
    auto* offer = FindProductRow(Base::OfferBattlePassCharacterTable, id);
    if (!offer) return {};
    bool isSoldOut = Save::BattlePassCharacterCollectionSave.CheckOfferIsOwn(offer->Type);
    return CreatePassPurchase(GameEvent::HeroPass, isSoldOut, offer->Reward, "BattlePass Character");
}

Process HalloweenPassPurchaseProcess(Id) {
    return CreatePassPurchase(GameEvent::Halloween, Save::Halloween.BoughtPremium);
}
Process ChristmasPassPurchaseProcess(Id) {
    return CreatePassPurchase(GameEvent::Christmas, Save::Christmas.BoughtPremium);
}
Process DailyBossPassPurchaseProcess(Id id) {
    if (!Save::DailyBoss.BoughtPremium) return CreatePassPurchase(GameEvent::DailyBoss, false);
    return {
        {.Reward = GetCompensation(id), .Source = "Boss Hunt pass", .IsSoldOut = true, .Event = GameEvent::DailyBoss}};
}

// Returns the purchase of a package that an event sells, or nullopt if no event sells this product.
Process EventPackagePurchaseProcess(Id id) {
    for (const EventDefinition& event : EventDefinition::GetAll()) {
        const EventPackages& packages = event.Packages;
        auto* package = packages.Rows ? FindProductRow(*packages.Rows, id) : nullptr;
        if (!package) continue;
        auto countPackage = [&packages, packageId = package->Id] { packages.RecordPurchase(packageId); };
        return {{.Reward = package->Reward,
                 .Source = packages.Source,
                 .CountsForPurchaseEvent = packages.CountsForPurchaseEvent,
                 .OnReward = countPackage,
                 .Event = event.Id}};
    }
    return {};
}

struct ProductHandler {
    std::string ProductId;
    Process (*CreatePurchase)(Id);
};

// The first matching handler is used. An ID that ends in "_" matches all products with this prefix. Products without a
// handler are packages of events.
const ProductHandler productHandlers[] = {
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

// Adds a hero or pet to the player's collection. Returns false if the player already owns it, or if the reward is
// neither a hero nor a pet.
bool AddToCollection(const LootData& goods) {
    int id = int(goods.GetIdOrAmount());
    bool isNewHero = goods.Type == LootType::Hero && !Save::Skin.FindHero(id);
    bool isNewPet = goods.Type == LootType::Pet && !Save::Pet.FindPet(id);
    if (isNewHero) Save::Skin.Open(id, true);
    if (isNewPet) Save::Pet.Open(id, true);
    return isNewHero || isNewPet;
}
}  // namespace

void PurchaseProcess::RestorePermanentGoods(const Payment& payment) const {
    bool isNew = RemovesAds && Save::General.Ads;
    if (RemovesAds) Save::General.SetAds(false);
    for (auto* goods : {&Reward, &ExtraRewards})
        for (const LootData& reward : *goods) isNew |= AddToCollection(reward);
    isNew |= ActivateEntitlement(payment);
    if (isNew && payment.State == PaymentState::Granted) On::PurchaseNotInCloudSave.Post();
    UnlockEventPasses(payment);
}

void PurchaseProcess::UnlockEventPasses(const Payment& payment) const {
    bool isNew = false;
    for (auto& [event, period] : payment.Of) {
        if (!EventPeriods::IsPeriodOpen(event, period)) continue;
        const EventDefinition& definition = EventDefinition::Get(event);
        const bool isPaymentNew = EventPeriods::AddPayment(event, payment);
        const bool isPassNew = IsPass && definition.UnlockPass();
        // A pass is unlocked each time its event period opens, so only a new payment makes the purchase new.
        isNew |= definition.HasSchedule() ? isPaymentNew : isPassNew;
    }
    if (isNew && payment.State == PaymentState::Granted) On::PurchaseNotInCloudSave.Post();
}

std::optional<PurchaseProcess> PurchaseProcessFactory::CreateReward(const std::string& productId) {
    if (!Base::Product.Find(productId)) return {};
    auto matchesProduct = [&productId](const ProductHandler& handler) {
        const bool isPrefix = handler.ProductId.ends_with('_');
        return isPrefix ? productId.starts_with(handler.ProductId) : productId == handler.ProductId;
    };
    const auto* handler = std::ranges::find_if(productHandlers, matchesProduct);
    const bool isEventPackage = handler == std::end(productHandlers);
    Process process = isEventPackage ? EventPackagePurchaseProcess(productId) : handler->CreatePurchase(productId);
    if (process) process->Product = productId;
    return process;
}
