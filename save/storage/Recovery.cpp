#include "save/storage/Recovery.h"

#include "content/battle/Hero.h"
#include "content/battle/Zone.h"
#include "content/progression/Pet.h"
#include "content/store/BattlePass.h"
#include "content/store/Product.h"
#include "content/store/Vip.h"
#include "framework/Constant.h"
#include "save/Search.h"
#include "save/events/Christmas.h"
#include "save/events/DailyBoss.h"
#include "save/events/Halloween.h"
#include "save/events/Season.h"
#include "save/player/Equipments.h"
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

// Whether one still runs, its end says.
void RecoverMonthCards() {
    auto endOf = [](VipMemberType card) {
        std::optional<DateTime> bought = Purchases::LastBought(Base::NewVipMember[card].Product);
        return bought ? *bought + NewVipMemberSave::Length : DateTime();
    };
    NewVipMemberSave& cards = Save::NewVipMember;
    cards.Time_Of_Existence_Normal = endOf(VipMemberType::Normal);
    cards.Time_Of_Existence_Premium = endOf(VipMemberType::Premium);
    cards.IsRemoveADS = cards.Time_Of_Existence_Premium != DateTime();
}

// All of that kind that he has ever paid for, alone or in a pack.
template <class Collection>
void RecoverBought(LootType kind, Collection& collection) {
    for (auto& product : Base::Product) {
        if (!Purchases::LastBought(product.Id)) continue;
        std::optional<PurchaseProcess> process = PurchaseProcessFactory::CreateReward(product.Id);
        if (!process) continue;
        for (auto* goods : {&process->Reward, &process->Opens})
            for (const LootData& reward : *goods)
                if (reward.Type == kind) collection.Open(int(reward.Number()), true);
    }
}
void RecoverHeroes() { RecoverBought(LootType::Hero, Save::Skin); }
void RecoverPets() { RecoverBought(LootType::Pet, Save::Pet); }

// It is his for the turn in which he bought it.
template <class Pass>
void RecoverPass(Pass& pass, const Season& season, const std::string& product) {
    std::optional<Turn> turn = season.Current();
    std::optional<DateTime> bought = Purchases::LastBought(product);
    if (turn && bought && *bought >= turn->Start) pass.BuyPremium();
}
void RecoverHalloween() { RecoverPass(Save::Halloween, Season::Halloween(), QuarloPlenthHalloween_premium); }
void RecoverChristmas() { RecoverPass(Save::Christmas, Season::Christmas(), QuarloPlenthChristmas_premium); }
void RecoverDailyBoss() {
    if (Purchases::LastBought(QuarloPlenthDailyboss_premium)) Save::DailyBoss.BuyPremium();
}
void RecoverHeroPass() {
    auto& pass = Save::BattlePassCharacterCollectionSave.Open(HeroType::Gojo);
    RecoverPass(pass, Season::HeroPass(), Base::OfferBattlePassCharacterTable[HeroType::Gojo].Product);
}
void RecoverBattlePass() {
    if (Save::Offer.CheckOfferIsOwn(OfferType::BattlePass)) Save::BattlePassVaruziv.BuyPremium();
}

const std::map<BaseDataSave*, void (*)()> recoveries = {
    {&Save::User, RecoverWonZones},
    {&Save::Zone, [] { Save::Zone.BeginAtNextZone(); }},
    {&Save::GrowthPack, RecoverGrowthPacks},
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
    if (auto* recover = FindKey(recoveries, &lost)) (*recover)();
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
