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
    Object* rects = nullptr;  // contains the elements that appear one after the other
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
    static const DailyBossBattleData& GetResult() { return DailyBossGameManager::GetCurrent()->BossBattleData(); }

    void OnWake() override { Listen(On::DailyBossEndGame, &UIDailyBossEndGame::OnEndGame); }
    void Tap2ContinueOnClicked() { SideBattle::GetCurrent()->ReturnToMenu(); }

    void OnEndGame() { Run(ShowResultStepByStep(), Segment::Real); }

    Routine ShowResultStepByStep() {
        constexpr double delayBeforeCounting = .5;  // seconds
        const Player& player = *GetPlayer();
        if (player.IsDead()) co_await player.GetDeathRoutine();
        ShowResult();
        co_await ScaleInElements();
        co_await Seconds(delayBeforeCounting);
        co_await AnimateKilledBosses();
        co_await ShowRewards();
        tap2ContinueBtn->SetActive(true);
    }

    void ShowResult() {
        const int killCount = GetResult().BossKilled();
        Show();
        txtEnd->SetTerm("DailyBoss/UIEndGame_" + GetEnumName(GetResult().EndReason));
        numberBossKilledTxt->SetTerm("DailyBoss/UIEndGame_BossKilledTxt", {killCount});
        xMultiplyBossRewardTxt->SetText(Format("x{0}", killCount));
        ShowStateBeforeCounting();
        if (killCount > 0) PlayVictoryFanfare();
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
        bigIconBossImg->SetPicture(Format("DailyBossEnemy/{0}", enemyId));
        smallIconBossImg->SetPicture(Format("AvatarEnemy/{0}", enemyId));
    }

    // Lets the elements of the screen appear one after the other.
    Routine ScaleInElements() {
        constexpr float animationDuration = .2f;                   // seconds for each element
        constexpr float startInterval = animationDuration * .95f;  // seconds; two animations overlap a little
        for (auto& element : rects->Children()) element->Scale = {0, 0};
        for (auto& element : rects->Children()) {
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

    // Moves a copy of the large icon to the small icon.
    void AnimateBossIcon() {
        constexpr Motion motion{.Seconds = .3f, .Curve = Ease::InBack, .Delay = .1f, .RealTime = true};
        Object& flyingIcon = Pool::Spawn(*flyingPrb, *content);
        flyingIcon.GetComponent<Image>()->Pic = bigIconBossImg->Pic;
        flyingIcon.GetComponent<Box>()->UpdateLayout();
        flyingIcon.SetWorldPosition(bigIconBossImg->Owner().WorldPosition());
        flyingIcon.Scale = {1, 1};
        ScaleTo(flyingIcon, {.2f, .2f}, motion);
        const Tween flight = MoveToWorld(flyingIcon, smallIconBossImg->Owner().WorldPosition(), motion);
        flight.OnComplete([&flyingIcon] { Pool::Release(flyingIcon); });
    }

    Routine ShowRewards() {
        constexpr float durationPerReward = .1f;  // seconds
        const std::vector<LootData>& rewards = GetResult().Rewards;
        rewardsView->SetActive(true);
        UIRewardItem::ReplaceIcons(rewards, *rewardRoot);
        UIRewardItem::AnimateIcons(*rewardRoot);
        Sound::Play("reward");
        co_await Seconds(durationPerReward * float(rewards.size()));
    }
};
COMPONENT(UIDailyBossEndGame, UIView);
}  // namespace
