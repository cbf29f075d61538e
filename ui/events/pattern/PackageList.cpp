#include "engine/screen/FillRows.h"
#include "engine/screen/Text.h"
#include "panels/rewards/UIRewardItem.h"
#include "save/Loot.h"
#include "services/store/PurchaseService.h"
#include "ui/events/pattern/EventPart.h"

namespace {
// A package with its value, the number of remaining purchases and a button.
class PackageItem : public Component {
public:
    Object *reward = nullptr, *objSoldOut = nullptr, *objFree = nullptr, *objBuy = nullptr;
    Object *byAd = nullptr, *atOnce = nullptr;  // labels of the free button, with and without an ad
    Text *txtXvalue = nullptr, *txtTurn = nullptr, *txtPrice = nullptr;
    FIELDS(reward, objSoldOut, objFree, objBuy, byAd, atOnce, txtXvalue, txtTurn, txtPrice)
    ACTIONS(Take)

    void Set(const EventSpec& spec, const PackageEntity& newPackage) {
        event = &spec;
        package = &newPackage;
        const PackageShop& shop = event->Packages;
        int remaining = shop.GetRemainingPurchases(newPackage);
        bool isFree = newPackage.Product.empty();
        ShowRewards();
        txtXvalue->SetText("X" + std::to_string(newPackage.XValue));
        txtTurn->SetTerm("There are chances left", {remaining});
        if (!isFree) txtPrice->SetText(PurchaseService::FormatPriceBeforeDiscount(newPackage.Product));
        objFree->SetActive(isFree && remaining > 0);
        objBuy->SetActive(!isFree && remaining > 0);
        objSoldOut->SetActive(remaining < 1);
        byAd->SetActive(shop.RequiresAdForFreePackage);
        atOnce->SetActive(!shop.RequiresAdForFreePackage);
    }
    void Take() { event->Packages.BuyOrClaim(*package, event->Window); }

private:
    void ShowRewards() {
        const PackageShop& shop = event->Packages;
        UIRewardItem::ReplaceIcons({}, *reward);
        for (const LootData& loot : Utils::ConvertDuplicateRewards(package->Reward))
            if (auto* icon = UIRewardItem::Spawn(loot, *reward))
                icon->ShowLight(shop.HasGlow && loot.Type != LootType::Pet);
    }

    const EventSpec* event = nullptr;
    const PackageEntity* package = nullptr;
};
COMPONENT(PackageItem)

// The page with the packages of an event.
class PackageList : public EventPart<> {
public:
    Object* content = nullptr;
    const Template* itemPrefab = nullptr;
    FIELDS(content, itemPrefab)

private:
    void Redraw() override {
        FillRows(*content, *itemPrefab, GetSpec().Packages.GetPackages(),
                 [this](PackageItem& item, const PackageEntity& package) { item.Set(GetSpec(), package); });
    }
};
COMPONENT(PackageList)
}  // namespace
