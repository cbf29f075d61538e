// One rung of the growth ladder.
#include "engine/device/Language.h"
#include "engine/screen/RowList.h"
#include "framework/Events.h"
#include "panels/SceneRoot.h"
#include "panels/dialogs/ShowToast.h"
#include "panels/dialogs/UIToast.h"
#include "panels/rewards/Rewards.h"
#include "panels/rewards/UIRewardItem.h"
#include "save/store/GrowthPacks.h"

namespace {
using enum GrowthPackType;

const std::vector<LootData>& RewardsOf(const GrowthPackEntity& rung, GrowthPackType track) {
    if (track == Free) return rung.FreeItems;
    return track == Premium5Dollars ? rung.Premium5Items : rung.Premium10Items;
}

const std::map<GrowthPackType, const char*> frames = {
    {Free, "FrameCurrency/Coin"}, {Premium5Dollars, "FrameCurrency/Medal"}, {Premium10Dollars, "FrameCurrency/Rune"}};

// The number of zones that a rung asks for, on the line that runs down the ladder.
class UIGrowthPackProgress : public Component {
public:
    Text* zoneTMP = nullptr;
    Image* zoneHolderImg = nullptr;
    Object *top = nullptr, *topProgressImg = nullptr, *botProgressImg = nullptr;
    FIELDS(zoneTMP, zoneHolderImg, top, topProgressImg, botProgressImg)

    void UpdateProgress(const GrowthPackEntity& rung, bool isOpen) {
        zoneTMP->SetText(Format("{0:00}", rung.Zone));
        zoneHolderImg->SetPicture(isOpen ? "GrowthPack/zone_on" : "GrowthPack/zone_off");
        top->SetActive(rung.Id > 0);
        topProgressImg->SetActive(isOpen);
        botProgressImg->SetActive(isOpen);
    }
};
COMPONENT(UIGrowthPackProgress)

class UIGrowthPackItem : public Component, public ListRow {
public:
    UIGrowthPackProgress* uiGrowthPackProgress = nullptr;
    Box* back = nullptr;
    Object* lineObject = nullptr;  // below the last rung that is open
    Object *contentFreeItems = nullptr, *content5DollarItems = nullptr, *content10DollarItems = nullptr;
    Object *dotFree = nullptr, *dot5 = nullptr, *dot10 = nullptr;  // on what can be claimed now
    FIELDS(uiGrowthPackProgress, back, lineObject, contentFreeItems, content5DollarItems, content10DollarItems, dotFree,
           dot5, dot10)
    ACTIONS(ClaimItems)

    void onUpdateItem(int index) override {
        rung = &Base::GrowthPack[index];
        bool isOpen = GrowthPacksSave::IsOpen(*rung);
        auto* next = Base::GrowthPack.Find(index + 1);
        uiGrowthPackProgress->UpdateProgress(*rung, isOpen);
        back->Grey = !isOpen;
        lineObject->SetActive(isOpen && next && !GrowthPacksSave::IsOpen(*next));
        LoadItems(Free, *contentFreeItems, *dotFree);
        LoadItems(Premium5Dollars, *content5DollarItems, *dot5);
        LoadItems(Premium10Dollars, *content10DollarItems, *dot10);
    }

    void ClaimItems(GrowthPackType track) {
        GrowthPacksSave& ladder = Save::GrowthPack;
        if (ladder.IsClaimed(rung->Id, track)) return ShowToast("Got the reward");
        if (!GrowthPacksSave::IsOpen(*rung)) return GetPanel<UIToast>().Show(Tr("GrowthPack/Lock", rung->Zone));
        if (rung->Id > 0 && !ladder.IsClaimed(rung->Id - 1, track)) return ShowToast("Need to claim the above reward");
        if (!ladder.IsUnlocked(track)) return ShowToast("Need to active premium");
        ladder.ClaimItemsPack(rung->Id, track);
        Rewards::Grant(RewardsOf(*rung, track), "Growth Pack");
        On::ClaimGrowthItem.Post();
    }

private:
    void LoadItems(GrowthPackType track, Object& holder, Object& dot) {
        dot.SetActive(Save::GrowthPack.CanClaim(*rung, track));
        bool isOpen = GrowthPacksSave::IsOpen(*rung), isClaimed = Save::GrowthPack.IsClaimed(rung->Id, track);
        UIRewardItem::ShowAll(RewardsOf(*rung, track), holder);
        for (UIRewardItem* icon : holder.FindAllInChildren<UIRewardItem>()) {
            icon->imgFrame->SetPicture(frames.at(track));
            icon->ShowLock(!isOpen || !Save::GrowthPack.IsUnlocked(track));
            icon->ShowLight(isOpen && !isClaimed);
            icon->ShowCheck(isClaimed);
            if (!isOpen) icon->Gray();
        }
    }

    const GrowthPackEntity* rung = nullptr;
};
COMPONENT(UIGrowthPackItem)
}  // namespace
