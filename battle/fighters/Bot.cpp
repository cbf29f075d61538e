#include "battle/fighters/Bot.h"

#include "battle/fight/BattleRules.h"
#include "battle/fight/Directions.h"
#include "battle/fight/Layers.h"
#include "battle/map/MapEdges.h"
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
constexpr float mapEdgeMargin = 1;       // minimum distance between a goal and the edge of the map

// Returns the probability that the bot flees. Despite the names of the tuning values, they are not chances of an
// attack.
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

void Bot::GetData() {
    constexpr int petLevel = 1;
    Hero::GetData();
    SpeedMove.Base *= Tuning().RatioSpeed;
    Hp = float(PvpInfo.Hp);
    MaxHp = Hp * (1 + PetUtils::GetStatMul(PvpInfo.IdPet, petLevel, Stat::PerHp));
    Dmg.Base = float(PvpInfo.Damage) * (1 + PetUtils::GetStatMul(PvpInfo.IdPet, petLevel, Stat::PerDmg));
}

BotTactics& Bot::GetTactics() const {
    static BotTactics defaultTactics;
    return Tactics ? *Tactics : defaultTactics;
}

float Bot::GetWeaponAngle() const {
    float aimedAngle = BattleRules::GetCurrent().GetBotAimDirection(*this).AngleDegrees();
    float maxError = Tuning().Tournament_MaxOffsetRandomAngleAbility;
    return aimedAngle + MathExtension::Random(-maxError, maxError);
}

void Bot::StartEarningPoints() { Run(earning, EarnPoints(), GetRoutineGroupTag("Update")); }

Routine Bot::EarnPoints() {
    for (;;) {
        const float interval = MathExtension::Random(Tuning().CooldownRaiseExpMin, Tuning().CooldownRaiseExpMax);
        co_await Seconds(interval);
        GetTactics().OnPointsEarned(*this, GetRandomScoreGain());
    }
}

int Bot::GetRandomScoreGain() const {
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

void Bot::WalkAwayFrom(Point position) {
    constexpr float distanceFactor = 3, preferredOffset = 2;
    Point oppositePosition = Position() + (Position() - position) * distanceFactor;
    WalkTo(GetWalkablePositionAround(oppositePosition, preferredOffset));
}

Routine Bot::WalkToRandomPosition() {
    constexpr float timeout = 1;  // seconds
    Point randomPosition = Position() + GetGameplayRandomStream().NextPointInUnitCircle() * Tuning().RatioRandomPosMove;
    std::optional<Point> tacticalPosition = GetTactics().FindNextRoamPosition(*this);
    WalkTo(tacticalPosition ? *tacticalPosition : MapEdges::ClampToMap(randomPosition, mapEdgeMargin));
    co_await WaitForArrival(timeout);
}

Routine Bot::WaitForArrival(float timeout) {
    co_await NextStep();
    for (float elapsedTime = 0; elapsedTime < timeout && agent->IsWalking(); elapsedTime += Time::Delta())
        co_await NextStep();
}

bool Bot::IsNearWall() const {
    constexpr float maxDistance = 3;
    Shape surroundings = Shape::MakeCircle(Position(), maxDistance);
    return std::ranges::any_of(Physics::FindColliders(surroundings, {LayerInt::Bound, LayerInt::Bounce}),
                               [](const Collider* collider) { return collider->Tag.Intersects(ObjectTag::Bounce); });
}

Point Bot::GetWalkablePositionAround(Point position, float preferredDistance) const {
    constexpr int attemptsPerDistance = 24;
    constexpr float distanceStep = 1;
    const Point center = MapEdges::ClampToMap(position, mapEdgeMargin);
    for (float distance = preferredDistance; distance > 0; distance -= distanceStep) {
        for (int attempt = 0; attempt < attemptsPerDistance; attempt++) {
            const Point candidate = center + GetRandomDirection() * distance;
            if (agent->CanStandAt(candidate)) return candidate;
        }
    }
    return center;
}

// Walks to a position, or in the opposite direction if the position is blocked.
void Bot::WalkTo(Point goal) {
    float edgeMargin = 2 * agent->Radius;
    Point walkableGoal = MapEdges::ClampToMap(goal, edgeMargin);
    if (!agent->CanStandAt(walkableGoal)) {
        Point oppositePosition = Position() - (walkableGoal - Position());
        walkableGoal = MapEdges::ClampToMap(oppositePosition, edgeMargin);
    }
    agent->WalkTo(walkableGoal);
}

// Also pauses the bot's abilities while the bot is frozen.
Routine Bot::StayFrozen(float duration) {
    ScopedHold routines = PauseRoutines();
    co_await Hero::StayFrozen(duration);
}

void Bot::Update() {
    Hero::Update();
    if (IsDead()) agent->StopWalking();
    const bool isWalking = UpdateIsWalking();
    const Direction movedDirection(Position() - lastPosition);
    const bool hasMoved = bool(movedDirection);
    if (isWalking && hasMoved) TurnTowards(movedDirection);
    lastPosition = Position();
}

bool Bot::UpdateIsWalking() {
    const bool isWalking = CanAct() && !Rooted && agent->IsWalking();
    agent->Speed = isWalking ? float(SpeedMove) : 0;
    SetStatus(isWalking ? HumanStatus::Move : HumanStatus::Idle);
    return isWalking;
}

void Bot::TurnTowards(Direction direction) {
    // Keeps the facing direction while walking almost vertically, because the bot would otherwise flicker.
    constexpr float minSidewaysShare = .1f;
    Heading = direction;
    if (std::abs(direction.X()) > minSidewaysShare) FaceTowards(direction.X());
}
