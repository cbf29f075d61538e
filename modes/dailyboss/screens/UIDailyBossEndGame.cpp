#include "engine/base/Format.h"
#include "engine/sound/Sound.h"
#include "engine/world/Pool.h"
#include "modes/dailyboss/DailyBossGameManager.h"
#include "panels/UIView.h"
#include "ui/events/pattern/UIMissionHud.h"

namespace {
constexpr float beforeFlights = .5f;                   // seconds
constexpr float takeOff = .1f, flight = .3f;           // delay and duration of each boss icon's flight
constexpr float timeBtwElement = .2f, overlap = .05f;  // share of the animation that overlaps with the next element
constexpr float timeBtwRewards = .1f;

// The end screen of a boss hunt. Killed bosses fly into the progress bar, then the rewards and the exit button appear.
// The rewards have already been granted.
class UIDailyBossEndGame : public UIView {
public:
    Object* rects = nullptr;  // its children appear one after the other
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
    static const DailyBossBattleData& Result() { return DailyBossGameManager::S()->BossBattleData(); }

    void OnWake() override { Listen(On::DailyBossEndGame, &UIDailyBossEndGame::OnEndGame); }
    void Tap2ContinueOnClicked() { SideBattle::S()->LeaveToMenu(); }

    void OnEndGame() { Run(Present(), {}, Segment::Real); }

    Routine Present() {
        co_await Player::S()->GetDeathRoutine();
        Open();
        co_await ScaleIn();
        co_await Seconds(beforeFlights);
        int total = Result().KilledBefore;
        for (int id : Result().ListBossKilled) {
            ShowBoss(id);
            Fly();
            co_await Seconds(flight);
            MissionHud->ShowProgressAt(++total);
            Sound::Play("starup");
        }
        co_await ShowRewards();
        tap2ContinueBtn->SetActive(true);
    }

    void Open() {
        Show();
        int killed = Result().BossKilled();
        txtEnd->SetTerm("DailyBoss/UIEndGame_" + NameOf(Result().End));
        numberBossKilledTxt->SetTerm("DailyBoss/UIEndGame_BossKilledTxt", {killed});
        xMultiplyBossRewardTxt->SetText(Format("x{0}", killed));
        MissionHud->ShowProgressAt(Result().KilledBefore);
        if (killed > 0) ShowBoss(Result().ListBossKilled.front());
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
            co_await Seconds(timeBtwElement * (1 - overlap));
        }
    }

    // Moves a copy of the large icon to the small icon.
    void Fly() {
        constexpr Vec landed{.2f, .2f};
        constexpr Motion motion{.Seconds = flight, .Curve = Ease::InBack, .Delay = takeOff, .RealTime = true};
        Object& flying = Pool::Spawn(*flyingPrb, *content);
        flying.Get<Image>()->Pic = bigIconBossImg->Pic;
        flying.Get<Box>()->UpdateLayout();
        flying.SetWorldPosition(bigIconBossImg->Owner().WorldPosition());
        flying.Scale = {1, 1};
        ScaleTo(flying, landed, motion);
        MoveToWorld(flying, smallIconBossImg->Owner().WorldPosition(), motion).OnComplete([&flying] {
            Pool::Release(flying);
        });
    }

    Routine ShowRewards() {
        rewardsView->SetActive(true);
        UIRewardItem::ShowAll(Result().Rewards, *rewardRoot);
        UIRewardItem::AnimateIcons(*rewardRoot);
        Sound::Play("reward");
        co_await Seconds(timeBtwRewards * float(Result().Rewards.size()));
    }
};
COMPONENT(UIDailyBossEndGame, UIView)
}  // namespace
