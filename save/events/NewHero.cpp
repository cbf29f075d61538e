#include "save/events/NewHero.h"

#include "engine/base/Format.h"
#include "engine/base/Log.h"
#include "save/RemoteConfig.h"
#include "save/events/Missions.h"
#include "save/player/User.h"

NewHeroModeSave Save::NewHeroMode;
TicketNewHeroCollectionSave Save::TicketNewHero;

namespace {
using Purchases = std::vector<NewHeroModeShopEntitySave>;

template <class Rows>
void AddMissingPurchases(Purchases& purchases, const Rows& rows) {
    AddMissingEntries(purchases, rows);
    for (auto& purchase : purchases)
        if (auto* row = rows.Find(purchase.Id)) purchase.Limit = row->Limit;
}

bool CountPurchase(Purchases& purchases, int id, const char* logFormat) {
    auto* purchase = FindEntry(purchases, id);
    if (!purchase || purchase->Bought >= purchase->Limit) return false;
    purchase->Bought++;
    Log(Format(logFormat, id, purchase->Bought));
    return true;
}
}  // namespace

int NewHeroModeMissionEntitySave::GetClaimedTargetCount() const {
    return int(std::ranges::count_if(List, &NewHeroModeMissionAchievementEntity::Claimed));
}

void NewHeroModeMissionEntitySave::ClaimAchievement() {
    auto reached = std::ranges::find_if(List, [&](auto& tier) { return tier.Target <= Progress && !tier.Claimed; });
    if (reached != List.end()) reached->Claimed = true;
}

void NewHeroModeEntitySave::ClaimMissionAchievement(NewHeroModeMissionType missionType) {
    if (auto* mission = FindValue(Mission.Dictionary, missionType)) mission->ClaimAchievement();
}

std::vector<LootData> NewHeroModeEntitySave::ClaimReachedMissionTargets() {
    std::vector<LootData> rewards;
    for (auto& row : Base::NewHeroModeMission) {
        auto& mission = Mission.Dictionary[row.Type];
        for (size_t i = 0; i < mission.List.size(); i++) {
            auto& step = mission.List[i];
            if (step.Claimed || step.Target > mission.Progress) continue;
            step.Claimed = true;
            rewards.push_back(row.Rewards.at(i));
        }
    }
    return rewards;
}

bool NewHeroModeEntitySave::BuyExchangeItem(int packageId) {
    return CountPurchase(Exchange.List, packageId, "Bought Exchange {0} - number: {1}");
}
bool NewHeroModeEntitySave::BuyShopItem(int itemId) {
    return CountPurchase(Shop.ShopBought, itemId, "Bought successfull id - {0} - number: {1}");
}
NewHeroModeShopEntitySave* NewHeroModeEntitySave::GetExchangeItem(int packageId) {
    return FindEntry(Exchange.List, packageId);
}
NewHeroModeShopEntitySave* NewHeroModeEntitySave::GetShopItem(int itemId) { return FindEntry(Shop.ShopBought, itemId); }

void NewHeroModeEntitySave::Fix() {
    for (auto& row : Base::NewHeroModeMission) {
        auto& mission = Mission.Dictionary[row.Type];
        mission.Type = row.Type;
        // Use the targets of the current table, because the stored ones can be outdated.
        mission.List.resize(row.Targets.size());
        for (size_t i = 0; i < row.Targets.size(); i++) mission.List[i].Target = row.Targets[i];
    }
    AddMissingPurchases(Exchange.List, Base::NewHeroModeExchange);
    AddMissingPurchases(Shop.ShopBought, Base::NewHeroModeShop);
}

void NewHeroModeEntitySave::Reset() {
    Medal = 0;
    for (auto& [type, mission] : Mission.Dictionary) {
        mission.Progress = 0;
        for (auto& tier : mission.List) tier.Claimed = false;
    }
    for (auto* purchases : {&Exchange.List, &Shop.ShopBought})
        for (auto& purchase : *purchases) purchase.Bought = 0;
}

void NewHeroModeSave::AddMission(NewHeroModeMissionType missionType, int64_t progress) {
    auto* mission = FindValue(heroModeSave.Mission.Dictionary, missionType);
    // `value` is negative for a refund.
    if (mission) mission->Progress = std::max<int64_t>(mission->Progress + progress, 0);
}

void NewHeroModeSave::SubtractEnergy() {
    Energy = std::max(Energy - 1, 0);
    On::ChangeStamina.Post();
}

void NewHeroModeSave::PlustEnergy() {
    Energy = std::min(Energy + 1, Constant::MaxHeart);
    On::ChangeStamina.Post();
}

void NewHeroModeSave::Reset() {
    Energy = Constant::MaxHeart;
    NewHeroEnable = true;
    IsTriedFirstTimeInDay = false;
    heroModeSave.Reset();
}

void NewHeroModeSave::NextDay() {
    Energy = Constant::MaxHeart;
    IsTriedFirstTimeInDay = false;
}

void NewHeroModeSave::Fix() {
    Base::SetBannerHero(Save::RemoteConfig.HeroBannerS());
    heroModeSave.Fix();
}

HeroType Utils::GetBannerHeroWeek() { return HeroType(Save::RemoteConfig.HeroBannerS()); }
