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
// Products of the shop

std::optional<PurchaseProcess> GemPurchaseProcess(const std::string& productId) {
    auto* gemPack = FindProductRow(Base::Gem, productId);
    if (!gemPack) return {};
    return PurchaseProcess{.Reward = {{CurrencyType::Diamond, uint64_t(gemPack->Quantity)}},
                           .Source = "Gem Shop",
                           .Animation = RewardAnimation::Flight};
}

std::optional<PurchaseProcess> OfferPurchaseProcess(const std::string& productId) {
    const OfferEntity* offer = FindProductRow(Base::Offer, productId);
    if (!offer) return {};
    auto countPurchase = [offerType = offer->Type] {
        Save::Offer.RecordPurchase(offerType);
        On::BuyOffer.Post(offerType);
    };
    return PurchaseProcess{.Reward = offer->Reward,
                           .Source = "Package Shop",
                           .IsSoldOut = Save::Offer.IsSoldOut(offer->Type),
                           .OnReward = countPurchase};
}

std::optional<PurchaseProcess> StarterPurchaseProcess(const std::string& productId) {
    std::optional<PurchaseProcess> purchase = OfferPurchaseProcess(productId);
    if (purchase) purchase->CountsForPurchaseEvent = false;
    return purchase;
}

// Returns the term of a membership. If the player bought it in another saved game, the current saved game receives only
// the remaining days.
MembershipPurchase GetPaidTerm(const Payment& payment) {
    const bool isFromOtherSavedGame = !payment.Progress.empty() && payment.Progress != Save::General.Progress;
    return {.Transaction = payment.Transaction,
            .Paid = payment.At,
            .Moved = isFromOtherSavedGame ? UnbiasedTime::UtcNow() : DateTime()};
}

std::optional<PurchaseProcess> VipMemberPurchaseProcess(const std::string& productId) {
    const bool isKnownProduct = FindProductRow(Base::Offer, productId);
    if (!isKnownProduct) return {};
    return PurchaseProcess{
        .Reward = VipMemberSave::GetPurchaseReward(),
        .Source = "VipMember Package",
        .RemovesAds = false,
        .OnReward = [] { On::BuyOffer.Post(OfferType::MemberVIP); },
        .ActivateEntitlement =
            [](const Payment& payment) { return Save::VipMember.AddPurchase(GetPaidTerm(payment)); }};
}

bool ActivateNormalCard(const Payment& payment) { return Save::NewVipMember.BuyNormal(GetPaidTerm(payment)); }
bool ActivatePremiumCard(const Payment& payment) { return Save::NewVipMember.BuyPremium(GetPaidTerm(payment)); }

std::optional<PurchaseProcess> NewVipMemberPurchaseProcess(const std::string& productId) {
    auto* monthlyCard = FindProductRow(Base::NewVipMember, productId);
    if (!monthlyCard) return {};
    const bool isNormalCard = monthlyCard->Type == VipMemberType::Normal;
    return PurchaseProcess{.Reward = monthlyCard->Instant_Reward,
                           .Source = "VipMember Package",
                           .RemovesAds = false,
                           .IsSoldOut = !Save::NewVipMember.CanBuyCard(monthlyCard->Type),
                           .ActivateEntitlement = isNormalCard ? ActivateNormalCard : ActivatePremiumCard};
}

// Returns diamonds that are worth as much as the product. The player receives them after paying twice for the same
// permanent goods, for example on two devices.
std::vector<LootData> GetRewardForDoublePayment(const std::string& productId) {
    const float productPrice = Base::Product[productId].Price;
    int diamonds = 0;
    for (auto& gemPack : Base::Gem) {
        auto* gemProduct = Base::Product.Find(gemPack.Product);
        const bool isAffordable = gemProduct && gemProduct->Price <= productPrice;
        if (isAffordable) diamonds = std::max(diamonds, gemPack.Quantity);
    }
    return {{CurrencyType::Diamond, uint64_t(diamonds)}};
}

bool UnlockGrowthPack(GrowthPackType track) {
    const bool isNewlyUnlocked = Save::GrowthPack.UnlockPremium(track);
    On::UpdateGrowthItem.Post();
    return isNewlyUnlocked;
}

