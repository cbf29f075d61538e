#include "engine/base/Format.h"
#include "engine/screen/ProgressBar.h"
#include "modes/dailyboss/DailyBossGameManager.h"
#include "modes/shared/hud/SlidingBanner.h"

// The HUD of the boss hunt.
namespace {
// Shows the number of bosses killed in this hunt.
class UIDailyBossBossHUD : public Component {
public:
    Text* txtCount = nullptr;
    FIELDS(txtCount)

private:
    void OnWake() override { Listen(On::DailyBossUpdateBossHUD, &UIDailyBossBossHUD::OnBossKilled); }

    void OnBossKilled() {
        txtCount->SetText(Format("x{0}", DailyBossGameManager::S()->BossBattleData().BossKilled()));
        Owner().Scale = {1.5f, 1.5f};
        ScaleTo(Owner(), {1, 1}, {.Seconds = .4f, .Curve = Ease::OutBack});
    }
};
COMPONENT(UIDailyBossBossHUD)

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
        const Enemy& boss = *DailyBossGameManager::S()->FindLivingBoss();
        avatarBossImg->SetPicture(Format("AvatarEnemy/{0}", boss.Entity->Id));
        txtName->SetTerm(Format("Enemy_Name/{0}", boss.Entity->Id));
        Show();
        ShowHealth(boss);
    }

    void LateUpdate() override {
        const Enemy* boss = DailyBossGameManager::S()->FindLivingBoss();
        if (!boss) Hide();
        else if (boss->Hp != health) ShowHealth(*boss);
    }

    void ShowHealth(const Enemy& boss) {
        health = boss.Hp;
        hpText->SetText(Format("{0}/{1}", int64_t(health), int64_t(boss.MaxHp)));
        filledProgressImg->SetValue(health, boss.MaxHp);
    }

    float health = 0;  // health that is currently shown
};
COMPONENT(UIDailyBossBossProgressHUD, UIView)

// Shows the number of the round when the boss fight starts.
class UIDailyBossShowTextRoundHUD : public SlidingBanner {
public:
    Text* txtRound = nullptr;
    FIELDS_AFTER(SlidingBanner, txtRound)

private:
    void OnWake() override {
        Listen(On::DailyBossShowTextRound, &UIDailyBossShowTextRoundHUD::OnRound);
        Listen(On::DailyBossEndGame, &UIDailyBossShowTextRoundHUD::Hide);
    }

    void OnRound(int round) {
        txtRound->SetTerm("DailyBoss/UI_RoundText", {round});
        PlaySlideAnimation();
    }
};
COMPONENT(UIDailyBossShowTextRoundHUD, SlidingBanner)
}  // namespace
