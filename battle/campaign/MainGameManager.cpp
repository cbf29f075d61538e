// Prepares a campaign battle and defines its rules. Course.cpp contains the course of the battle, RunEnd.cpp how it
// ends, and CollectedLoot.cpp what happens to collected items.
//
// One zone lends a trial hero to players who have not completed it. All others fight with the hero they have chosen.
#include "battle/campaign/MainGameManager.h"

#include "battle/campaign/CampaignScreens.h"
#include "battle/campaign/RunPicks.h"
#include "battle/campaign/ZoneLevels.h"
#include "battle/fight/Factory.h"
#include "engine/view/Camera.h"
#include "engine/world/World.h"
#include "save/DatasaveManager.h"
#include "save/Tuning.h"
#include "save/player/Hero.h"
#include "save/player/User.h"
#include "save/run/Zone.h"

COMPONENT(MainGameManager, BattleRules);

void MainGameManager::OnWake() {
    BattleRules::OnWake();
    Listen(On::Replay, &MainGameManager::AbandonRun);
    Listen(On::Surrender, &MainGameManager::AbandonRun);
    Listen(On::SpawnWave, &MainGameManager::OnWaveStarted);
}

void MainGameManager::OnStart() {
    trialHero = FindTrialHero();
    SetUpPlayer();
    RestoreOrLearnAbilities();
    Camera::GetCurrent()->Follow(player->Owner());
    screens = World::Find<CampaignScreens>();
    Run(runRoutine, PlayLevelsUntilVictory());
}

// A continued run has saved the hero's abilities. Then LearnStartAbilities() adds none, because the hero has them.
void MainGameManager::RestoreOrLearnAbilities() {
    if (SavesRun) RunPicks::RestoreAbilities(*player);
    player->LearnStartAbilities();
    if (SavesRun) RunPicks::SaveAbilities(*player);
}

// Before the first wave, the player may still choose cards for the levels with which the hero starts.
void MainGameManager::OnWaveStarted() {
    if (SavesRun) Save::Zone.CountBattleOnce();
}

std::optional<HeroType> MainGameManager::FindTrialHero() const {
    const bool isTrialZone = Live::Zone.Zone == Tuning().IdZoneTry;
    if (!isTrialZone || Save::User.HasCompletedZone(Live::Zone.Zone)) return std::nullopt;
    return HeroType(Tuning().IdHeroTry);
}

void MainGameManager::SetUpPlayer() {
    constexpr int trialWeaponId = 26;
    player->StartNewLife();
    if (trialHero) player->ShowMainWeapon(trialWeaponId);
}

// Also called when the player leaves before the end of the run. Nobody can continue the run if this mode does not save
// it.
void MainGameManager::OnDestroy() {
    const bool wasInterrupted = !isOver;
    if (wasInterrupted && !SavesRun) DeleteRunData();
    DatasaveManager::Save();
}

// A hero with little health left takes only a share of the damage.
float MainGameManager::GetDamageTaken(const Hero& hero, const DamageData& damage) {
    const ZoneEntity& zone = Base::Zone[Live::Zone.Zone];
    const bool hasLittleHealth = hero.Hp <= hero.MaxHp * zone.LimitHp;
    const float reducedShare = zone.SubtractDmg;  // the share that remains, and not the one that is subtracted
    return damage.Value * (hasLittleHealth ? reducedShare : 1);
}

// Each hero has a single skin, which has the number of the hero.
int MainGameManager::GetPlayerSkin() { return trialHero ? int(*trialHero) : Save::Hero.Skin; }

void MainGameManager::ApplyNuclearExplosion(DamageData damage) { Factory::GetCurrent()->DamageNormalEnemies(damage); }
