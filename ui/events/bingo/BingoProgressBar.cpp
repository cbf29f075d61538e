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
        ChangeStatus();
    }

    void ClaimReward() {
        if (!IsReached()) {
            Run(preview, Preview());
            ShowToast("MoreMilestone");
        } else if (IsClaimed()) {
            ShowToast("ClaimedMilestone");
        } else {
            Rewards::Show(Save::Bingo.ClaimMilestone(entity->Id));
        }
    }

private:
    static constexpr float scaleNormal = 1, scaleSmall = .8f;
    static constexpr float PreviewSeconds = 2;

    void OnWake() override { Listen(On::ClaimMilestone, &BingoMilestoneChest::ChangeStatus); }

    bool IsReached() const { return Save::Bingo.NumberMilestone >= entity->Value; }
    bool IsClaimed() const { return Save::Bingo.GetMilestone(entity->Id)->IsClaimed; }

    void ChangeStatus() {
        const bool canClaim = IsReached() && !IsClaimed();
        valueMilestoneText->SetText(Format("{0}/{1}", Save::Bingo.NumberMilestone, entity->Value));
        imgIcon->SetPicture(GetPicture());
        imgIcon->Grey = IsClaimed();
        imgIcon->Owner().Scale = Vec{1, 1} * (IsReached() ? scaleNormal : scaleSmall);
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

    Routine Preview() {
        dialogReward->SetActive(true);
        UIRewardItem::ReplaceIcons(entity->Reward, *content);
        co_await Seconds(PreviewSeconds);
        dialogReward->SetActive(false);
    }

    const BingoMilestoneRewardEntity* entity = nullptr;
    RoutineHandle preview;
};
COMPONENT(BingoMilestoneChest);
}  // namespace

COMPONENT(BingoProgressBar);

void BingoProgressBar::Setup() {
    constexpr float maxDrawCount = BingoSave::MaxNumberValue;
    const int drawCount = Save::Bingo.NumberMilestone;
    fillBar->SetValue(float(drawCount), maxDrawCount);
    auto showChest = [this](BingoMilestoneChest& chest, const BingoMilestoneRewardEntity& milestone) {
        const int requiredDrawCount = milestone.Value;
        const float positionOnBar = float(requiredDrawCount) / maxDrawCount;
        chest.GetComponent<Box>()->X = (positionOnBar - .5f) * listMilestoneChest->W;
        chest.Setup(milestone);
    };
    const Template& chestTemplate = *chestPrb;
    FillRows(listMilestoneChest->Owner(), chestTemplate, Base::BingoMilestoneRewardTable, showChest);
}
