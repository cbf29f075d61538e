#include "battle/campaign/MainGameManager.h"

#include "battle/abilities/Ability.h"
#include "battle/campaign/Zone.h"
#include "battle/fight/Factory.h"
#include "battle/map/Drops.h"
#include "battle/map/Pickup.h"
#include "content/progression/Equipment.h"
#include "engine/base/Time.h"
#include "engine/sound/Sound.h"
#include "engine/view/Camera.h"
#include "framework/GameManager.h"
#include "framework/TimingTag.h"
#include "save/DatasaveManager.h"
#include "save/MissionManager.h"
#include "save/Tuning.h"
#include "save/player/Hero.h"
#include "save/player/Stats.h"
#include "save/player/User.h"
#include "save/quests/Quest.h"
#include "save/run/Ability.h"
#include "save/run/Zone.h"

namespace {
Ref<MainGameManager> current;

// One zone lends its hero to whoever has not won it yet.
bool LendsHero() { return Live::Zone.Zone == Tuning().IdZoneTry && !Save::User.HasCompleted(Live::Zone.Zone); }
}  // namespace

MainGameManager* MainGameManager::S() { return current; }

void MainGameManager::OnWake() {
    BattleRules::OnWake();
    current = this;
    GameManager::Mode = GameMode::Normal;
    Listen(On::DieHero, &MainGameManager::OnDieHero);
    Listen(On::AcceptRevive, &MainGameManager::OnAcceptRevive);
    Listen(On::SkipRevive, &MainGameManager::OnSkipRevive);
    Listen(On::SpawnBoss, &MainGameManager::OnSpawnBoss);
    Listen(On::HideAlert, &MainGameManager::OnHideAlert);
    Listen(On::LevelUp, &MainGameManager::OnLevelUp);
    Listen(On::AcceptAbility, &MainGameManager::OnAcceptAbility);
    Listen(On::ClearWave, &MainGameManager::OnClearWave);
    Listen(On::RunGame, &MainGameManager::OnRunGame);
    Listen(On::BonusStage, &MainGameManager::OnBonusStage);
    Listen(On::OpenTeleport, &MainGameManager::OnOpenTeleport);
    Listen(On::ShowWinGame, &MainGameManager::OnShowWinGame);
    Listen(On::Replay, &MainGameManager::GiveUp);
    Listen(On::Surrender, &MainGameManager::GiveUp);
}

void MainGameManager::OnStart() {
    player->Set();
    Camera::S()->Follow(player->Owner());
    Camera::S()->Jump();
    if (Live::Zone.Zone == 0 && Live::Zone.Level == 0) AddStartLevels();
    starting = Freeze(false);  // until the first level runs
    On::InitGame.Post();
}

void MainGameManager::OnDestroy() {
    if (GameManager::RealMode != GameMode::Normal && !over) Clear();
    DatasaveManager::Save();
}

Hold MainGameManager::Freeze(bool time) {
    std::vector<Hold> holds;
    for (TimingTag tag : AllOf<TimingTag>()) holds.push_back(Routines::Pause(tag));
    holds.push_back(player->PauseRoutines());
    if (time) holds.push_back(Time::Stop());
    return Hold(std::move(holds));
}

// ---- what the campaign asks and gives ----------------------------------------------------------------------

// The zone goes easy on a hero who is nearly dead.
float MainGameManager::DamageTaken(const Hero& hero, const DamageData& damage) {
    const ZoneEntity& zone = Base::Zone[Live::Zone.Zone];
    float value = damage.Value;
    if (hero.Hp <= hero.MaxHp * zone.LimitHp) value *= zone.SubtractDmg;
    return value * (1 - Utils::ArtifactBuff(ArtifactBuffType::ReduceTakeDamage));
}

int MainGameManager::PlayerSkin() { return LendsHero() ? Tuning().IdHeroTry : Save::Hero.Skin; }

void MainGameManager::FreezeEnemies(const IceData& ice) { Factory::S()->Freeze(ice); }

// Elites and bosses bear it.
void MainGameManager::HitByNuclear(DamageData damage) {
    damage.Value *= Tuning().PerDmgNuclear;
    for (Enemy* enemy : Factory::S()->Living())
        if (enemy->Entity->Rarity == MonsterRarity::Normal) enemy->Hit(damage);
}

void MainGameManager::Drop(const LootData& loot, Point where, float seconds) { Drops::Spawn(loot, where, seconds); }

