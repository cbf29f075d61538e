#include "save/storage/Recovery.h"

#include "content/battle/Hero.h"
#include "content/battle/Zone.h"
#include "content/progression/Pet.h"
#include "content/store/BattlePass.h"
#include "content/store/Vip.h"
#include "framework/Constant.h"
#include "save/Search.h"
#include "save/events/Christmas.h"
#include "save/events/DailyBoss.h"
#include "save/events/Halloween.h"
#include "save/events/Turns.h"
#include "save/player/Equipments.h"
#include "save/player/General.h"
#include "save/player/Hero.h"
#include "save/player/Pets.h"
#include "save/player/Skins.h"
#include "save/player/User.h"
#include "save/quests/BattlePass.h"
#include "save/quests/Quest.h"
#include "save/run/Zone.h"
#include "save/store/GrowthPacks.h"
#include "save/store/Offers.h"
#include "save/store/Purchases.h"
#include "save/store/Vip.h"

using namespace PurchaseProductKey;

namespace {
// The quests count the zones that were won, and nobody stands in a zone without having won those before it.
void RecoverWonZones() {
    int chosen = Save::Zone.Zone < Constant::MaxZone ? Save::Zone.Zone : 0;
    int counted = int(AmountOf(Save::Quest.DicQuestValue, QuestType::PassChapter));
    int won = std::min(std::max(chosen, counted), Constant::MaxZone);
    for (int zone = 0; zone < won; zone++) Save::User.CompleteZone(zone);
    for (int zone = 0; won > 0 && zone <= won; zone++) Save::User.UnlockedZone(zone);
}

void RecoverGrowthPacks() {
    using enum GrowthPackType;
    if (Purchases::LastBought(ProductPrefix + "growth_1")) Save::GrowthPack.UnlockPremium(Premium5Dollars);
    if (Purchases::LastBought(ProductPrefix + "growth_2")) Save::GrowthPack.UnlockPremium(Premium10Dollars);
}

void RecoverMonthCards() {
    NewVipMemberSave& cards = Save::NewVipMember;
    auto prolong = [](DateTime& end, VipMemberType card) {
        std::optional<DateTime> bought = Purchases::LastBought(Base::NewVipMember[card].Product);
        if (bought) end = std::max(end, *bought + NewVipMemberSave::Length);
    };
    prolong(cards.Time_Of_Existence_Normal, VipMemberType::Normal);
    prolong(cards.Time_Of_Existence_Premium, VipMemberType::Premium);
    cards.IsRemoveADS |= cards.Time_Of_Existence_Premium != DateTime();
    cards.Fix();  // whether one still runs, its end says
}

void RecoverSubscription() { Save::VipMember.Recover(Purchases::Bought(Base::Offer[OfferType::MemberVIP].Product)); }

void RecoverFreedomFromAds() {
    if (std::ranges::any_of(Purchases::Granted(), &PurchaseProcess::RemovesAds)) Save::General.SetAds(false);
}

// All of that kind that he has ever paid for, alone or in a pack, and does not have.
template <class Collection>
void RecoverBought(LootType kind, Collection& collection) {
    for (const PurchaseProcess& process : Purchases::Granted())
        for (auto* goods : {&process.Reward, &process.Opens})
            for (const LootData& reward : *goods)
                if (reward.Type == kind && !collection.Find(int(reward.Number())))
                    collection.Open(int(reward.Number()), true);
}
void RecoverHeroes() { RecoverBought(LootType::Hero, Save::Skin); }
void RecoverPets() { RecoverBought(LootType::Pet, Save::Pet); }

// A pass is his for the turn that it was paid for.
bool IsBoughtForNow(GameEvent event, const std::string& product) {
    std::optional<DateTime> bought = Purchases::LastBought(product);
    return bought && Turns::IsOfOpenTurn(event, *bought);
}
template <class Pass>
void RecoverPass(Pass& pass, GameEvent event, const std::string& product) {
    if (IsBoughtForNow(event, product)) pass.BuyPremium();
}
void RecoverHalloween() { RecoverPass(Save::Halloween, GameEvent::Halloween, QuarloPlenthHalloween_premium); }
void RecoverChristmas() { RecoverPass(Save::Christmas, GameEvent::Christmas, QuarloPlenthChristmas_premium); }
void RecoverDailyBoss() { RecoverPass(Save::DailyBoss, GameEvent::DailyBoss, QuarloPlenthDailyboss_premium); }
void RecoverHeroPass() {
    auto& pass = Save::BattlePassCharacterCollectionSave.Open(HeroType::Gojo);
    RecoverPass(pass, GameEvent::HeroPass, Base::OfferBattlePassCharacterTable[HeroType::Gojo].Product);
}
void RecoverBattlePass() {
    bool isCounted = Save::Offer.CheckOfferIsOwn(OfferType::BattlePass);
    if (!isCounted && IsBoughtForNow(GameEvent::BattlePass, Base::Offer[OfferType::BattlePass].Product))
        Save::Offer.CountPurchase(OfferType::BattlePass);
    if (Save::Offer.CheckOfferIsOwn(OfferType::BattlePass)) Save::BattlePassVaruziv.BuyPremium();
}

using Recoveries = std::map<BaseDataSave*, void (*)()>;
const Recoveries played = {
    {&Save::User, RecoverWonZones},
    {&Save::Zone, [] { Save::Zone.BeginAtNextZone(); }},
};
const Recoveries paid = {
    {&Save::General, RecoverFreedomFromAds},
    {&Save::GrowthPack, RecoverGrowthPacks},
    {&Save::VipMember, RecoverSubscription},
    {&Save::NewVipMember, RecoverMonthCards},
    {&Save::Halloween, RecoverHalloween},
    {&Save::Christmas, RecoverChristmas},
    {&Save::DailyBoss, RecoverDailyBoss},
    {&Save::BattlePassVaruziv, RecoverBattlePass},
    {&Save::Skin, RecoverHeroes},
    {&Save::Pet, RecoverPets},
    {&Save::BattlePassCharacterCollectionSave, RecoverHeroPass},
};
}  // namespace

void Recovery::FromNeighbours(BaseDataSave& lost) {
    for (const Recoveries* recoveries : {&played, &paid})
        if (auto* recover = FindKey(*recoveries, &lost)) (*recover)();
}

void Recovery::WhatWasPaid() {
    for (auto& [record, recover] : paid) recover();
}

std::vector<std::string> Recovery::Strays() {
    std::vector<std::string> strays;
    auto check = [&](const char* kind, const auto& table, int id) {
        if (!table.Find(id)) strays.push_back(kind + (" " + std::to_string(id)));
    };
    check("Hero", Base::Hero, Save::Hero.Skin);
    for (auto& [id, skin] : Save::Skin.Dictionary) check("Hero", Base::Hero, id);
    if (Save::Hero.Pet != -1) check("Pet", Base::Pet, Save::Hero.Pet);
    for (auto& [id, pet] : Save::Pet.Dictionary) check("Pet", Base::Pet, id);
    for (auto& [id, piece] : Save::Equipment.Dictionary) check("Equipment", Base::Equipment, piece.Index);
    check("Zone", Base::Zone, Save::Zone.Zone);
    for (int zone : Save::User.CompletedZone) check("Zone", Base::Zone, zone);
    return strays;
}
