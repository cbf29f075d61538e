#pragma once
#include "engine/screen/Image.h"
#include "modes/dailyboss/DailyBossGameManager.h"
#include "panels/UIView.h"
#include "ui/events/pattern/UIMissionHud.h"

// The end screen of a boss hunt. It opens when the hunt is over.
class UIDailyBossEndGame : public UIView {
public:
    Object* rects = nullptr;
    Text* txtEnd = nullptr;
    Image *bigIconBossImg = nullptr, *smallIconBossImg = nullptr;
    Text *xMultiplyBossRewardTxt = nullptr, *numberBossKilledTxt = nullptr;
    UIMissionHud* MissionHud = nullptr;
    const Template* flyingBossIcon = nullptr;  // flies from the large icon to the small one
    Object *rewardsView = nullptr, *rewardRoot = nullptr;
    Object* tap2ContinueBtn = nullptr;
    FIELDS_AFTER(UIView, rects, txtEnd, bigIconBossImg, smallIconBossImg, xMultiplyBossRewardTxt, numberBossKilledTxt,
                 MissionHud, StoredAs("flyingPrb") = flyingBossIcon, rewardsView, rewardRoot, tap2ContinueBtn)
    ACTIONS(Tap2ContinueOnClicked)

private:
    // Clear names for the parts of the screen.
    Object& ElementsInOrder() const { return *rects; }  // appear one after the other
    Text& KillCountText() const { return *numberBossKilledTxt; }
    Text& RewardFactorText() const { return *xMultiplyBossRewardTxt; }
    Image& LargeBossIcon() const { return *bigIconBossImg; }
    Image& SmallBossIcon() const { return *smallIconBossImg; }
    Object& RewardPanel() const { return *rewardsView; }
    Object& RewardIcons() const { return *rewardRoot; }
    Object& ContinueButton() const { return *tap2ContinueBtn; }

    static const DailyBossBattleData& GetResult() { return DailyBossGameManager::GetCurrent()->BossBattleData(); }
    void OnWake() override { Listen(On::DailyBossEndGame, &UIDailyBossEndGame::OnEndGame); }
    void Tap2ContinueOnClicked() { SideBattle::GetCurrent()->ReturnToMenu(); }
    void OnEndGame() { Run(ShowResultStepByStep(), Segment::Real); }

    Routine ShowResultStepByStep();
    void ShowResultText();
    static void PlayFanfare();
    void ShowStateBeforeCounting();
    void ShowMissionProgress(int totalKillCount);
    void ShowBoss(int enemyId);
    Routine ScaleInElements();
    Routine AnimateKilledBosses();
    void AnimateBossIcon();
    Routine ShowRewards();
};
