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

COMPONENT(Bot, Hero)

namespace {
constexpr float decisionInterval = .5f;  // seconds between two decisions about the goal

// Returns the ID of a random weapon of the given type, or 0 for the default appearance.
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
    Entity = &Base::Hero[PvpInfo.IdHero];
    Name = PvpInfo.Name;
    SetSkin(Entity->Id);
    SetOutKnife(GetRandomWeapon(EquipmentType::MainWeapon));
    SetInKnife(GetRandomWeapon(EquipmentType::SecondaryWeapon));
    Hero::Set();
    Pet::SpawnFor(*this, PvpInfo.IdPet);
    fleeChance = Tuning().RatioAttack;
    RestartDecisionLoop();
}

void Bot::GetData() {
    Hero::GetData();
    SpeedMove.Base *= Tuning().RatioSpeed;
    Hp = float(PvpInfo.Hp);
    MaxHp = Hp * (1 + PetUtils::GetStatMul(PvpInfo.IdPet, 1, Stat::PerHp));
    Dmg.Base = float(PvpInfo.Damage) * (1 + PetUtils::GetStatMul(PvpInfo.IdPet, 1, Stat::PerDmg));
}

BotTactics& Bot::GetTactics() const {
    static BotTactics defaultTactics;
    return Tactics ? *Tactics : defaultTactics;
}

float Bot::GetWeaponAngle() const {
    float maxError = Tuning().Tournament_MaxOffsetRandomAngleAbility;
    return BattleRules::GetCurrent().GetBotAimDirection(*this).AngleDegrees() +
           MathExtension::Random(-maxError, maxError);
}

void Bot::StartEarningPoints() { Run(earning, EarnPoints(), GetTag("Update")); }

Routine Bot::EarnPoints() {
    const BotEntity& botEntity = Base::Bot[Type];
    for (;;) {
        co_await Seconds(MathExtension::Random(Tuning().CooldownRaiseExpMin, Tuning().CooldownRaiseExpMax));
        int points = MathExtension::Random(botEntity.ExpPerSecondMin, botEntity.ExpPerSecondMax);
        auto* rankEntity = Base::TopPvP.Find(Top);
        GetTactics().OnPointsEarned(*this, points + int(float(points) * (rankEntity ? rankEntity->BonusExp : 0)));
    }
}

void Bot::RestartDecisionLoop() {
    agent->StopWalking();
    lastPosition = Position();
    Run(thinking, RunDecisionLoop(), GetTag("Update"));
}

Routine Bot::RunDecisionLoop() {
    for (;;) {
        co_await NextStep();
        if (!GetTactics().CanSeeTarget(*this)) co_await WalkToRandomPosition();
        else if (MathExtension::RandomOutRange(GetTactics().GetFleeChance(fleeChance))) co_await AttackTarget();
        else co_await FleeFromTarget();
    }
}

Routine Bot::AttackTarget() {
    fleeChance = Tuning().RatioAttackAfterAttack;
    const double endTime = Time::Now() + Tuning().DurationAttack;
    while (Time::Now() < endTime) {
        WalkTo(GetTactics().GetAttackPosition(*this));
        co_await WaitForArrival(decisionInterval);
    }
}

// Walks away from the player for a limited time or until a wall is close. Sometimes turns back to attack.
Routine Bot::FleeFromTarget() {
    constexpr float distanceFactor = 3, maxOffset = 2;
    fleeChance = Tuning().RatioAttackAfterFlee;
    const double endTime = Time::Now() + Tuning().DurationFlee;
    while (Time::Now() < endTime && !IsNearWall()) {
        Point player = BotTactics::GetPerceivedPlayerPosition(*this);
        bool turnsBack = GetTactics().CanCounterattack() && MathExtension::RandomBool();
        Point fleeGoal = Position() + (Position() - player) * distanceFactor;
        WalkTo(turnsBack ? player : GetWalkablePositionNear(fleeGoal, maxOffset));
        co_await WaitForArrival(decisionInterval);
    }
}

Routine Bot::WalkToRandomPosition() {
    Point position = Position() + GetGameplayRandom().NextPointInUnitCircle() * Tuning().RatioRandomPosMove;
    WalkTo(GetTactics().FindNextRoamPosition(*this).value_or(GetWalkablePositionNear(position, 0)));
    co_await WaitForArrival(1);
}

Routine Bot::WaitForArrival(float timeout) {
    co_await NextStep();
    for (float elapsed = 0; elapsed < timeout && agent->IsWalking(); elapsed += Time::Delta()) co_await NextStep();
}

bool Bot::IsNearWall() const {
    constexpr float maxDistance = 3;
    auto colliders =
        Physics::FindColliders(Shape::MakeCircle(Position(), maxDistance), {LayerInt::Bound, LayerInt::Bounce});
    return std::ranges::any_of(colliders,
                               [](Collider* collider) { return collider->Tag.Intersects(ObjectTag::Bounce); });
}

Point Bot::GetWalkablePositionNear(Point position, float radius) const {
    constexpr int maxAttempts = 24;
    constexpr float edgeMargin = 1;
    const Point center = MapEdges::ClampToMap(position, edgeMargin);
    for (float searchRadius = radius; searchRadius > 0; searchRadius--) {
        for (int attempt = 0; attempt < maxAttempts; attempt++) {
            Point candidate = center + GetRandomDirection() * searchRadius;
            if (agent->CanStandAt(candidate)) return candidate;
        }
    }
    return center;
}

// Walks to a position, or in the opposite direction if the position is blocked.
void Bot::WalkTo(Point goal) {
    goal = MapEdges::ClampToMap(goal, 2 * agent->Radius);
    if (!agent->CanStandAt(goal)) goal = MapEdges::ClampToMap(Position() - (goal - Position()), 2 * agent->Radius);
    agent->WalkTo(goal);
}

// Also pauses the bot's abilities while the bot is frozen.
Routine Bot::StayFrozen(float duration) {
    Hold routines = PauseRoutines();
    co_await Hero::StayFrozen(duration);
}

void Bot::Update() {
    Hero::Update();
    if (IsDead()) agent->StopWalking();
    bool isWalking = CanAct() && !Rooted && agent->IsWalking();
    agent->Speed = isWalking ? float(SpeedMove) : 0;
    SetStatus(isWalking ? HumanStatus::Move : HumanStatus::Idle);

    Direction direction(Position() - lastPosition);
    lastPosition = Position();
    if (!isWalking || !direction) return;
    Heading = direction;
    // Keeps the facing direction while walking almost vertically, because the bot would otherwise flicker.
    if (std::abs(direction.X()) > .1f) FaceTowards(direction.X());
}
