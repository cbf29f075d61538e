#include "engine/base/Format.h"
#include "engine/screen/ProgressBar.h"
#include "modes/dailyboss/DailyBossGameManager.h"
#include "modes/shared/hud/SlidingBanner.h"

// The HUD of the boss hunt.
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
        const int killCount = DailyBossGameManager::S()->BossBattleData().BossKilled();
        killCountText->SetText(Format("x{0}", killCount));
        Owner().Scale = startScale;
        ScaleTo(Owner(), normalScale, {.Seconds = .4f, .Curve = Ease::OutBack});
    }
};
COMPONENT(UIDailyBossBossHUD);

// Shows the picture, name and health of the living boss.
class UIDailyBossBossProgressHUD : public UIView {
public:
    Image* portrait = nullptr;
    ProgressBar* healthBar = nullptr;
    Text *healthText = nullptr, *nameText = nullptr;
    FIELDS_AFTER(UIView, StoredAs("avatarBossImg") = portrait, StoredAs("filledProgressImg") = healthBar,
                 StoredAs("hpText") = healthText, StoredAs("txtName") = nameText)

private:
    void OnWake() override { Listen(On::DailyBossNewBossSpawn, &UIDailyBossBossProgressHUD::OnNewBoss); }

    void OnNewBoss() {
        const Enemy& boss = *DailyBossGameManager::S()->FindLivingBoss();
        portrait->SetPicture(Format("AvatarEnemy/{0}", boss.Entity->Id));
        nameText->SetTerm(Format("Enemy_Name/{0}", boss.Entity->Id));
        Show();
        ShowHealth(boss);
    }

    void LateUpdate() override {
        const Enemy* boss = DailyBossGameManager::S()->FindLivingBoss();
        if (!boss) Hide();
        else if (boss->Hp != shownHealth) ShowHealth(*boss);
    }

    void ShowHealth(const Enemy& boss) {
        shownHealth = boss.Hp;
        healthText->SetText(Format("{0}/{1}", int64_t(boss.Hp), int64_t(boss.MaxHp)));
        healthBar->SetValue(boss.Hp, boss.MaxHp);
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
