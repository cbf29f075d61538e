// The rules of a campaign battle: which hero fights, and what collected items do. Course.cpp contains the course of the
// battle, and RunEnd.cpp how it ends.
//
// One zone lends a trial hero to players who have not completed it. All others fight with the hero they have chosen.
#include "battle/campaign/MainGameManager.h"

#include "battle/campaign/CampaignScreens.h"
#include "battle/campaign/RunPicks.h"
#include "battle/campaign/ZoneLevels.h"
#include "battle/fight/Factory.h"
#include "battle/map/Pickup.h"
#include "engine/sound/Sound.h"
#include "engine/view/Camera.h"
#include "engine/world/World.h"
#include "save/DatasaveManager.h"
#include "save/Loot.h"
#include "save/Tuning.h"
#include "save/player/Hero.h"
#include "save/player/User.h"
#include "save/run/Zone.h"

namespace {
constexpr int trialWeaponId = 26;  // main weapon of the trial hero
}  // namespace

COMPONENT(MainGameManager, BattleRules);

void MainGameManager::OnWake() {
    BattleRules::OnWake();
    Listen(On::Replay, &MainGameManager::AbandonRun);
    Listen(On::Surrender, &MainGameManager::AbandonRun);
}

void MainGameManager::OnStart() {
    usesTrialHero = FindTrialHero().has_value();  // stored, because FindTrialHero() changes when the zone is completed
    SetUpPlayer();
    if (SavesRun) RunPicks::RestoreAbilities(*player);  // those of a run that the player continues
    player->LearnStartAbilities();                      // only those that were not restored
    if (SavesRun) RunPicks::SaveAbilities(*player);     // marks the run as started with this hero
    Camera::GetCurrent()->Follow(player->Owner());
    screens = World::Find<CampaignScreens>();
    Run(runRoutine, PlayLevelsUntilVictory());
}

std::optional<HeroType> MainGameManager::FindTrialHero() const {
    const bool isTrialZone = Live::Zone.Zone == Tuning().IdZoneTry;
    if (!isTrialZone || Save::User.HasCompletedZone(Live::Zone.Zone)) return std::nullopt;
    return HeroType(Tuning().IdHeroTry);
}

void MainGameManager::SetUpPlayer() {
    player->StartNewLife();
    if (usesTrialHero) player->SetOutKnife(trialWeaponId);
}

void MainGameManager::OnDestroy() {
    const bool canContinueLater = SavesRun;
    if (!canContinueLater && !isOver) DeleteRunData();
    DatasaveManager::Save();
}

// A hero with little health left takes only a share of the damage.
float MainGameManager::GetDamageTaken(const Hero& hero, const DamageData& damage) {
    const ZoneEntity& zone = Base::Zone[Live::Zone.Zone];
    const bool hasLittleHealth = hero.Hp <= hero.MaxHp * zone.LimitHp;
    const float remainingShare = hasLittleHealth ? zone.SubtractDmg : 1;
    return damage.Value * remainingShare;
}

// Each hero has one skin, and both have the same number.
int MainGameManager::GetPlayerSkin() {
    const std::optional<HeroType> trialHero = FindTrialHero();
    return trialHero ? int(*trialHero) : Save::Hero.Skin;
}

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