PurchaseProcess CreateGrowthPackPurchase(const std::string& productId, GrowthPackType track) {
    PurchaseProcess purchase{.Source = "Growth pack",
                             .RemovesAds = false,
                             .IsSoldOut = Save::GrowthPack.IsTrackUnlocked(track),
                             .ActivateEntitlement = [track](const Payment&) { return UnlockGrowthPack(track); }};
    if (purchase.IsSoldOut) purchase.Reward = GetRewardForDoublePayment(productId);
    else purchase.UnlockedPassTextKey = "Growth pack";
    return purchase;
}

template <GrowthPackType track>
std::optional<PurchaseProcess> OfferGrowthPackPurchaseProcess(const std::string& productId) {
    return CreateGrowthPackPurchase(productId, track);
}

std::optional<PurchaseProcess> ZonePackPurchaseProcess(const std::string& productId) {
    const ZonePackEntity* zonePack = FindProductRow(Base::ZonePackage, productId);
    if (!zonePack) return {};
    auto countPurchase = [zone = zonePack->Id] {
        Save::ZonePack.AddPackSave({.ZoneId = zone, .Buy = 1});
        On::BuyZonePackage.Post(zone);
    };
    return PurchaseProcess{
        .Reward = zonePack->Reward, .Source = "Zone Package", .RemovesAds = false, .OnReward = countPurchase};
}

std::optional<PurchaseProcess> PiggyBankExchangePurchaseProcess(const std::string& productId) {
    const bool isKnownProduct = FindProductRow(Base::PiggyBank, productId);
    if (!isKnownProduct) return {};
    return PurchaseProcess{.Reward = {Save::PiggyBank.GetDiamondReward()},
                           .Source = "Piggy Bank",
                           .Animation = RewardAnimation::Stream,
                           .CanGrowUntilPaid = true,
                           .RemovesAds = false,
                           .OnReward = [] { Save::PiggyBank.ClaimDiamond(); }};
}

// Heroes and pets. A purchase does not change the selected hero or pet.

// Returns the ID of the hero or pet that the product sells.
template <class Rows>
std::optional<int> FindSoldId(const Rows& rows, const std::string& productId) {
    for (auto& row : rows)
        if (row.Cost && row.Cost->Product == productId) return row.Id;
    return {};
}

// Returns the hero that a product contains. Products of heroes that the shop does not sell exist for gift codes. Their
// ID ends with the ID of the hero.
std::optional<int> FindHeroOfProduct(const std::string& productId) {
    const std::optional<int> soldHero = FindSoldId(Base::Hero, productId);
    if (soldHero) return soldHero;
    for (const HeroEntity& hero : Base::Hero)
        if (productId == ProductPrefix + "hero_" + std::to_string(hero.Id)) return hero.Id;
    return {};
}

// Describes the purchase of a hero or pet that the player already owns. Utils::Loot() replaces the hero or pet in
// `Reward` when it grants the purchase.
PurchaseProcess CreateDuplicatePurchase(const LootData& ownedHeroOrPet) {
    return {.Reward = {ownedHeroOrPet}, .RemovesAds = false, .IsSoldOut = true};
}

std::optional<PurchaseProcess> HeroPurchaseProcess(const std::string& productId) {
    const std::optional<int> heroId = FindHeroOfProduct(productId);
    if (!heroId) return {};
    const LootData hero(LootType::Hero, *heroId);
    if (Utils::IsDuplicateReward(hero)) return CreateDuplicatePurchase(hero);
    auto unlockHero = [heroId] { Save::Skin.AddHero(*heroId); };
    return PurchaseProcess{.RemovesAds = false, .OnReward = unlockHero, .ExtraRewards = {hero}};
}

std::optional<PurchaseProcess> PetPurchaseProcess(const std::string& productId) {
    const std::optional<int> petId = FindSoldId(Base::Pet, productId);
    if (!petId) return {};
    const LootData pet(LootType::Pet, *petId);
    if (Utils::IsDuplicateReward(pet)) return CreateDuplicatePurchase(pet);
    return PurchaseProcess{.RemovesAds = false, .ExtraRewards = {pet}};
}

