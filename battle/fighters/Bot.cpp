// A hero that the computer controls. It attacks or flees at random, each for some seconds. BotMovement.cpp contains how
// it walks, and BotPicks.cpp which abilities it learns.
#include "battle/fighters/Bot.h"

#include "battle/fight/BattleRules.h"
#include "battle/fighters/BotSettings.h"
#include "battle/pets/Pet.h"
#include "content/progression/Equipment.h"
#include "engine/base/Time.h"
#include "framework/Draws.h"
#include "save/player/Strength.h"

COMPONENT(Bot, Hero);

namespace {
constexpr float decisionInterval = .5f;  // seconds between two decisions about the goal

// Returns the ID of a random weapon of the given type. One of the possible results is 0, the default appearance.
int GetRandomWeapon(EquipmentType type) {
    std::vector<int> weaponIds{0};
    for (auto& equipment : Base::Equipment)
        if (equipment.Type == type) weaponIds.push_back(equipment.Id);
    return MathExtension::Random(weaponIds);
}
}  // namespace

void Bot::OnWake() {
    Hero::OnWake();
    agent = GetComponent<Agent>();
}

// `PvpInfo` contains the bot's hero, pet and stats. The weapons only differ in their appearance.
void Bot::StartNewLife() {
    Entity = &Base::Hero[PvpInfo.IdHero];
    Name = PvpInfo.Name;
    SetSkin(Entity->Id);
    ShowMainWeapon(GetRandomWeapon(EquipmentType::MainWeapon));
    ShowSecondaryWeapon(GetRandomWeapon(EquipmentType::SecondaryWeapon));
    Hero::StartNewLife();
    Pet::SpawnFor(*this, PvpInfo.IdPet);
    nextFleeChance = BotSettings::InitialFleeChance();
    RestartDecisionLoop();
}

// The pet increases the damage and the maximum health, but not the health with which the bot starts.
void Bot::LoadStats() {
    constexpr int petLevel = 1;
    const float healthBonus = PetUtils::GetStatMul(PvpInfo.IdPet, petLevel, Stat::PerHp);
    const float damageBonus = PetUtils::GetStatMul(PvpInfo.IdPet, petLevel, Stat::PerDmg);
    Hero::LoadStats();
    SpeedMove.Base *= BotSettings::SpeedFactor();
    Hp = float(PvpInfo.Hp);
    MaxHp = Hp * (1 + healthBonus);
    Dmg.Base = float(PvpInfo.Damage) * (1 + damageBonus);
}

// All bots without their own tactics share one object, which has no state.
BotTactics& Bot::GetTactics() const {
    static BotTactics defaultTactics;
    return Tactics ? *Tactics : defaultTactics;
}

float Bot::GetWeaponAngle() const {
    const float aimedAngle = BattleRules::GetCurrent().GetBotAimDirection(*this).AngleDegrees();
    const float maxError = BotSettings::MaxAimingError();
    return aimedAngle + MathExtension::Random(-maxError, maxError);
}

void Bot::RestartDecisionLoop() {
    agent->StopWalking();
    lastPosition = Position();
    Run(thinking, RunDecisionLoop(), GetRoutineGroupTag("Update"));
}

Routine Bot::RunDecisionLoop() {
    for (;;) {
        co_await NextStep();
        if (!GetTactics().CanSeeTarget(*this)) co_await WalkToRandomPosition();
        else if (ShouldFlee()) co_await FleeFromPlayer();
        else co_await AttackTarget();
    }
}

bool Bot::ShouldFlee() const { return MathExtension::RollChance(GetTactics().GetFleeChance(nextFleeChance)); }

Routine Bot::AttackTarget() {
    nextFleeChance = BotSettings::FleeChanceAfterAttack();
    const double endTime = Time::Now() + BotSettings::AttackDuration();
    while (Time::Now() < endTime) {
        WalkToOrTurnBack(GetTactics().GetAttackPosition(*this));
        co_await WaitForArrival(decisionInterval);
    }
}

// A fleeing bot sometimes turns around and attacks.
Routine Bot::FleeFromPlayer() {
    nextFleeChance = BotSettings::FleeChanceAfterFlight();
    const double endTime = Time::Now() + BotSettings::FlightDuration();
    while (Time::Now() < endTime && !IsNearWall()) {
        const Point playerPosition = BotTactics::GetPerceivedPlayerPosition(*this);
        const bool counterattacks = GetTactics().CanCounterattack() && MathExtension::RandomBool();
        if (counterattacks) WalkToOrTurnBack(playerPosition);
        else WalkAwayFrom(playerPosition);
        co_await WaitForArrival(decisionInterval);
    }
}

// Also pauses the bot's abilities while the bot is frozen.
Routine Bot::StayFrozen(float duration) {
    ScopedHold routines = PauseRoutines();
    co_await Hero::StayFrozen(duration);
}
