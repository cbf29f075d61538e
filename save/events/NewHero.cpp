// The player's progress in the event of the current banner hero: attempts, medals and purchases. NewHeroMissions.cpp
// contains the missions.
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

// Adds entries for new items. Also updates the limits of all items, because the table can have changed.
template <class Rows>
void AdaptToTable(Purchases& purchases, const Rows& tableRows) {
    AddMissingEntries(purchases, tableRows);
    for (NewHeroModeShopEntitySave& purchase : purchases)
        if (auto* tableRow = tableRows.Find(purchase.Id)) purchase.Limit = tableRow->Limit;
}

// Counts a purchase and writes it to the log. Returns false if the item is sold out or does not exist. `logFormat`
// contains two placeholders: {0} for the item's ID, and {1} for the new number of purchases.
bool CountPurchase(Purchases& purchases, int itemId, const char* logFormat) {
    NewHeroModeShopEntitySave* purchase = FindEntry(purchases, itemId);
    if (!purchase || purchase->Bought >= purchase->Limit) return false;
    purchase->Bought++;
    Log(Format(logFormat, itemId, purchase->Bought));
    return true;
}

void ResetPurchases(Purchases& purchases) {
    for (NewHeroModeShopEntitySave& purchase : purchases) purchase.Bought = 0;
}
}  // namespace

void NewHeroModeEntitySave::ClaimMissionAchievement(NewHeroModeMissionType missionType) {
    if (auto* mission = FindValue(Mission.Dictionary, missionType)) mission->ClaimAchievement();
}

bool NewHeroModeEntitySave::BuyExchangeItem(int itemId) {
    return CountPurchase(Exchange.List, itemId, "Bought Exchange {0} - number: {1}");
}
bool NewHeroModeEntitySave::BuyShopItem(int itemId) {
    return CountPurchase(Shop.ShopBought, itemId, "Bought successfull id - {0} - number: {1}");
}
NewHeroModeShopEntitySave* NewHeroModeEntitySave::GetExchangeItem(int itemId) {
    return FindEntry(Exchange.List, itemId);
}
NewHeroModeShopEntitySave* NewHeroModeEntitySave::GetShopItem(int itemId) { return FindEntry(Shop.ShopBought, itemId); }

void NewHeroModeEntitySave::Fix() {
    Mission.Fix();
    AdaptToTable(Exchange.List, Base::NewHeroModeExchange);
    AdaptToTable(Shop.ShopBought, Base::NewHeroModeShop);
}

void NewHeroModeEntitySave::Reset() {
    Medal = 0;
    Mission.Reset();
    ResetPurchases(Exchange.List);
    ResetPurchases(Shop.ShopBought);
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
    Base::SetBannerHero(Save::RemoteConfig.HeroBannerS());  // the hero that players can win in this event
    heroModeSave.Fix();
}

HeroType Utils::GetBannerHeroWeek() { return HeroType(Save::RemoteConfig.HeroBannerS()); }