// Event passes. A pass is valid for the event period in which the player pays, or for the next period if none is open.
// If the event has no periods, the pass is permanent.

PurchaseProcess CreatePassPurchase(GameEvent event, bool isSoldOut = false) {
    return {.IsSoldOut = isSoldOut,
            .UnlockedPassTextKey = EventDefinition::Get(event).PassNameTextKey,
            .Event = event,
            .IsPass = true};
}

// Whether the event of the hero pass is active and the player does not own this pass.
bool CanBuyHeroPass() {
    const bool isOwned = Save::BattlePassCharacterCollectionSave.CheckOfferIsOwn(HeroType::Gojo);
    const bool isActive = UnbiasedTime::UtcNow() < EventPeriods::GetOpenPeriod(GameEvent::HeroPass).End;
    return isActive && !isOwned;
}

// Returns the purchase of the battle pass. It includes the hero pass if the player can buy that pass.
std::optional<PurchaseProcess> BattlePassPurchaseProcess(const std::string& productId) {
    const OfferEntity* offer = FindProductRow(Base::Offer, productId);
    if (!offer) return {};
    const bool isPassOwned = Save::BattlePassVaruziv.BoughtPremium;
    const bool isSoldOut = isPassOwned || Save::Offer.IsSoldOut(offer->Type);
    PurchaseProcess purchase = CreatePassPurchase(GameEvent::BattlePass, isSoldOut);
    purchase.Reward = offer->Reward;
    purchase.Source = "Package Shop";
    if (CanBuyHeroPass()) purchase.IncludedPass = GameEvent::HeroPass;
    return purchase;
}

std::optional<PurchaseProcess> BattlePassCharacterPurchaseProcess(const std::string& productId) {
    auto* offer = FindProductRow(Base::OfferBattlePassCharacterTable, productId);
    if (!offer) return {};
    const bool isSoldOut = Save::BattlePassCharacterCollectionSave.CheckOfferIsOwn(offer->Type);
    PurchaseProcess purchase = CreatePassPurchase(GameEvent::HeroPass, isSoldOut);
    purchase.Reward = offer->Reward;
    purchase.Source = "BattlePass Character";
    return purchase;
}

std::optional<PurchaseProcess> HalloweenPassPurchaseProcess(const std::string&) {
    return CreatePassPurchase(GameEvent::Halloween, Save::Halloween.BoughtPremium);
}

std::optional<PurchaseProcess> ChristmasPassPurchaseProcess(const std::string&) {
    return CreatePassPurchase(GameEvent::Christmas, Save::Christmas.BoughtPremium);
}

std::optional<PurchaseProcess> DailyBossPassPurchaseProcess(const std::string& productId) {
    const bool isOwned = Save::DailyBoss.BoughtPremium;
    if (!isOwned) return CreatePassPurchase(GameEvent::DailyBoss);
    return PurchaseProcess{.Reward = GetRewardForDoublePayment(productId),
                           .Source = "Boss Hunt pass",
                           .IsSoldOut = true,
                           .Event = GameEvent::DailyBoss};
}

// Returns the purchase of a package that an event sells, or nullopt if no event sells this product.
std::optional<PurchaseProcess> EventPackagePurchaseProcess(const std::string& productId) {
    for (const EventDefinition& event : EventDefinition::GetAll()) {
        const EventPackages& packages = event.Packages;
        const PackageEntity* package = packages.Rows ? FindProductRow(*packages.Rows, productId) : nullptr;
        if (!package) continue;
        auto countPurchase = [&packages, packageId = package->Id] { packages.RecordPurchase(packageId); };
        return PurchaseProcess{.Reward = package->Reward,
                               .Source = packages.Source,
                               .CountsForPurchaseEvent = packages.CountsForPurchaseEvent,
                               .OnReward = countPurchase,
                               .Event = event.Id};
    }
    return {};
}

struct ProductHandler {
    std::string ProductId;  // an ID that ends in "_" matches all products with this prefix
    std::optional<PurchaseProcess> (*CreatePurchase)(const std::string& productId);

