// The end screen of a boss hunt. It counts the killed bosses one by one, then shows the rewards and the exit button.
// ShowResultStepByStep() shows the order. The battle has already granted the rewards.
#include "modes/dailyboss/screens/UIDailyBossEndGame.h"

#include "battle/fight/ResultFanfare.h"
#include "engine/base/Format.h"
#include "engine/sound/Sound.h"
#include "engine/world/Pool.h"

COMPONENT(UIDailyBossEndGame, UIView);

Routine UIDailyBossEndGame::ShowResultStepByStep() {
    constexpr double delayBeforeCounting = .5;  // seconds
    const Player& player = *GetPlayer();
    if (player.IsDead()) co_await player.GetDeathRoutine();
    Show();
    ShowResultText();
    ShowStateBeforeCounting();
    PlayFanfare();
    co_await ScaleInElements();
    co_await Seconds(delayBeforeCounting);
    co_await AnimateKilledBosses();
    co_await ShowRewards();
    ContinueButton().SetActive(true);
}

void UIDailyBossEndGame::ShowResultText() {
    const int killCount = GetResult().BossKilled();
    txtEnd->SetTerm("DailyBoss/UIEndGame_" + GetEnumName(GetResult().EndReason));
    KillCountText().SetTerm("DailyBoss/UIEndGame_BossKilledTxt", {killCount});
    RewardFactorText().SetText(Format("x{0}", killCount));
}

void UIDailyBossEndGame::PlayFanfare() {
    const bool hasKilledAnyBoss = GetResult().BossKilled() > 0;
    if (hasKilledAnyBoss) PlayVictoryFanfare();
    else PlayDefeatFanfare();
}

// AnimateKilledBosses() later adds the kills of this hunt to the mission progress, one by one.
void UIDailyBossEndGame::ShowStateBeforeCounting() {
    const std::vector<int>& killedBosses = GetResult().ListBossKilled;
    ShowMissionProgress(GetResult().PreviousKillCount);
    if (!killedBosses.empty()) ShowBoss(killedBosses.front());
}

// The missions of the event count all killed bosses.
void UIDailyBossEndGame::ShowMissionProgress(int totalKillCount) { MissionHud->ShowProgressForPoints(totalKillCount); }

void UIDailyBossEndGame::ShowBoss(int enemyId) {
    LargeBossIcon().SetPicture(Format("DailyBossEnemy/{0}", enemyId));
    SmallBossIcon().SetPicture(Format("AvatarEnemy/{0}", enemyId));
}

// Lets the elements of the screen appear one after the other.
Routine UIDailyBossEndGame::ScaleInElements() {
    constexpr float animationDuration = .2f;                   // seconds for each element
    constexpr float startInterval = animationDuration * .95f;  // seconds; two animations overlap a little
    for (auto& element : ElementsInOrder().Children()) element->Scale = {0, 0};
    for (auto& element : ElementsInOrder().Children()) {
        ScaleTo(*element, {1, 1}, {.Seconds = animationDuration, .Curve = Ease::OutBack, .RealTime = true});
        co_await Seconds(startInterval);
    }
}

// Shows each killed boss, and adds the boss to the mission progress while its icon flies there.
Routine UIDailyBossEndGame::AnimateKilledBosses() {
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
void UIDailyBossEndGame::AnimateBossIcon() {
    constexpr Motion motion{.Seconds = .3f, .Curve = Ease::InBack, .Delay = .1f, .RealTime = true};
    Object& flyingIcon = Pool::Spawn(*flyingBossIcon, *content);
    flyingIcon.GetComponent<Image>()->Pic = LargeBossIcon().Pic;
    flyingIcon.GetComponent<Box>()->UpdateLayout();
    flyingIcon.SetWorldPosition(LargeBossIcon().Owner().WorldPosition());
    flyingIcon.Scale = {1, 1};
    ScaleTo(flyingIcon, {.2f, .2f}, motion);
    const Tween flight = MoveToWorld(flyingIcon, SmallBossIcon().Owner().WorldPosition(), motion);
    flight.OnComplete([&flyingIcon] { Pool::Release(flyingIcon); });
}

Routine UIDailyBossEndGame::ShowRewards() {
    constexpr float durationPerReward = .1f;  // seconds
    const std::vector<LootData>& rewards = GetResult().Rewards;
    RewardPanel().SetActive(true);
    UIRewardItem::ReplaceIcons(rewards, RewardIcons());
    UIRewardItem::AnimateIcons(RewardIcons());
    Sound::Play("reward");
    co_await Seconds(durationPerReward * float(rewards.size()));
}
