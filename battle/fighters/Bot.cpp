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
constexpr float stride = .5f;  // seconds until he looks for a new goal

// Any weapon of that kind, or 0 for the plain look.
int AnyWeapon(EquipmentType kind) {
    std::vector<int> looks{0};
    for (auto& piece : Base::Equipment)
        if (piece.Type == kind) looks.push_back(piece.Id);
    return MathExtension::Random(looks);
}
}  // namespace

void Bot::OnWake() {
    Hero::OnWake();
    agent = Get<Agent>();
}

void Bot::Set() {
    Entity = &Base::Hero[PvpInfo.IdHero];
    Name = PvpInfo.Name;
    SetSkin(Entity->Id);
    SetOutKnife(AnyWeapon(EquipmentType::MainWeapon));
    SetInKnife(AnyWeapon(EquipmentType::SecondaryWeapon));
    Hero::Set();
    Pet::SpawnFor(*this, PvpInfo.IdPet);
    fleeChance = Tuning().RatioAttack;
    RestartThinking();
}

void Bot::GetData() {
    Hero::GetData();
    SpeedMove.Base *= Tuning().RatioSpeed;
    Hp = float(PvpInfo.Hp);
    MaxHp = Hp * (1 + PetUtils::GetStatMul(PvpInfo.IdPet, 1, Stat::PerHp));
    Dmg.Base = float(PvpInfo.Damage) * (1 + PetUtils::GetStatMul(PvpInfo.IdPet, 1, Stat::PerDmg));
}

BotTactics& Bot::GetTactics() const {
    static BotTactics usual;
    return Tactics ? *Tactics : usual;
}

float Bot::GetWeaponAngle() const {
    float astray = Tuning().Tournament_MaxOffsetRandomAngleAbility;
    return BattleRules::S().GetBotAim(*this).AngleDegrees() + MathExtension::Random(-astray, astray);
}

void Bot::StartEarningPoints() { Run(earning, EarnPoints(), GetTag("Update")); }

Routine Bot::EarnPoints() {
    const BotEntity& pace = Base::Bot[Type];
    for (;;) {
        co_await Seconds(MathExtension::Random(Tuning().CooldownRaiseExpMin, Tuning().CooldownRaiseExpMax));
        int points = MathExtension::Random(pace.ExpPerSecondMin, pace.ExpPerSecondMax);
        auto* place = Base::TopPvP.Find(Top);
        GetTactics().OnPointsEarned(*this, points + int(float(points) * (place ? place->BonusExp : 0)));
    }
}

void Bot::RestartThinking() {
    agent->Stop();
    lastPosition = Position();
    Run(thinking, Think(), GetTag("Update"));
}

Routine Bot::Think() {
    for (;;) {
        co_await NextStep();
        if (!GetTactics().CanSeeTarget(*this)) co_await WalkToRandomPosition();
        else if (MathExtension::RandomOutRange(GetTactics().GetFleeChance(fleeChance))) co_await AttackTarget();
        else co_await FleeFromTarget();
    }
}

Routine Bot::AttackTarget() {
    fleeChance = Tuning().RatioAttackAfterAttack;
    for (double end = Time::Now() + Tuning().DurationAttack; Time::Now() < end;) {
        WalkTo(GetTactics().GetAttackPosition(*this));
        co_await WalkFor(stride);
    }
}

// Away from the player, three times as far as they are apart, and never into a corner.
Routine Bot::FleeFromTarget() {
    fleeChance = Tuning().RatioAttackAfterFlee;
    for (double end = Time::Now() + Tuning().DurationFlee; Time::Now() < end && !IsNearWall();) {
        Point player = BotTactics::GetPlayerPosition(*this);
        bool turns = GetTactics().CanCounterattack() && MathExtension::RandomBool();
        WalkTo(turns ? player : GetWalkablePositionNear(Position() + (Position() - player) * 3, 2));
        co_await WalkFor(stride);
    }
}

Routine Bot::WalkToRandomPosition() {
    Point near = Position() + WorldRandom().NextPointInCircle() * Tuning().RatioRandomPosMove;
    WalkTo(GetTactics().FindRoamPosition(*this).value_or(GetWalkablePositionNear(near, 0)));
    co_await WalkFor(1);
}

Routine Bot::WalkFor(float duration) {
    co_await NextStep();
    for (float age = 0; age < duration && agent->IsWalking(); age += Time::Delta()) co_await NextStep();
}

bool Bot::IsNearWall() const {
    constexpr float near = 3;
    auto found = Physics::FindColliders(Shape::Circle(Position(), near), {LayerInt::Bound, LayerInt::Bounce});
    return std::ranges::any_of(found, [](Collider* c) { return c->Tag.Intersects(ObjectTag::Bounce); });
}

Point Bot::GetWalkablePositionNear(Point position, float radius) const {
    constexpr int tries = 24;
    position = MapEdges::ClampInside(position, 1);
    for (; radius > 0; radius--)
        for (int i = 0; i < tries; i++) {
            Point there = position + GetRandomDirection() * radius;
            if (agent->HasRoomAt(there)) return there;
        }
    return position;
}

// From where he can't stand he turns the other way.
void Bot::WalkTo(Point goal) {
    goal = MapEdges::ClampInside(goal, 2 * agent->Radius);
    if (!agent->HasRoomAt(goal)) goal = MapEdges::ClampInside(Position() - (goal - Position()), 2 * agent->Radius);
    agent->WalkTo(goal);
}

// Nothing that he can do goes on meanwhile.
Routine Bot::StayFrozen(float duration) {
    Hold routines = PauseRoutines();
    co_await Hero::StayFrozen(duration);
}

void Bot::Update() {
    Hero::Update();
    if (IsDead()) agent->Stop();
    bool walks = CanAct() && !Rooted && agent->IsWalking();
    agent->Speed = walks ? float(SpeedMove) : 0;
    SetStatus(walks ? HumanStatus::Move : HumanStatus::Idle);

    Direction way(Position() - std::exchange(lastPosition, Position()));
    if (!walks || !way) return;
    Heading = way;
    if (std::abs(way.X()) > .1f) FaceTowards(way.X());  // straight up or down he would flicker
}
