// A row of the growth pack, with the rewards for completing a certain number of zones. Each row has rewards on three
// tracks. The player buys two of the tracks for money.
#include "engine/device/Language.h"
#include "engine/screen/RowList.h"
#include "framework/Events.h"
#include "panels/SceneRoot.h"
#include "panels/dialogs/UIToast.h"
#include "panels/rewards/Rewards.h"
#include "panels/rewards/UIRewardItem.h"
#include "save/store/GrowthPacks.h"
#include "ui/shop/growth/UIGrowthPackProgress.h"

namespace {
using enum GrowthPackType;

const std::vector<LootData>& GetRewards(const GrowthPackEntity& row, GrowthPackType track) {
    if (track == Free) return row.FreeItems;
    return track == Premium5Dollars ? row.Premium5Items : row.Premium10Items;
}

const char* GetRewardFrame(GrowthPackType track) {
    if (track == Free) return "FrameCurrency/Coin";
    return track == Premium5Dollars ? "FrameCurrency/Medal" : "FrameCurrency/Rune";
}

// Whether the player has completed enough zones for `row`, but not for the next row.
bool IsLastUnlockedRow(const GrowthPackEntity& row) {
    const GrowthPackEntity* nextRow = Base::GrowthPack.Find(row.Id + 1);
    return GrowthPacksSave::HasCompletedRequiredZones(row) && nextRow &&
           !GrowthPacksSave::HasCompletedRequiredZones(*nextRow);
}

// Returns a translated text that explains why the player cannot claim a reward. Returns an empty string if the player
// can claim it.
std::string FindClaimProblem(const GrowthPackEntity& row, GrowthPackType track) {
    const GrowthPacksSave& growthPack = Save::GrowthPack;
    const bool isFirstRow = row.Id == 0;
    if (growthPack.IsRewardClaimed(row.Id, track)) return Tr("Got the reward");
    if (!GrowthPacksSave::HasCompletedRequiredZones(row)) return Tr("GrowthPack/Lock", row.Zone);
    if (!isFirstRow && !growthPack.IsRewardClaimed(row.Id - 1, track)) return Tr("Need to claim the above reward");
    if (!growthPack.IsTrackUnlocked(track)) return Tr("Need to active premium");
    return "";
}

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
        isUnlocked = GrowthPacksSave::HasCompletedRequiredZones(*row);
        uiGrowthPackProgress->UpdateProgress(*row, isUnlocked);
        back->Grey = !isUnlocked;
        lineObject->SetActive(IsLastUnlockedRow(*row));
        ShowRewards(Free, *contentFreeItems, *dotFree);
        ShowRewards(Premium5Dollars, *content5DollarItems, *dot5);
        ShowRewards(Premium10Dollars, *content10DollarItems, *dot10);
    }

    void ClaimItems(GrowthPackType track) {
        const std::string problem = FindClaimProblem(*row, track);
        if (!problem.empty()) {
            GetPanel<UIToast>().ShowRefusal(problem);
            return;
        }
        Save::GrowthPack.ClaimItemsPack(row->Id, track);
        Rewards::GrantAndShow(GetRewards(*row, track), "Growth Pack");
        On::ClaimGrowthItem.Post();
    }

private:
    void ShowRewards(GrowthPackType track, Object& iconContainer, Object& notificationDot) {
        notificationDot.SetActive(Save::GrowthPack.CanClaimReward(*row, track));
        UIRewardItem::ReplaceIcons(GetRewards(*row, track), iconContainer);
        for (UIRewardItem* icon : iconContainer.FindComponentsInChildren<UIRewardItem>()) ShowState(*icon, track);
    }

    void ShowState(UIRewardItem& icon, GrowthPackType track) {
        icon.imgFrame->SetPicture(GetRewardFrame(track));
        icon.ShowLock(!isUnlocked || !Save::GrowthPack.IsTrackUnlocked(track));
        if (!isUnlocked) icon.Gray();
        ShowWhetherClaimed(icon, track);
    }

    // Shows a check mark on claimed rewards. Unclaimed rewards glow if the player has completed enough zones. This
    // includes paid rewards that the player has not bought yet.
    void ShowWhetherClaimed(UIRewardItem& icon, GrowthPackType track) {
        const bool isClaimed = Save::GrowthPack.IsRewardClaimed(row->Id, track);
        const bool isWaitingForPlayer = isUnlocked && !isClaimed;
        icon.ShowCheck(isClaimed);
        icon.ShowLight(isWaitingForPlayer);
    }

    const GrowthPackEntity* row = nullptr;
    bool isUnlocked = false;  // whether the player has completed enough zones for this row
};
COMPONENT(UIGrowthPackItem);
}  // namespace
