// The HUD of the boss hunt. It has three parts: the number of killed bosses, the health of the current boss, and the
// name of the round.
#include "engine/base/Format.h"
#include "engine/screen/ProgressBar.h"
#include "modes/dailyboss/DailyBossGameManager.h"
#include "modes/shared/hud/SlidingBanner.h"

namespace {
// Shows the number of bosses killed in this hunt.
class UIDailyBossBossHUD : public Component {
public:
    Text* killCountText = nullptr;
    FIELDS(StoredAs("txtCount") = killCountText)

private:
    void OnWake() override { Listen(On::DailyBossUpdateBossHUD, &UIDailyBossBossHUD::OnBossKilled); }

    void OnBossKilled() {
        constexpr Vec startScale{1.5f, 1.5f}, normalScale{1, 1};
        const int killCount = DailyBossGameManager::GetCurrent()->BossBattleData().BossKilled();
        killCountText->SetText(Format("x{0}", killCount));
        Owner().Scale = startScale;
        ScaleTo(Owner(), normalScale, {.Seconds = .4f, .Curve = Ease::OutBack});
    }
};
COMPONENT(UIDailyBossBossHUD);

// Shows the picture, name and health of the living boss.
class UIDailyBossBossProgressHUD : public UIView {
public:
    Image* avatarBossImg = nullptr;
    ProgressBar* filledProgressImg = nullptr;
    Text *hpText = nullptr, *txtName = nullptr;
    FIELDS_AFTER(UIView, avatarBossImg, filledProgressImg, hpText, txtName)

private:
    void OnWake() override { Listen(On::DailyBossNewBossSpawn, &UIDailyBossBossProgressHUD::OnNewBoss); }

    void OnNewBoss() {
        const Enemy& boss = *DailyBossGameManager::GetCurrent()->FindLivingBoss();  // has just spawned
        avatarBossImg->SetPicture(Format("AvatarEnemy/{0}", boss.Entity->Id));
        txtName->SetTerm(Format("Enemy_Name/{0}", boss.Entity->Id));
        Show();
        ShowHealth(boss);
    }

    void LateUpdate() override {
        const Enemy* boss = DailyBossGameManager::GetCurrent()->FindLivingBoss();
        if (!boss) Hide();
        else if (boss->Hp != shownHealth) ShowHealth(*boss);
    }

    void ShowHealth(const Enemy& boss) {
        shownHealth = boss.Hp;
        hpText->SetText(Format("{0}/{1}", int64_t(boss.Hp), int64_t(boss.MaxHp)));
        filledProgressImg->SetValue(boss.Hp, boss.MaxHp);
    }

    float shownHealth = 0;
};
COMPONENT(UIDailyBossBossProgressHUD, UIView);

// Shows the number of the round when the boss fight starts.
class UIDailyBossShowTextRoundHUD : public SlidingBanner {
public:
    Text* roundText = nullptr;
    FIELDS_AFTER(SlidingBanner, StoredAs("txtRound") = roundText)

private:
    void OnWake() override {
        Listen(On::DailyBossShowTextRound, &UIDailyBossShowTextRoundHUD::OnRound);
        Listen(On::DailyBossEndGame, &UIDailyBossShowTextRoundHUD::Hide);
    }

    void OnRound(int round) {
        roundText->SetTerm("DailyBoss/UI_RoundText", {round});
        PlaySlideAnimation();
    }
};
COMPONENT(UIDailyBossShowTextRoundHUD, SlidingBanner);
}  // namespace
