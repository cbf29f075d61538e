// The page with the packages of an event. Some cost money, and the first one is free or requires an ad.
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
        ShowRewards();
        ShowButtons();
        txtXvalue->SetText("X" + std::to_string(package->XValue));
        txtTurn->SetTerm("There are chances left", {event->Packages.GetRemainingPurchases(*package)});
    }
    // Called when the player taps the button.
    void Take() { event->Packages.BuyOrClaim(*package, event->Window); }

private:
    void ShowRewards() {
        UIRewardItem::ReplaceIcons({}, *reward);  // removes the icons of the previous package
        for (const LootData& packageReward : Utils::ReplaceDuplicatesWithResources(package->Reward)) {
            const bool hasGlow = event->Packages.HasGlow && packageReward.Type != LootType::Pet;
            if (auto* icon = UIRewardItem::Spawn(packageReward, *reward)) icon->ShowLight(hasGlow);
        }
    }
    void ShowButtons() {
        const bool isFree = package->Product.empty();
        const bool isSoldOut = event->Packages.GetRemainingPurchases(*package) < 1;
        objFree->SetActive(isFree && !isSoldOut);
        objBuy->SetActive(!isFree && !isSoldOut);
        objSoldOut->SetActive(isSoldOut);
        if (isFree) ShowLabelOfFreeButton();
        else txtPrice->SetText(PurchaseService::FormatPrice(package->Product));
    }
    void ShowLabelOfFreeButton() {
        const bool requiresAd = event->Packages.RequiresAdForFreePackage;
        byAd->SetActive(requiresAd);
        atOnce->SetActive(!requiresAd);
    }

    const EventSpec* event = nullptr;
    const PackageEntity* package = nullptr;
};
COMPONENT(PackageItem);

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
COMPONENT(PackageList);
}  // namespace