void MainGameManager::Looted(Player& who, const LootData& loot) {
    switch (loot.Type) {
        case LootType::Currency: {
            CurrencyData money = *loot.Currency();
            if (money.Type == CurrencyType::Coin)
                money.Value += uint64_t(std::lround(std::max(0.f, who.Luck) * float(money.Value) / 100));
            Live::Zone.IncreaseCurrency(money);
            break;
        }
        case LootType::Equipment:
            Live::Zone.AddEquipment(loot);
            break;
        case LootType::Exp1:
        case LootType::Exp2:
        case LootType::Exp3:
            who.GainExp(Utils::GetExpByType(loot.Type));
            break;
        case LootType::Magnet:
            Pickups::S()->Magnet();
            Sound::Play("SFX/nam châm hút đồ");
            break;
        case LootType::Pumpkin:
            Live::Zone.AddPumpkin(int(loot.Number()));
            break;
        case LootType::ChristmasBox:
            Live::Zone.AddChristmasBox(int(loot.Number()));
            break;
        case LootType::MedalHeroMode:
            Live::Zone.AddHeroMedal(int(loot.Number()));
            break;
        default:
            break;
    }
}

// ---- when the battle stands still --------------------------------------------------------------------------

void MainGameManager::OnRunGame() {
    starting.Release();
    cleared.Release();
    unharmed.Release();
    if (Live::Zone.Level == 0 && LendsHero()) Run(Introduce(HeroType(Tuning().IdHeroTry)));
}

Routine MainGameManager::Introduce(HeroType hero) {
    co_await Seconds(1);
    On::ShowIntroHero.Post(hero);
}

void MainGameManager::OnSpawnBoss(Enemy&) {
    alert = Freeze(false);
    unharmed = player->Immune.Take();
}
void MainGameManager::OnHideAlert(Enemy& boss) {
    alert.Release();
    unharmed.Release();
    if (player->arrow) player->arrow->Follow(boss.Owner());
}

void MainGameManager::OnLevelUp(bool) { choosing = Freeze(true); }
void MainGameManager::OnAcceptAbility(ShowAbilityType why) {
    if (why == ShowAbilityType::LevelUp) choosing.Release();
    if (why == ShowAbilityType::Starting && Live::Zone.Zone > 0) AddStartLevels();
}

void MainGameManager::KeepRun(int levelUps) {
    ZoneModel next = Live::Zone;
    next.NextLevel();
    Save::Zone.SetData(next);
    Save::Zone.Save();
    Get<Ability>()->Keep();
    player->Keep(levelUps);
}

void MainGameManager::OnClearWave() {
    Factory::S()->Clear();
    player->StopBeingGiant();
    cleared = Freeze(false);
    unharmed = player->Immune.Take();
    if (GameManager::RealMode == GameMode::Normal) {
        Save::Quest.UpdatePassLevel(Live::Zone.Zone + 1, Live::Zone.Level);
        Save::Quest.Save();
    }
}

void MainGameManager::OnBonusStage(bool isWin) {
    OnOpenTeleport(isWin);
    player->StopBeingGiant();
    cleared = Freeze(false);
}

void MainGameManager::OnOpenTeleport(bool) {
    Factory::S()->Clear();
    Factory::S()->StopFreeze();
}

void MainGameManager::AddStartLevels() { player->ForceLevelUp(int(player->StatStar[StarType::StartLevel])); }

// ---- death, loss and win -----------------------------------------------------------------------------------

void MainGameManager::OnDieHero(const HeroDieData& death) {
    if (death.Who != player || over) return;
    float ownRevival = player->StatStar[StarType::Revival];
    if (!Live::Zone.CanRevive) {
        Lose();
    } else if (Live::Zone.PlayerRevive && ownRevival > 0) {
        Live::Zone.PlayerRevive = false;
        player->Revive(1, ownRevival);
    } else if (!askedForRevival) {
        askedForRevival = true;
        dying = Freeze(true);
        On::ReviveQuestion.Post();
    }
}

void MainGameManager::OnAcceptRevive() {
    if (!dying) return;
    Live::Zone.CanRevive = false;
    dying.Release();
    player->Revive(0, 1);
}

void MainGameManager::OnSkipRevive() {
    if (dying) Lose();
}

void MainGameManager::Lose() {
    over = true;
    dying.Release();
    ended = Freeze(false);
    Zone::S()->End();
    Factory::S()->Clear();
    On::LoseGame.Post(Live::Zone.Clone());
    Clear();
}

void MainGameManager::OnShowWinGame(const ZoneData&) {
    over = true;
    ended = Freeze(false);
    Factory::S()->Clear();
    Clear();
    MissionManager::SaveDefeatEnemyMission();
}

void MainGameManager::Clear() {
    Utils::EndRun();
    Live::Zone.Clear();
    Live::Ability.Clear();
}

// The screens lead on from here: to the zone's first level, or to the menu.
void MainGameManager::GiveUp() {
    Clear();
    over = true;
}

COMPONENT(MainGameManager, BattleRules)
