// The decisions of a bot: it attacks or flees at random, each for some seconds. BotMovement.cpp contains how it
// walks.
#include "battle/fighters/Bot.h"

#include "battle/fight/BattleRules.h"
#include "battle/pets/Pet.h"
#include "content/arena/Arena.h"
#include "content/progression/Equipment.h"
#include "engine/base/Time.h"
#include "framework/Draws.h"
#include "save/Tuning.h"
#include "save/player/Strength.h"

COMPONENT(Bot, Hero);

namespace {
constexpr float decisionInterval = .5f;  // seconds between two decisions about the goal

// The probability that the bot flees next. Despite the names of the tuning values, they are not chances of an attack.
float GetInitialFleeChance() { return Tuning().RatioAttack; }
float GetFleeChanceAfterAttack() { return Tuning().RatioAttackAfterAttack; }
float GetFleeChanceAfterFlight() { return Tuning().RatioAttackAfterFlee; }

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

// Starts the bot with the hero and the pet from `PvpInfo`. Hero::Set() calls GetData().
void Bot::Set() {
    ChooseHeroAndWeapons();
    Hero::Set();
    Pet::SpawnFor(*this, PvpInfo.IdPet);
    nextFleeChance = GetInitialFleeChance();
    RestartDecisionLoop();
}

void Bot::ChooseHeroAndWeapons() {
    Entity = &Base::Hero[PvpInfo.IdHero];
    Name = PvpInfo.Name;
    SetSkin(Entity->Id);
    SetOutKnife(GetRandomWeapon(EquipmentType::MainWeapon));
    SetInKnife(GetRandomWeapon(EquipmentType::SecondaryWeapon));
}

// Loads the stats from `PvpInfo`. The pet increases the damage and the maximum health, but not the health with which
// the bot starts.
void Bot::GetData() {
    constexpr int petLevel = 1;
    const float healthBonus = PetUtils::GetStatMul(PvpInfo.IdPet, petLevel, Stat::PerHp);
    const float damageBonus = PetUtils::GetStatMul(PvpInfo.IdPet, petLevel, Stat::PerDmg);
    Hero::GetData();
    SpeedMove.Base *= Tuning().RatioSpeed;
    Hp = float(PvpInfo.Hp);
    MaxHp = Hp * (1 + healthBonus);
    Dmg.Base = float(PvpInfo.Damage) * (1 + damageBonus);
}

BotTactics& Bot::GetTactics() const {
    static BotTactics defaultTactics;
    return Tactics ? *Tactics : defaultTactics;
}

float Bot::GetWeaponAngle() const {
    const float aimedAngle = BattleRules::GetCurrent().GetBotAimDirection(*this).AngleDegrees();
    const float maxError = Tuning().Tournament_MaxOffsetRandomAngleAbility;
    return aimedAngle + MathExtension::Random(-maxError, maxError);
}

void Bot::StartEarningPoints() { Run(earning, EarnPoints(), GetRoutineGroupTag("Update")); }

Routine Bot::EarnPoints() {
    for (;;) {
        const float interval = MathExtension::Random(Tuning().CooldownRaiseExpMin, Tuning().CooldownRaiseExpMax);
        co_await Seconds(interval);
        GetTactics().OnPointsEarned(*this, RollEarnedPoints());
    }
}

// Tables and tuning values call the points experience (`Exp`).
int Bot::RollEarnedPoints() const {
    const BotEntity& botType = Base::Bot[Type];
    const int points = MathExtension::Random(botType.ExpPerSecondMin, botType.ExpPerSecondMax);
    const auto* rankRow = Base::TopPvP.Find(Top);
    const int rankBonus = rankRow ? int(float(points) * rankRow->BonusExp) : 0;
    return points + rankBonus;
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
    nextFleeChance = GetFleeChanceAfterAttack();
    const double endTime = Time::Now() + Tuning().DurationAttack;
    while (Time::Now() < endTime) {
        WalkTo(GetTactics().GetAttackPosition(*this));
        co_await WaitForArrival(decisionInterval);
    }
}

Routine Bot::FleeFromPlayer() {
    nextFleeChance = GetFleeChanceAfterFlight();
    const double endTime = Time::Now() + Tuning().DurationFlee;
    while (Time::Now() < endTime && !IsNearWall()) {
        FleeOrCounterattack();
        co_await WaitForArrival(decisionInterval);
    }
}

// Walks away from the player, or sometimes towards the player to attack.
void Bot::FleeOrCounterattack() {
    const Point playerPosition = BotTactics::GetPerceivedPlayerPosition(*this);
    const bool counterattacks = GetTactics().CanCounterattack() && MathExtension::RandomBool();
    if (counterattacks) WalkTo(playerPosition);
    else WalkAwayFrom(playerPosition);
}

// Also pauses the bot's abilities while the bot is frozen.
Routine Bot::StayFrozen(float duration) {
    ScopedHold routines = PauseRoutines();
    co_await Hero::StayFrozen(duration);
}
