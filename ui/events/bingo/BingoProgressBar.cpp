// Shows how many bingo numbers have been drawn, with a chest at each milestone.
#include "ui/events/bingo/BingoProgressBar.h"

#include "engine/base/Format.h"
#include "engine/screen/FillRows.h"
#include "panels/RotateAnimation.h"
#include "panels/SceneRoot.h"
#include "panels/dialogs/ShowToast.h"
#include "panels/rewards/Rewards.h"
#include "panels/rewards/UIRewardItem.h"
#include "save/events/Bingo.h"

namespace {
constexpr int MaxDrawCount = BingoSave::MaxNumberValue;  // each draw marks one number of the card
int GetDrawCount() { return Save::Bingo.DrawCount(); }   // in this event period

// A chest that the player can open after a number of bingo draws. Before that, a tap shows its rewards.
class BingoMilestoneChest : public Component {
public:
    Image* imgIcon = nullptr;
    Text* valueMilestoneText = nullptr;
    Object *glow = nullptr, *dialogReward = nullptr, *content = nullptr;
    FIELDS(imgIcon, valueMilestoneText, glow, dialogReward, content)
    ACTIONS(ClaimReward)

    void Setup(const BingoMilestoneRewardEntity& row) {
        entity = &row;
        dialogReward->SetActive(false);
        ShowStatus();
    }

    // Called when the player taps the chest. Claims its rewards, or explains why this is not possible.
    void ClaimReward() {
        if (!IsReached()) {
            Run(preview, ShowRewardsBriefly());
            ShowToast("MoreMilestone");
        } else if (IsClaimed()) {
            ShowToast("ClaimedMilestone");
        } else {
            Rewards::Show(Save::Bingo.ClaimMilestone(entity->Id));
        }
    }

private:
    void OnWake() override { Listen(On::ClaimMilestone, &BingoMilestoneChest::ShowStatus); }

    bool IsReached() const { return GetDrawCount() >= entity->Value; }
    bool IsClaimed() const { return Save::Bingo.GetMilestone(entity->Id)->IsClaimed; }

    // Shows the number of draws, and whether the player can open the chest or has already opened it.
    void ShowStatus() {
        constexpr float scaleBeforeReached = .8f;
        const bool canClaim = IsReached() && !IsClaimed();
        valueMilestoneText->SetText(Format("{0}/{1}", GetDrawCount(), entity->Value));
        imgIcon->SetPicture(GetPicture());
        imgIcon->Grey = IsClaimed();
        imgIcon->Owner().Scale = Vec{1, 1} * (IsReached() ? 1 : scaleBeforeReached);
        glow->SetActive(canClaim);
        SetWobbling(canClaim);
    }
    void SetWobbling(bool isWobbling) {
        RotateAnimation& wobble = *imgIcon->GetComponent<RotateAnimation>();
        if (isWobbling) wobble.PlayNewAnimation();
        else wobble.KillAnimation();
    }

    const char* GetPicture() const {
        if (IsClaimed()) return "Chest/PremiumOpen";
        return IsReached() ? "Chest/Heroic" : "Chest/Premium";
    }

    Routine ShowRewardsBriefly() {
        constexpr float duration = 2;  // seconds
        dialogReward->SetActive(true);
        UIRewardItem::ReplaceIcons(entity->Reward, *content);
        co_await Seconds(duration);
        dialogReward->SetActive(false);
    }

    const BingoMilestoneRewardEntity* entity = nullptr;
    RoutineHandle preview;
};
COMPONENT(BingoMilestoneChest);
}  // namespace

COMPONENT(BingoProgressBar);

void BingoProgressBar::Setup() {
    fillBar->SetValue(float(GetDrawCount()), float(MaxDrawCount));
    auto showChest = [this](BingoMilestoneChest& chest, const BingoMilestoneRewardEntity& milestone) {
        const float positionOnBar = float(milestone.Value) / float(MaxDrawCount);
        chest.GetComponent<Box>()->X = (positionOnBar - .5f) * listMilestoneChest->W;
        chest.Setup(milestone);
    };
    FillRows(listMilestoneChest->Owner(), *chestPrb, Base::BingoMilestoneRewardTable, showChest);
}
