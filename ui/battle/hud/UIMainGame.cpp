#include "ui/battle/hud/UIMainGame.h"

#include "battle/campaign/ZoneLevels.h"
#include "battle/enemies/Enemy.h"
#include "engine/device/Language.h"
#include "engine/screen/Motion.h"
#include "framework/Constant.h"
#include "framework/Texts.h"
#include "panels/SceneRoot.h"
#include "save/run/Level.h"
#include "save/run/Zone.h"
#include "ui/battle/MainGameScene.h"
#include "ui/battle/hud/UILevelStrip.h"

namespace {
std::string WaveTitle(const ZoneData& run) {
    std::string level = std::to_string(run.Level + 1);
    if (Constant::IsEventZone(run.Zone)) return MainGameScene::GetZoneName(run.Zone) + " " + level;
    return Tr("Wave") + " " + std::to_string(run.Zone + 1) + "-" + level;
}
}  // namespace

void UIMainGame::OnWake() {
    for (Object* hidden : {mission, objDelay, objWave}) hidden->SetActive(false);
    Listen(On::InitGame, &UIMainGame::OnInitGame);
    Listen(On::KillEnemy, &UIMainGame::ShowRemainingKills);
    Listen(On::SpawnBoss, &UIMainGame::OnSpawnBoss);
    Listen(On::NextLevel, &UIMainGame::OnNextLevel);
    Listen(On::RunGame, &UIMainGame::OnRunGame);
    Listen(On::ZoneSpawnTime, &UIMainGame::OnZoneSpawnTime);
    Listen(On::KillElite, &UIMainGame::OnKillElite);
    Listen(On::ShowWinGame, &UIMainGame::OnOver);
    Listen(On::LoseGame, &UIMainGame::OnOver);
}

void UIMainGame::OnNextLevel(bool isOnAnotherMap) {
    if (isOnAnotherMap) return;  // which brings screens of its own
    mission->SetActive(false);
    ShowLevel();
}

Routine UIMainGame::AnnounceLevel() {
    objDelay->SetActive(true);
    co_await Seconds(1.8);
    objDelay->SetActive(false);
}

Routine UIMainGame::ShowLevelName() {
    objWave->SetActive(true);
    mission->SetActive(ZoneLevels::S()->GetLevel().Mission.Type == MissionType::Time);  // its clock runs already
    co_await Seconds(LevelNameDuration);
    ShowRemainingKills();  // those of the level before are forgotten by now
    mission->SetActive(true);
    objWave->SetActive(false);
}

void UIMainGame::ShowLevel() {
    for (auto* strip : Owner().FindAllInChildren<UILevelStrip>()) strip->Show();
    txtWave->SetText(WaveTitle(Live::Zone));
    txtNext->SetText(WaveTitle(Live::Zone));
    ShowMission();
}

void UIMainGame::ShowMission() {
    const MissionEntity& what = ZoneLevels::S()->GetLevel().Mission;
    switch (what.Type) {
        case MissionType::Kill:
            ShowOnly(objKillEnemy);
            break;
        case MissionType::KillBoss:
            ShowOnly(objKillBoss);
            imgBoss->SetPicture("AvatarEnemy/" + std::to_string(what.Boss));
            progressBoss->SetValue(1, 1, false);
            txtBoss->SetTerm("Enemy_Name/" + std::to_string(what.Boss));
            break;
        case MissionType::Time:
            ShowOnly(objTimer);
            OnZoneSpawnTime(what.Seconds);
            break;
        default:
            ShowOnly(nullptr);
    }
}

void UIMainGame::ShowOnly(Object* panel) {
    for (auto& child : mission->Children()) child->SetActive(child.get() == panel);
}

void UIMainGame::ShowRemainingKills() {
    const MissionEntity& what = ZoneLevels::S()->GetLevel().Mission;
    if (what.Type == MissionType::Kill) txtRemain->SetText(std::to_string(std::max(0, what.Kills - Live::Level.Kill)));
}

// Hides the timer when the time is over, because a timer that stops at 00:00 looks as if the game hung.
void UIMainGame::OnZoneSpawnTime(int seconds) {
    txtTimer->SetText(seconds > 0 ? MathHelper::ShowMinutesAndSeconds(seconds) : "");
    objSurvive->SetActive(seconds > 0);
}

// When the time is over, the elites that are left stand between the player and the next level.
void UIMainGame::OnKillElite(int left) {
    ShowOnly(left > 0 ? objKillEnemy : objTimer);
    txtRemain->SetText(std::to_string(left));
}

void UIMainGame::OnSpawnBoss(Enemy& boss) {
    objWave->SetActive(false);
    Run(bossHealthRoutine, ShowBoss(&boss));
}

// The bar follows each change of his health, and goes a moment after him.
Routine UIMainGame::ShowBoss(Ref<Enemy> boss) {
    float full = boss->MaxHp;
    auto health = [boss] { return boss ? boss->Hp : 0; };
    for (;;) {
        float shown = health();
        progressBoss->SetValue(shown, full);
        txtBoss->SetText(Format("{0} / {1}", int64_t(shown), int64_t(full)));
        if (shown <= 0) break;
        co_await Until([=] { return health() != shown; });
    }
    co_await Seconds(1);
    objKillBoss->SetActive(false);
}

void UIMainGame::ShowCoins() {
    auto found = Live::Zone.Currency.find(CurrencyType::Coin);
    uint64_t now = found == Live::Zone.Currency.end() ? 0 : found->second;
    if (std::exchange(coins, now) == now) return;
    txtCoin->SetText(MathExtension::Show(double(now)));
    coinAnimation.Stop();
    coinAnimation = Pulse(*txtCoin->Owner().Parent(), .15f);
}

void UIMainGame::Update() { ShowCoins(); }

void UIMainGame::Pause() { MainGameScene::S()->Pause(); }

COMPONENT(UIMainGame)
