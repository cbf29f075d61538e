// A row of the growth pack, with the rewards for completing a certain number of zones.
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

const std::vector<LootData>& GetRewards(const GrowthPackEntity& row, GrowthPackType track) {
    if (track == Free) return row.FreeItems;
    return track == Premium5Dollars ? row.Premium5Items : row.Premium10Items;
}

const std::map<GrowthPackType, const char*> frames = {
    {Free, "FrameCurrency/Coin"}, {Premium5Dollars, "FrameCurrency/Medal"}, {Premium10Dollars, "FrameCurrency/Rune"}};

// Displays the number of zones that a row requires, on the line that connects all rows.
class UIGrowthPackProgress : public Component {
public:
    Text* zoneTMP = nullptr;
    Image* zoneHolderImg = nullptr;
    Object *top = nullptr, *topProgressImg = nullptr, *botProgressImg = nullptr;
    FIELDS(zoneTMP, zoneHolderImg, top, topProgressImg, botProgressImg)

    void UpdateProgress(const GrowthPackEntity& row, bool isOpen) {
        zoneTMP->SetText(Format("{0:00}", row.Zone));
        zoneHolderImg->SetPicture(isOpen ? "GrowthPack/zone_on" : "GrowthPack/zone_off");
        top->SetActive(row.Id > 0);
        topProgressImg->SetActive(isOpen);
        botProgressImg->SetActive(isOpen);
    }
};
COMPONENT(UIGrowthPackProgress)

class UIGrowthPackItem : public Component, public ListRow {
public:
    UIGrowthPackProgress* uiGrowthPackProgress = nullptr;
    Box* back = nullptr;
    Object* lineObject = nullptr;  // separates the unlocked rows from the locked rows
    Object *contentFreeItems = nullptr, *content5DollarItems = nullptr, *content10DollarItems = nullptr;
    Object *dotFree = nullptr, *dot5 = nullptr, *dot10 = nullptr;  // visible on rewards that can be claimed
    FIELDS(uiGrowthPackProgress, back, lineObject, contentFreeItems, content5DollarItems, content10DollarItems, dotFree,
           dot5, dot10)
    ACTIONS(ClaimItems)

    void onUpdateItem(int index) override {
        row = &Base::GrowthPack[index];
        bool isOpen = GrowthPacksSave::HasCompletedRequiredZones(*row);
        auto* next = Base::GrowthPack.Find(index + 1);
        uiGrowthPackProgress->UpdateProgress(*row, isOpen);
        back->Grey = !isOpen;
        lineObject->SetActive(isOpen && next && !GrowthPacksSave::HasCompletedRequiredZones(*next));
        LoadItems(Free, *contentFreeItems, *dotFree);
        LoadItems(Premium5Dollars, *content5DollarItems, *dot5);
        LoadItems(Premium10Dollars, *content10DollarItems, *dot10);
    }

    void ClaimItems(GrowthPackType track) {
        GrowthPacksSave& growthPack = Save::GrowthPack;
        if (growthPack.IsRewardClaimed(row->Id, track)) return ShowToast("Got the reward");
        if (!GrowthPacksSave::HasCompletedRequiredZones(*row))
            return GetPanel<UIToast>().Show(Tr("GrowthPack/Lock", row->Zone));
        if (row->Id > 0 && !growthPack.IsRewardClaimed(row->Id - 1, track))
            return ShowToast("Need to claim the above reward");
        if (!growthPack.IsTrackUnlocked(track)) return ShowToast("Need to active premium");
        growthPack.ClaimItemsPack(row->Id, track);
        Rewards::GrantAndShow(GetRewards(*row, track), "Growth Pack");
        On::ClaimGrowthItem.Post();
    }

private:
    void LoadItems(GrowthPackType track, Object& container, Object& dot) {
        dot.SetActive(Save::GrowthPack.CanClaimReward(*row, track));
        bool isOpen = GrowthPacksSave::HasCompletedRequiredZones(*row),
             isClaimed = Save::GrowthPack.IsRewardClaimed(row->Id, track);
        UIRewardItem::ReplaceIcons(GetRewards(*row, track), container);
        for (UIRewardItem* icon : container.FindComponentsInChildren<UIRewardItem>()) {
            icon->imgFrame->SetPicture(frames.at(track));
            icon->ShowLock(!isOpen || !Save::GrowthPack.IsTrackUnlocked(track));
            icon->ShowLight(isOpen && !isClaimed);
            icon->ShowCheck(isClaimed);
            if (!isOpen) icon->Gray();
        }
    }

    const GrowthPackEntity* row = nullptr;
};
COMPONENT(UIGrowthPackItem)
}  // namespace
