// What the player has bought in the event of the current banner hero: packages for money (Exchange), and items for
// medals (Shop).
#include "engine/base/Format.h"
#include "engine/base/Log.h"
#include "save/events/Missions.h"
#include "save/events/NewHero.h"

namespace {
using EventProgress = NewHeroModeEntitySave;
using ItemPurchases = NewHeroModeShopEntitySave;  // how often the player has bought an item

// Adds entries for new items. Also updates the limits of all items, because the table can have changed.
template <class Rows>
void AdaptToTable(std::vector<ItemPurchases>& items, const Rows& tableRows) {
    AddMissingEntries(items, tableRows);
    for (ItemPurchases& item : items)
        if (auto* tableRow = tableRows.Find(item.Id)) item.Limit = tableRow->Limit;
}

// Counts a purchase and writes it to the log. Returns false if the item is sold out or does not exist. `logFormat`
// contains two placeholders: {0} for the item's ID, and {1} for the new number of purchases.
bool CountPurchase(std::vector<ItemPurchases>& items, int itemId, const char* logFormat) {
    ItemPurchases* item = FindEntry(items, itemId);
    if (!item || item->Bought >= item->Limit) return false;
    item->Bought++;
    Log(Format(logFormat, itemId, item->Bought));
    return true;
}

void ResetPurchases(std::vector<ItemPurchases>& items) {
    for (ItemPurchases& item : items) item.Bought = 0;
}
}  // namespace

void EventProgress::ClaimMissionAchievement(NewHeroModeMissionType missionType) {
    if (auto* mission = FindValue(Mission.Dictionary, missionType)) mission->ClaimAchievement();
}

bool EventProgress::BuyExchangeItem(int itemId) {
    return CountPurchase(Exchange.List, itemId, "Bought Exchange {0} - number: {1}");
}
bool EventProgress::BuyShopItem(int itemId) {
    return CountPurchase(Shop.ShopBought, itemId, "Bought successfull id - {0} - number: {1}");
}
ItemPurchases* EventProgress::GetExchangeItem(int itemId) { return FindEntry(Exchange.List, itemId); }
ItemPurchases* EventProgress::GetShopItem(int itemId) { return FindEntry(Shop.ShopBought, itemId); }

void EventProgress::AdaptToTables() {
    Mission.AdaptToTable();
    AdaptToTable(Exchange.List, Base::NewHeroModeExchange);
    AdaptToTable(Shop.ShopBought, Base::NewHeroModeShop);
}

void EventProgress::Reset() {
    Medal = 0;
    Mission.Reset();
    ResetPurchases(Exchange.List);
    ResetPurchases(Shop.ShopBought);
}
