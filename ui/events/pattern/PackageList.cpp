#include "engine/screen/FillRows.h"
#include "engine/screen/Text.h"
#include "panels/rewards/UIRewardItem.h"
#include "save/Loot.h"
#include "services/store/PurchaseService.h"
#include "ui/events/pattern/EventPart.h"

namespace {
// A package with its worth, what is left of it, and one of three buttons.
class PackageItem : public Component {
public:
    Object *reward = nullptr, *objSoldOut = nullptr, *objFree = nullptr, *objBuy = nullptr;
    Object *byAd = nullptr, *atOnce = nullptr;  // the two faces of the free button
    Text *txtXvalue = nullptr, *txtTurn = nullptr, *txtPrice = nullptr;
    FIELDS(reward, objSoldOut, objFree, objBuy, byAd, atOnce, txtXvalue, txtTurn, txtPrice)
    ACTIONS(Take)

    void Set(const EventSpec& of, const PackageEntity& shown) {
        event = &of;
        package = &shown;
        const PackageShop& shop = event->Packages;
        int left = shop.GetRemaining(shown);
        bool isFree = shown.Product.empty();
        ShowRewards();
        txtXvalue->SetText("X" + std::to_string(shown.XValue));
        txtTurn->SetTerm("There are chances left", {left});
        if (!isFree) txtPrice->SetText(PurchaseService::GetPrice(shown.Product));
        objFree->SetActive(isFree && left > 0);
        objBuy->SetActive(!isFree && left > 0);
        objSoldOut->SetActive(left < 1);
        byAd->SetActive(shop.IsFreeByAd);
        atOnce->SetActive(!shop.IsFreeByAd);
    }
    void Take() { event->Packages.BuyOrClaim(*package, event->Window); }

private:
    void ShowRewards() {
        const PackageShop& shop = event->Packages;
        UIRewardItem::ShowAll({}, *reward);
        for (const LootData& loot : Utils::ReplaceIfOwned(package->Reward))
            if (auto* icon = UIRewardItem::Spawn(loot, *reward))
                icon->ShowLight(shop.HasGlow && loot.Type != LootType::Pet);
    }

    const EventSpec* event = nullptr;
    const PackageEntity* package = nullptr;
};
COMPONENT(PackageItem)

// The page with an event's packages.
class PackageList : public EventPart<> {
public:
    Object* content = nullptr;
    const Template* itemPrefab = nullptr;
    FIELDS(content, itemPrefab)

private:
    void Redraw() override {
        FillRows(*content, *itemPrefab, GetSpec().Packages.GetRows(),
                 [this](PackageItem& item, const PackageEntity& package) { item.Set(GetSpec(), package); });
    }
};
COMPONENT(PackageList)
}  // namespace
