#include "engine/base/Format.h"
#include "engine/sound/Sound.h"
#include "engine/world/Pool.h"
#include "modes/dailyboss/DailyBossGameManager.h"
#include "panels/UIView.h"
#include "ui/events/pattern/UIMissionHud.h"

namespace {
constexpr float delayBeforeFlights = .5f;                 // seconds
constexpr float flightDelay = .1f, flightDuration = .3f;  // delay and duration of each boss icon's flight, in seconds
// `elementOverlap` is the fraction of each animation that overlaps with the next animation.
constexpr float timeBtwElement = .2f, elementOverlap = .05f;
constexpr float timeBtwRewards = .1f;

// The end screen of a boss hunt. It counts the killed bosses one by one, then shows the rewards and the exit button.
// The rewards have already been granted.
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
    static const DailyBossBattleData& GetResult() { return DailyBossGameManager::S()->BossBattleData(); }

    void OnWake() override { Listen(On::DailyBossEndGame, &UIDailyBossEndGame::OnEndGame); }
    void Tap2ContinueOnClicked() { SideBattle::GetCurrent()->ReturnToMenu(); }

    void OnEndGame() { Run(PlayAnimation(), Segment::Real); }

    Routine PlayAnimation() {
        co_await Player::S()->GetDeathRoutine();
        ShowResult();
        co_await ScaleIn();
        co_await Seconds(delayBeforeFlights);
        int shownKillCount = GetResult().PreviousKillCount;
        for (int id : GetResult().ListBossKilled) {
            ShowBoss(id);
            AnimateBossIcon();
            co_await Seconds(flightDuration);
            shownKillCount++;
            MissionHud->ShowProgressForPoints(shownKillCount);
            Sound::Play("starup");
        }
        co_await ShowRewards();
        tap2ContinueBtn->SetActive(true);
    }

    void ShowResult() {
        Show();
        int killed = GetResult().BossKilled();
        txtEnd->SetTerm("DailyBoss/UIEndGame_" + GetEnumName(GetResult().EndReason));
        numberBossKilledTxt->SetTerm("DailyBoss/UIEndGame_BossKilledTxt", {killed});
        xMultiplyBossRewardTxt->SetText(Format("x{0}", killed));
        MissionHud->ShowProgressForPoints(GetResult().PreviousKillCount);
        if (killed > 0) ShowBoss(GetResult().ListBossKilled.front());
        Sound::Play(killed > 0 ? "Win game" : "Lose");
    }

    void ShowBoss(int id) {
        bigIconBossImg->SetPicture(Format("DailyBossEnemy/{0}", id));
        smallIconBossImg->SetPicture(Format("AvatarEnemy/{0}", id));
    }

    Routine ScaleIn() {
        for (auto& element : rects->Children()) element->Scale = {0, 0};
        for (auto& element : rects->Children()) {
            ScaleTo(*element, {1, 1}, {.Seconds = timeBtwElement, .Curve = Ease::OutBack, .RealTime = true});
            co_await Seconds(timeBtwElement * (1 - elementOverlap));
        }
    }

    // Moves a copy of the large icon to the small icon.
    void AnimateBossIcon() {
        constexpr Vec finalScale{.2f, .2f};
        constexpr Motion motion{
            .Seconds = flightDuration, .Curve = Ease::InBack, .Delay = flightDelay, .RealTime = true};
        Object& flyingIcon = Pool::Spawn(*flyingPrb, *content);
        flyingIcon.GetComponent<Image>()->Pic = bigIconBossImg->Pic;
        flyingIcon.GetComponent<Box>()->UpdateLayout();
        flyingIcon.SetWorldPosition(bigIconBossImg->Owner().WorldPosition());
        flyingIcon.Scale = {1, 1};
        ScaleTo(flyingIcon, finalScale, motion);
        MoveToWorld(flyingIcon, smallIconBossImg->Owner().WorldPosition(), motion).OnComplete([&flyingIcon] {
            Pool::Release(flyingIcon);
        });
    }

    Routine ShowRewards() {
        rewardsView->SetActive(true);
        UIRewardItem::ReplaceIcons(GetResult().Rewards, *rewardRoot);
        UIRewardItem::AnimateIcons(*rewardRoot);
        Sound::Play("reward");
        co_await Seconds(timeBtwRewards * float(GetResult().Rewards.size()));
    }
};
COMPONENT(UIDailyBossEndGame, UIView)
}  // namespace
