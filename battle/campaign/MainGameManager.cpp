// The rules of a campaign battle: which hero fights, what collected items do, and how the run ends.
// PlayLevelsUntilVictory() in Course.cpp is the course of the battle.
#include "battle/campaign/MainGameManager.h"

#include "battle/campaign/CampaignScreens.h"
#include "battle/campaign/RunPicks.h"
#include "battle/campaign/RunRewards.h"
#include "battle/campaign/ZoneLevels.h"
#include "battle/fight/Factory.h"
#include "battle/map/Pickup.h"
#include "engine/sound/Sound.h"
#include "engine/view/Camera.h"
#include "engine/world/World.h"
#include "framework/Constant.h"
#include "framework/GameManager.h"
#include "save/DatasaveManager.h"
#include "save/Loot.h"
#include "save/MissionManager.h"
#include "save/Tuning.h"
#include "save/player/Hero.h"
#include "save/player/User.h"
#include "save/run/Zone.h"

namespace {
constexpr int lentKnife = 26;  // ID of the main weapon of a lent hero

// Marks the zone as won and continues with the next zone.
void CompleteZone(int zone) {
    GameManager::JustWonZone = zone;
    Save::User.CompleteZone(zone);
    MissionManager::ReportRunWon();
    if (zone < Constant::MaxZone - 1) Live::Zone.NextZone();
    Save::Zone.SetData(Live::Zone);
    Save::Zone.Save();
}
}  // namespace

void MainGameManager::OnWake() {
    BattleRules::OnWake();
    Listen(On::Replay, &MainGameManager::AbandonRun);
    Listen(On::Surrender, &MainGameManager::AbandonRun);
}

void MainGameManager::OnStart() {
    usesTrialHero = FindTrialHero().has_value();
    SetUpPlayer();
    if (SavesRun) RunPicks::RestoreAbilities(*player);
    player->LearnStartAbilities();
    if (SavesRun) RunPicks::SaveAbilities(*player);  // marks the run as started with this hero
    Camera::GetCurrent()->Follow(player->Owner());
    screens = World::Find<CampaignScreens>();
    Run(runRoutine, PlayLevelsUntilVictory());
}

// Returns the hero that the current zone lends to players who have not completed it, or nullopt.
std::optional<HeroType> MainGameManager::FindTrialHero() const {
    bool isTrialZone = Live::Zone.Zone == Tuning().IdZoneTry;
    if (!isTrialZone || Save::User.HasCompletedZone(Live::Zone.Zone)) return std::nullopt;
    return HeroType(Tuning().IdHeroTry);
}

void MainGameManager::SetUpPlayer() {
    player->Set();
    if (usesTrialHero) player->SetOutKnife(lentKnife);
}

void MainGameManager::OnDestroy() {
    const bool canContinueLater = SavesRun;
    if (!canContinueLater && !isOver) ClearRun();
    DatasaveManager::Save();
}

// Reduces damage when the hero has little health left.
float MainGameManager::GetDamageTaken(const Hero& hero, const DamageData& damage) {
    const ZoneEntity& zone = Base::Zone[Live::Zone.Zone];
    bool hasLittleHealth = hero.Hp <= hero.MaxHp * zone.LimitHp;
    return hasLittleHealth ? damage.Value * zone.SubtractDmg : damage.Value;
}

int MainGameManager::GetPlayerSkin() { return int(FindTrialHero().value_or(HeroType(Save::Hero.Skin))); }

void MainGameManager::ApplyNuclearExplosion(DamageData damage) { Factory::GetCurrent()->DamageNormalEnemies(damage); }

void MainGameManager::OnLootCollected(Player& collector, const LootData& loot) {
    switch (loot.Type) {
        case LootType::Currency:
            Live::Zone.IncreaseCurrency(collector.AddLuckBonus(*loot.AsCurrency()));
            break;
        case LootType::Equipment:
            Live::Zone.AddEquipment(loot);
            break;
        case LootType::Exp1:
        case LootType::Exp2:
        case LootType::Exp3:
            collector.GainExp(Utils::GetExpByType(loot.Type));
            break;
        case LootType::Magnet:
            Pickups::GetCurrent()->AttractAllExpOrbs(collector);
            Sound::Play("magnet");
            break;
        case LootType::Pumpkin:
            Live::Zone.AddPumpkin(int(loot.GetIdOrAmount()));
            break;
        case LootType::ChristmasBox:
            Live::Zone.AddChristmasBox(int(loot.GetIdOrAmount()));
            break;
        case LootType::MedalHeroMode:
            Live::Zone.AddHeroMedal(int(loot.GetIdOrAmount()));
            break;
        default:
            break;
    }
}

ZoneData MainGameManager::EndRun() {
    isOver = true;
    StopGameTimeAtBattleEnd();
    runRoutine.Kill();
    MissionManager::SaveDefeatEnemyMission();
    ZoneData run = Live::Zone.Clone();
    ClearRun();
    return run;
}

void MainGameManager::LoseRun() {
    Pickups::GetCurrent()->CollectFlyingPickups(*player);
    RunResult result = RunRewards::GrantRewardsForLostRun(EndRun());
    result.UsedTrialHero = usesTrialHero;
    On::LoseGame.Post(result);
}

void MainGameManager::WinRun() {
    Pickups::GetCurrent()->CollectFlyingPickups(*player);
    RunResult result = RunRewards::GrantRewardsForWonRun(EndRun());
    if (SavesRun) CompleteZone(result.Run.Zone);
    GameManager::WasLastBattleSuccessful = true;
    OnRunWon();
    On::WinGame.Post();            // stops the battle
    On::ShowWinGame.Post(result);  // opens the panel with the rewards
}

// Ends the run when the player gives up or restarts. If the final boss is already dead, the zone still counts as won.
void MainGameManager::AbandonRun() {
    if (SavesRun) {
        Save::Zone.CountBattleOnce();  // the energy stays spent, even if the fight has not begun
        Utils::CompleteZoneIfWon();
    }
    EndRun();
}

void MainGameManager::ClearRun() {
    if (SavesRun) Utils::EndCampaignRun();
    Live::Zone.Clear();
}

COMPONENT(MainGameManager, BattleRules);
