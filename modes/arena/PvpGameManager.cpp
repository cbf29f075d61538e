// The course of a match in the arena, which names in the code also call "Pvp":
// 1. PlayBattle() lets all heroes pick abilities, and starts the fight.
// 2. During the fight, the rules in the other files of this folder apply.
// 3. When the time is up, EndOfArenaMatch.cpp grants the rewards and shows the result.
// The base class FreeForAll ranks the heroes by their points, and revives dead heroes.
#include "modes/arena/PvpGameManager.h"

#include "engine/world/World.h"
#include "modes/arena/Contender.h"
#include "modes/arena/ZonePvp.h"
#include "panels/SceneRoot.h"
#include "save/Tuning.h"
#include "save/player/General.h"
#include "services/analytics/FirebaseManager.h"
#include "ui/battle/hud/UIAbilityHud.h"

COMPONENT(PvpGameManager, SideBattle);  // FreeForAll, which is between both classes, has no fields of its own

namespace {
int GetMatchDuration() { return Tuning().CooldownTime; }  // seconds
}  // namespace

PvpGameManager* PvpGameManager::GetCurrent() { return dynamic_cast<PvpGameManager*>(SideBattle::GetCurrent()); }

void PvpGameManager::OnWake() {
    InitBattle(GameMode::Pvp, Base::AbilityPvp);
    KnivesAlwaysVisible = true;
    EnemiesTargetNearestHero = true;
    GrantsMoney = true;
    LeaveWarningTerm = "Arena/Des Confirm Home";
    GetClock().OnEnd.Connect(*this, &PvpGameManager::OnTimeUp);
    Listen(On::KillEnemy, &PvpGameManager::OnEnemyKilled);
}

void PvpGameManager::OnRankChanged(Hero& hero) { hero.GetComponent<Contender>()->UpdateSpeedBonus(); }

void PvpGameManager::OnLootCollected(Player& player, const LootData& loot) {
    if (auto* currency = loot.AsCurrency()) Live::ZonePvp.IncreaseCurrency(player.AddLuckBonus(*currency));
}

// Drops loot. Health pickups disappear after some time.
void PvpGameManager::DropLoot(const LootData& loot, Point origin, const DropMotion& motion) {
    DropMotion limitedMotion = motion;
    if (loot.Type == LootType::Hp) limitedMotion.Lifetime = Tuning().ExitTimeHp;
    FreeForAll::DropLoot(loot, origin, limitedMotion);
}

void PvpGameManager::RemoveMonsters() { GetComponent<ZonePvp>()->Clear(); }

void PvpGameManager::OnHeroReviving(Hero& hero) {
    if (hero.IsPlayer) RemoveMonsters();
    FreeForAll::OnHeroReviving(hero);
}

// Ends when the fight has started. The fight goes on until the clock calls OnTimeUp().
Routine PvpGameManager::PlayBattle() {
    MarkMatchAsStarted();
    SpawnHeroes();
    GetClock().SetSecondsLeft(GetMatchDuration());  // stands still until StartFight()
    co_await OfferStartAbilities();
    StartFight();
    // In the first step of the fight, the heroes learn the abilities that were picked before. The game does not show
    // these above the heroes, but all abilities that the heroes learn later.
    co_await NextStep();
    ShowsLearntAbilities = true;
}

void PvpGameManager::MarkMatchAsStarted() {
    Save::General.IsPlayedPvp = true;
    Save::General.IsQuitWhilePlayingPvP = true;  // until MarkMatchAsCompleted()
    Save::MarkRecordsChanged();
}

Routine PvpGameManager::OfferStartAbilities() {
    On::PvpShowSelectAbility.Post();
    co_await OfferAbilityCards(Tuning().PvpAbility_AmountAbility, Tuning().PvpAbility_TimeChooseAbility);
    On::PvpEndChooseSelectAbility.Post(GetPanel<UIPickBatch>().IsTimeUp());
}

void PvpGameManager::StartFight() {
    On::RunGame.Post();
    GetPlayer()->GetComponent<Contender>()->StartLearningAbilities(*World::Find<UIAbilityHud>());
    for (Bot* bot : GetBots()) bot->StartEarningPoints();
    Run(SimulateBotFights(), TimingTag::Update);
    GetClock().Start(GetMatchDuration());
    FirebaseManager::OnStartPvp();
}

void PvpGameManager::OnCardPicked() { PickAbilityForEachBot(Tuning().ListIdAbility); }
