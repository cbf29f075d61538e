// The rules of the pizza battle. The player collects as many pizzas as possible before the time is over. PlayBattle()
// shows the whole course, and EndOfPizzaBattle.cpp contains its end. Tables and records call this battle `BattleFood`
// or `BF`.
#include "modes/pizza/BattleFoodGame.h"

#include "battle/fight/Factory.h"
#include "battle/map/MapEdges.h"
#include "engine/device/Language.h"
#include "engine/view/Camera.h"
#include "engine/world/World.h"
#include "framework/TimingTag.h"
#include "modes/pizza/ZoneBFData.h"
#include "modes/pizza/screens/UICDTimeBF.h"
#include "panels/SceneRoot.h"
#include "panels/dialogs/UIWarning.h"
#include "save/Tuning.h"
#include "save/player/General.h"
#include "save/run/Zone.h"

COMPONENT(BattleFoodGame, SideBattle);

void BattleFoodGame::OnWake() {
    InitBattle(GameMode::BattleFood, Base::AbilityBattleFood);
    KnivesAlwaysVisible = true;
    DoublesStartAbilities = false;
    Live::ZoneBF.Clear();
    Listen(On::LootPizza, &BattleFoodGame::OnPizzasCollected);
    Listen(On::WarningEnemy, &BattleFoodGame::ShowApproachingEnemy);
}

float BattleFoodGame::GetDamageTaken(const Hero&, const DamageData& damage) {
    return damage.Value * Tuning().BattleFoodBonusKnifeDamageMul;
}

void BattleFoodGame::ApplyNuclearExplosion(DamageData damage) { Factory::GetCurrent()->DamageNormalEnemies(damage); }

// Drops loot inside the map. Enemies can die beyond the edges of the map.
void BattleFoodGame::DropLoot(const LootData& loot, Point origin, const DropMotion& motion) {
    constexpr float edgeMargin = 1;
    SideBattle::DropLoot(loot, MapEdges::ClampToMap(origin, edgeMargin), motion);
}

Routine BattleFoodGame::PlayBattle() {
    SpawnPlayer(GetStartPosition(0));
    GetClock().SetSecondsLeft(Tuning().CountdownTimeBF);
    co_await OfferStartAbilities();
    On::RunGame.Post();
    Save::General.StartBattleFood();
    co_await CountDownToStart();
    GetClock().Start();

    co_await FightWithOneRevival();
    if (GetPlayer()->IsDead()) FinishBattle();
    else co_await FinishBattleAfterTimeUp();
}

Routine BattleFoodGame::OfferStartAbilities() {
    On::BattleFoodShowAbilityBattle.Post(Tuning().BattleFood_NumberAbilitySelect);
    co_await OfferAbilityCards(Tuning().BattleFood_NumberAbilitySelect);
    On::BattleFoodEndChooseAbilityBattle.Post();
}

Routine BattleFoodGame::CountDownToStart() {
    auto* clockHud = World::Find<UICDTimeBF>();
    for (const char* secondsLeft : {"2", "1"}) {
        clockHud->ShowMessage(secondsLeft);
        co_await Seconds(1);
    }
    clockHud->ShowMessage(Tr("Start"));
    On::SpawnEnemyBattleFood.Post();
    co_await Seconds(1);
}

void BattleFoodGame::OnPizzasCollected(int pizzaCount) {
    if (!IsOver()) Live::ZoneBF.Pizza += pizzaCount;
}

void BattleFoodGame::ShowApproachingEnemy(Object* enemy) {
    if (!enemy) return;
    constexpr float flightDuration = 1;  // seconds from the player to the enemy, and again for the way back
    constexpr float edgeMargin = 0;
    const float stayDuration = Tuning().TimeStayCamera;
    const Point entryPosition = MapEdges::ClampToMap(enemy->WorldPosition(), edgeMargin);
    Camera::GetCurrent()->FlyToAndBack(entryPosition,
                                       {.FlyThere = flightDuration, .Stay = stayDuration, .FlyBack = flightDuration});
    Run(ProtectPlayerDuringCutscene(stayDuration + 2 * flightDuration));
}

// Protects the player and pauses spawning while the camera shows an enemy.
Routine BattleFoodGame::ProtectPlayerDuringCutscene(float duration) {
    const ScopedHold immunity = GetPlayer()->Immune.SetTemporarily();
    const ScopedHold spawnPause = Routines::Pause(TimingTag::BattleFood);
    co_await Seconds(duration);
    On::EndWarningEnemy.Post();
}
