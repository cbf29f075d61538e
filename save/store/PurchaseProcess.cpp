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

std::optional<PurchaseProcess> FindGemPurchase(const std::string& productId) {
    auto* gemPack = FindProductRow(Base::Gem, productId);
    if (!gemPack) return {};
    return PurchaseProcess{.Reward = {{CurrencyType::Diamond, uint64_t(gemPack->Quantity)}},
                           .Source = "Gem Shop",
                           .Animation = RewardAnimation::Flight};
}

std::optional<PurchaseProcess> FindOfferPurchase(const std::string& productId) {
    const OfferEntity* offer = FindProductRow(Base::Offer, productId);
    if (!offer) return {};
    auto recordPurchase = [offerType = offer->Type] {
        Save::Offer.RecordPurchase(offerType);
        On::BuyOffer.Post(offerType);
    };
    return PurchaseProcess{.Reward = offer->Reward,
                           .Source = "Package Shop",
                           .IsSoldOut = Save::Offer.IsSoldOut(offer->Type),
                           .OnReward = recordPurchase};
}

std::optional<PurchaseProcess> FindStarterPurchase(const std::string& productId) {
    std::optional<PurchaseProcess> purchase = FindOfferPurchase(productId);
    if (purchase) purchase->CountsAsSpentMoney = false;
    return purchase;
}

// Returns the term of a membership. If the player bought it in another saved game, the current saved game receives only
// the remaining days.
MembershipPurchase GetPaidTerm(const Payment& payment) {
    const bool isFromOtherSavedGame = !payment.SavedGameId.empty() && payment.SavedGameId != Save::General.SavedGameId;
    return {.Transaction = payment.Transaction,
            .PaidAt = payment.Time,
            .MovedAt = isFromOtherSavedGame ? UnbiasedTime::UtcNow() : DateTime()};
}

bool ActivateVipSubscription(const Payment& payment) { return Save::VipMember.AddPurchase(GetPaidTerm(payment)); }

std::optional<PurchaseProcess> FindVipSubscriptionPurchase(const std::string& productId) {
    const OfferEntity* offer = FindProductRow(Base::Offer, productId);
    const bool isVipSubscription = offer && offer->Type == OfferType::MemberVIP;
    if (!isVipSubscription) return {};
    return PurchaseProcess{.Reward = VipMemberSave::GetPurchaseReward(),
                           .Source = "VipMember Package",
                           .RemovesAds = false,
                           .OnReward = [] { On::BuyOffer.Post(OfferType::MemberVIP); },
                           .ActivateEntitlement = ActivateVipSubscription};
}

bool ActivateNormalCard(const Payment& payment) { return Save::NewVipMember.BuyNormal(GetPaidTerm(payment)); }
bool ActivatePremiumCard(const Payment& payment) { return Save::NewVipMember.BuyPremium(GetPaidTerm(payment)); }