    bool Matches(const std::string& productId) const {
        const bool isPrefix = ProductId.ends_with('_');
        return isPrefix ? productId.starts_with(ProductId) : productId == ProductId;
    }
};

// The first matching handler is used. Products without a handler are packages of events.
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

const ProductHandler* FindHandler(const std::string& productId) {
    for (const ProductHandler& handler : productHandlers)
        if (handler.Matches(productId)) return &handler;
    return nullptr;
}

// Adds a hero or pet to the player's collection. Returns false if the player already owns it, or if the reward is
// neither a hero nor a pet.
bool AddToCollection(const LootData& reward) {
    const int heroOrPetId = int(reward.GetIdOrAmount());
    const bool isNewHero = reward.Type == LootType::Hero && !Save::Skin.FindHero(heroOrPetId);
    const bool isNewPet = reward.Type == LootType::Pet && !Save::Pet.FindPet(heroOrPetId);
    if (isNewHero) Save::Skin.AddHero(heroOrPetId);
    if (isNewPet) Save::Pet.AddPet(heroOrPetId);
    return isNewHero || isNewPet;
}

// Adds all heroes and pets among the rewards to the player's collection. Returns false if there is no new one.
bool AddAllToCollection(const std::vector<LootData>& rewards) {
    bool hasNewReward = false;
    for (const LootData& reward : rewards)
        if (AddToCollection(reward)) hasNewReward = true;
    return hasNewReward;
}

// Turns off the ads. Returns false if they were already off.
bool TurnOffAds() {
    const bool wereAdsOn = Save::General.Ads;
    Save::General.SetAds(false);
    return wereAdsOn;
}

// Called when the saved game has received missing goods. If they belong to an earlier payment, the cloud save lacks
// them as well and must be updated.
void ReportMissingGoods(const Payment& payment) {
    const bool isEarlierPayment = payment.State == PaymentState::Granted;
    if (isEarlierPayment) On::PurchaseNotInCloudSave.Post();
}

// Adds a payment to the open period of an event. Unlocks the pass if the payment is for the pass. Returns false if the
// event already contained the purchase.
bool AddToOpenPeriod(GameEvent event, const Payment& payment, bool isPass) {
    const EventDefinition& definition = EventDefinition::Get(event);
    const bool isNewPayment = EventPeriods::AddPayment(event, payment);
    const bool isNewlyUnlocked = isPass && definition.UnlockPremium();
    // Only events with periods store their payments.
    const bool storesPayments = definition.HasSchedule();
    return storesPayments ? isNewPayment : isNewlyUnlocked;
}
}  // namespace

std::vector<LootData> PurchaseProcess::GetAllRewards() const {
    std::vector<LootData> rewards = Reward;
    rewards.insert(rewards.end(), ExtraRewards.begin(), ExtraRewards.end());
    return rewards;
}

void PurchaseProcess::RestorePermanentGoods(const Payment& payment) const {
    const bool wereAdsOn = RemovesAds && TurnOffAds();
    const bool wasHeroOrPetMissing = AddAllToCollection(GetAllRewards());
    const bool wasEntitlementMissing = ActivateEntitlement(payment);
    if (wereAdsOn || wasHeroOrPetMissing || wasEntitlementMissing) ReportMissingGoods(payment);
    AddToOpenEventPeriods(payment);
}

void PurchaseProcess::AddToOpenEventPeriods(const Payment& payment) const {
    bool wasMissing = false;
    for (auto& [event, period] : payment.Of)
        if (EventPeriods::IsPeriodOpen(event, period) && AddToOpenPeriod(event, payment, IsPass)) wasMissing = true;
    if (wasMissing) ReportMissingGoods(payment);
}

std::optional<PurchaseProcess> PurchaseProcessFactory::CreateReward(const std::string& productId) {
    if (!Base::Product.Find(productId)) return {};
    const ProductHandler* handler = FindHandler(productId);
    std::optional<PurchaseProcess> purchase =
        handler ? handler->CreatePurchase(productId) : EventPackagePurchaseProcess(productId);
    if (purchase) purchase->Product = productId;
    return purchase;
}
