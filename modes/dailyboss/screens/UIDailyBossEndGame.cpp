// The end screen of a boss hunt. It counts the killed bosses one by one, then shows the rewards and the exit button.
// ShowResultStepByStep() shows the order. The battle has already granted the rewards.
#include "battle/fight/ResultFanfare.h"
#include "engine/base/Format.h"
#include "engine/sound/Sound.h"
#include "engine/world/Pool.h"
#include "modes/dailyboss/DailyBossGameManager.h"
#include "panels/UIView.h"
#include "ui/events/pattern/UIMissionHud.h"

namespace {
class UIDailyBossEndGame : public UIView {
public:
    Object* rects = nullptr;
    Text* txtEnd = nullptr;
    Image *bigIconBossImg = nullptr, *smallIconBossImg = nullptr;
    Text *xMultiplyBossRewardTxt = nullptr, *numberBossKilledTxt = nullptr;
    UIMissionHud* MissionHud = nullptr;
    const Template* flyingPrb = nullptr;
    Object *rewardsView = nullptr, *rewardRoot = nullptr;
    Object* tap2ContinueBtn = nullptr;
    FIELDS_AFTER(UIView, rects, txtEnd, bigIconBossImg, smallIconBossImg, xMultiplyBossRewardTxt, numberBossKilledTxt,
                 MissionHud, flyingPrb, rewardsView, rewardRoot, tap2ContinueBtn)
    ACTIONS(Tap2ContinueOnClicked)

private:
    // Clear names for the parts of the screen.
    Object& ElementsInOrder() const { return *rects; }  // appear one after the other
    Text& KillCountText() const { return *numberBossKilledTxt; }
    Text& RewardFactorText() const { return *xMultiplyBossRewardTxt; }
    Image& LargeBossIcon() const { return *bigIconBossImg; }
    Image& SmallBossIcon() const { return *smallIconBossImg; }
    const Template& FlyingBossIcon() const { return *flyingPrb; }  // flies from the large icon to the small one
    Object& RewardPanel() const { return *rewardsView; }
    Object& RewardIcons() const { return *rewardRoot; }
    Object& ContinueButton() const { return *tap2ContinueBtn; }

    static const DailyBossBattleData& GetResult() { return DailyBossGameManager::GetCurrent()->BossBattleData(); }

    void OnWake() override { Listen(On::DailyBossEndGame, &UIDailyBossEndGame::OnEndGame); }
    void Tap2ContinueOnClicked() { SideBattle::GetCurrent()->ReturnToMenu(); }

    void OnEndGame() { Run(ShowResultStepByStep(), Segment::Real); }

    Routine ShowResultStepByStep() {
        constexpr double delayBeforeCounting = .5;  // seconds
        const Player& player = *GetPlayer();
        if (player.IsDead()) co_await player.GetDeathRoutine();
        ShowResultText();
        ShowStateBeforeCounting();
        PlayFanfare();
        co_await ScaleInElements();
        co_await Seconds(delayBeforeCounting);
        co_await AnimateKilledBosses();
        co_await ShowRewards();
        ContinueButton().SetActive(true);
    }

    void ShowResultText() {
        const int killCount = GetResult().BossKilled();
        Show();
        txtEnd->SetTerm("DailyBoss/UIEndGame_" + GetEnumName(GetResult().EndReason));
        KillCountText().SetTerm("DailyBoss/UIEndGame_BossKilledTxt", {killCount});
        RewardFactorText().SetText(Format("x{0}", killCount));
    }

    static void PlayFanfare() {
        const bool hasKilledAnyBoss = GetResult().BossKilled() > 0;
        if (hasKilledAnyBoss) PlayVictoryFanfare();
        else PlayDefeatFanfare();
    }

    // AnimateKilledBosses() later adds the kills of this hunt to the mission progress, one by one.
    void ShowStateBeforeCounting() {
        const std::vector<int>& killedBosses = GetResult().ListBossKilled;
        ShowMissionProgress(GetResult().PreviousKillCount);
        if (!killedBosses.empty()) ShowBoss(killedBosses.front());
    }

    // The missions of the event count all killed bosses.
    void ShowMissionProgress(int totalKillCount) { MissionHud->ShowProgressForPoints(totalKillCount); }

    void ShowBoss(int enemyId) {
        LargeBossIcon().SetPicture(Format("DailyBossEnemy/{0}", enemyId));
        SmallBossIcon().SetPicture(Format("AvatarEnemy/{0}", enemyId));
    }

    // Lets the elements of the screen appear one after the other.
    Routine ScaleInElements() {
        constexpr float animationDuration = .2f;                   // seconds for each element
        constexpr float startInterval = animationDuration * .95f;  // seconds; two animations overlap a little
        for (auto& element : ElementsInOrder().Children()) element->Scale = {0, 0};
        for (auto& element : ElementsInOrder().Children()) {
            ScaleTo(*element, {1, 1}, {.Seconds = animationDuration, .Curve = Ease::OutBack, .RealTime = true});
            co_await Seconds(startInterval);
        }
    }

    // Shows each killed boss, and adds the boss to the mission progress while its icon flies there.
    Routine AnimateKilledBosses() {
        constexpr double interval = .3;  // seconds between two bosses
        int totalKillCount = GetResult().PreviousKillCount;
        for (int bossId : GetResult().ListBossKilled) {
            ShowBoss(bossId);
            AnimateBossIcon();
            co_await Seconds(interval);
            totalKillCount++;
            ShowMissionProgress(totalKillCount);
            Sound::Play("starup");
        }
    }

    // Lets a copy of the large icon fly to the small icon.
    void AnimateBossIcon() {
        constexpr Motion motion{.Seconds = .3f, .Curve = Ease::InBack, .Delay = .1f, .RealTime = true};
        Object& flyingIcon = Pool::Spawn(FlyingBossIcon(), *content);
        flyingIcon.GetComponent<Image>()->Pic = LargeBossIcon().Pic;
        flyingIcon.GetComponent<Box>()->UpdateLayout();
        flyingIcon.SetWorldPosition(LargeBossIcon().Owner().WorldPosition());
        flyingIcon.Scale = {1, 1};
        ScaleTo(flyingIcon, {.2f, .2f}, motion);
        const Tween flight = MoveToWorld(flyingIcon, SmallBossIcon().Owner().WorldPosition(), motion);
        flight.OnComplete([&flyingIcon] { Pool::Release(flyingIcon); });
    }

    Routine ShowRewards() {
        constexpr float durationPerReward = .1f;  // seconds
        const std::vector<LootData>& rewards = GetResult().Rewards;
        RewardPanel().SetActive(true);
        UIRewardItem::ReplaceIcons(rewards, RewardIcons());
        UIRewardItem::AnimateIcons(RewardIcons());
        Sound::Play("reward");
        co_await Seconds(durationPerReward * float(rewards.size()));
    }
};
COMPONENT(UIDailyBossEndGame, UIView);
}  // namespace