std::optional<PurchaseProcess> FindMonthlyCardPurchase(const std::string& productId) {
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
std::optional<PurchaseProcess> FindGrowthPackPurchase(const std::string& productId) {
    return CreateGrowthPackPurchase(productId, track);
}

std::optional<PurchaseProcess> FindZonePackPurchase(const std::string& productId) {
    const ZonePackEntity* zonePack = FindProductRow(Base::ZonePackage, productId);
    if (!zonePack) return {};
    auto recordPurchase = [zoneId = zonePack->Id] {
        Save::ZonePack.RecordPurchase(zoneId);
        On::BuyZonePackage.Post(zoneId);
    };
    return PurchaseProcess{
        .Reward = zonePack->Reward, .Source = "Zone Package", .RemovesAds = false, .OnReward = recordPurchase};
}

std::optional<PurchaseProcess> FindPiggyBankPurchase(const std::string& productId) {
    const bool isKnownProduct = FindProductRow(Base::PiggyBank, productId);
    if (!isKnownProduct) return {};
    return PurchaseProcess{.Reward = {Save::PiggyBank.GetDiamondReward()},
                           .Source = "Piggy Bank",
                           .Animation = RewardAnimation::Stream,
                           .CanRewardGrowUntilPaid = true,
                           .RemovesAds = false,
                           .OnReward = [] { Save::PiggyBank.RestartAfterPurchase(); }};
}

// Heroes and pets. A purchase does not change the selected hero or pet.

// Returns the ID of the hero or pet that the product sells.
template <class Rows>
std::optional<int> FindSoldId(const Rows& rows, const std::string& productId) {
    for (auto& row : rows)
        if (row.Cost && row.Cost->Product == productId) return row.Id;
    return {};
}

// Returns the hero that a product contains. Heroes that the shop does not sell also have products, which only gift
// codes use. The IDs of these products end with the ID of the hero.
std::optional<int> FindHeroOfProduct(const std::string& productId) {
    const std::optional<int> soldHero = FindSoldId(Base::Hero, productId);
    if (soldHero) return soldHero;
    for (const HeroEntity& hero : Base::Hero)
        if (productId == ProductPrefix + "hero_" + std::to_string(hero.Id)) return hero.Id;
    return {};
}

// Describes the purchase of a hero or pet that the player already owns. When the purchase is granted, the player
// receives a key for the hero banner instead of the hero, or pet food instead of the pet, see Utils::Loot().
PurchaseProcess CreateDuplicatePurchase(const LootData& ownedHeroOrPet) {
    return {.Reward = {ownedHeroOrPet}, .RemovesAds = false, .IsSoldOut = true};
}

std::optional<PurchaseProcess> FindHeroPurchase(const std::string& productId) {
    const std::optional<int> heroId = FindHeroOfProduct(productId);
    if (!heroId) return {};
    const LootData hero(LootType::Hero, *heroId);
    if (Utils::IsDuplicateReward(hero)) return CreateDuplicatePurchase(hero);
    auto unlockHero = [heroId] { Save::Skin.AddHero(*heroId); };
    return PurchaseProcess{.RemovesAds = false, .OnReward = unlockHero, .ExtraRewards = {hero}};
}

std::optional<PurchaseProcess> FindPetPurchase(const std::string& productId) {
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

bool IsBattlePassOwned() { return Save::BattlePassVaruziv.BoughtPremium; }

// Returns the purchase of the battle pass. It includes the hero pass if the player can buy that pass.
std::optional<PurchaseProcess> FindBattlePassPurchase(const std::string& productId) {
    const OfferEntity* offer = FindProductRow(Base::Offer, productId);
    if (!offer) return {};
    const bool isSoldOut = IsBattlePassOwned() || Save::Offer.IsSoldOut(offer->Type);
    const bool includesHeroPass = CanBuyHeroPass();
    PurchaseProcess purchase = CreatePassPurchase(GameEvent::BattlePass, isSoldOut);
    purchase.Reward = offer->Reward;
    purchase.Source = "Package Shop";
    if (includesHeroPass) purchase.IncludedPass = GameEvent::HeroPass;
    return purchase;
}

std::optional<PurchaseProcess> FindHeroPassPurchase(const std::string& productId) {
    auto* offer = FindProductRow(Base::OfferBattlePassCharacterTable, productId);
    if (!offer) return {};
    const bool isSoldOut = Save::BattlePassCharacterCollectionSave.CheckOfferIsOwn(offer->Type);
    PurchaseProcess purchase = CreatePassPurchase(GameEvent::HeroPass, isSoldOut);
    purchase.Reward = offer->Reward;
    purchase.Source = "BattlePass Character";
    return purchase;
}

std::optional<PurchaseProcess> FindHalloweenPassPurchase(const std::string&) {
    return CreatePassPurchase(GameEvent::Halloween, Save::Halloween.BoughtPremium);
}

std::optional<PurchaseProcess> FindChristmasPassPurchase(const std::string&) {
    return CreatePassPurchase(GameEvent::Christmas, Save::Christmas.BoughtPremium);
}

std::optional<PurchaseProcess> FindDailyBossPassPurchase(const std::string& productId) {
    const bool isOwned = Save::DailyBoss.BoughtPremium;
    if (!isOwned) return CreatePassPurchase(GameEvent::DailyBoss);
    return PurchaseProcess{.Reward = GetRewardForDoublePayment(productId),
                           .Source = "Boss Hunt pass",
                           .IsSoldOut = true,
                           .Event = GameEvent::DailyBoss};
}

PurchaseProcess CreatePackagePurchase(const EventDefinition& event, const PackageEntity& package) {
    const EventPackages& packages = event.Packages;
    auto recordPurchase = [record = packages.RecordPurchase, packageId = package.Id] { record(packageId); };
    return {.Reward = package.Reward,
            .Source = packages.Source,
            .CountsAsSpentMoney = packages.CountsAsSpentMoney,
            .OnReward = recordPurchase,
            .Event = event.Id};
}

// Returns the purchase of a package that an event sells, or nullopt if no event sells this product.
std::optional<PurchaseProcess> FindEventPackagePurchase(const std::string& productId) {
    for (const EventDefinition& event : EventDefinition::GetAll()) {
        const PackageTable* packageTable = event.Packages.Rows;
        const PackageEntity* package = packageTable ? FindProductRow(*packageTable, productId) : nullptr;
        if (package) return CreatePackagePurchase(event, *package);
    }
    return {};
}

// Finds the purchases of one kind of product. The first matching handler is used, in the order of their definition.
// Products without a handler are packages of events.
class ProductHandler {
public:
    using FindFunction = std::optional<PurchaseProcess> (*)(const std::string& productId);

    // An ID that ends in "_" matches all products with this prefix.
    ProductHandler(std::string productId, FindFunction findPurchase)
        : FindPurchase(findPurchase), handledId(std::move(productId)) {
        GetAll().push_back(this);
    }
    ProductHandler(const ProductHandler&) = delete;

    // Returns the handler of a product, or nullptr if it has none.
    static const ProductHandler* Find(const std::string& productId) {
        for (const ProductHandler* handler : GetAll())
            if (handler->Matches(productId)) return handler;
        return nullptr;
    }

    const FindFunction FindPurchase;

private:
    static std::vector<const ProductHandler*>& GetAll() {
        static std::vector<const ProductHandler*> handlers;
        return handlers;
    }
    bool Matches(const std::string& productId) const {
        const bool isPrefix = handledId.ends_with('_');
        return isPrefix ? productId.starts_with(handledId) : productId == handledId;
    }

    std::string handledId;
};

using namespace PurchaseProductKey;
const ProductHandler GemPurchaseProcess(ProductPrefix + "gem_", FindGemPurchase);
const ProductHandler StarterPurchaseProcess(ProductPrefix + "offer_0", FindStarterPurchase);
const ProductHandler BattlePassPurchaseProcess(ProductPrefix + "offer_1", FindBattlePassPurchase);
const ProductHandler VipMemberPurchaseProcess(ProductPrefix + "offer_9", FindVipSubscriptionPurchase);
const ProductHandler OfferPurchaseProcess(ProductPrefix + "offer_", FindOfferPurchase);
const ProductHandler NewVipMemberPurchaseProcess(ProductPrefix + "vipmember_", FindMonthlyCardPurchase);
const ProductHandler OfferGrowthPackPurchaseProcess[] = {
    {ProductPrefix + "growth_1", FindGrowthPackPurchase<GrowthPackType::Premium5Dollars>},
    {ProductPrefix + "growth_2", FindGrowthPackPurchase<GrowthPackType::Premium10Dollars>}};
const ProductHandler ZonePackPurchaseProcess(ProductPrefix + "zone_pack_", FindZonePackPurchase);
const ProductHandler PiggyBankExchangePurchaseProcess(ProductPrefix + "piggybank_", FindPiggyBankPurchase);
const ProductHandler HeroPurchaseProcess(ProductPrefix + "hero_", FindHeroPurchase);
const ProductHandler PetPurchaseProcess(ProductPrefix + "pet_", FindPetPurchase);
const ProductHandler BattlePassCharacterPurchaseProcess(ProductPrefix + "battle_", FindHeroPassPurchase);
const ProductHandler HalloweenPassPurchaseProcess(QuarloPlenthHalloween_premium, FindHalloweenPassPurchase);
const ProductHandler ChristmasPassPurchaseProcess(QuarloPlenthChristmas_premium, FindChristmasPassPurchase);
const ProductHandler DailyBossPassPurchaseProcess(QuarloPlenthDailyboss_premium, FindDailyBossPassPurchase);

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
    RecordPaymentInOpenEvents(payment);
}

void PurchaseProcess::RecordPaymentInOpenEvents(const Payment& payment) const {
    bool wasMissing = false;
    for (auto& [event, period] : payment.Periods)
        if (EventPeriods::IsPeriodOpen(event, period) && AddToOpenPeriod(event, payment, IsPass)) wasMissing = true;
    if (wasMissing) ReportMissingGoods(payment);
}

std::optional<PurchaseProcess> PurchaseProcessFactory::CreateReward(const std::string& productId) {
    if (!Base::Product.Find(productId)) return {};
    const ProductHandler* handler = ProductHandler::Find(productId);
    std::optional<PurchaseProcess> purchase =
        handler ? handler->FindPurchase(productId) : FindEventPackagePurchase(productId);
    if (purchase) purchase->Product = productId;
    return purchase;
}
