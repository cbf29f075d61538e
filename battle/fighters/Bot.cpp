#include "battle/fighters/Bot.h"

#include "battle/fight/BattleRules.h"
#include "battle/fight/Layers.h"
#include "battle/fight/Ways.h"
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
    Pet::Join(*this, PvpInfo.IdPet);
    ratio = Tuning().RatioAttack;
    Rethink();
}

void Bot::GetData() {
    Hero::GetData();
    SpeedMove.Base *= Tuning().RatioSpeed;
    Hp = float(PvpInfo.Hp);
    MaxHp = Hp * (1 + PetUtils::GetStatMul(PvpInfo.IdPet, 1, Stat::PerHp));
    Dmg.Base = float(PvpInfo.Damage) * (1 + PetUtils::GetStatMul(PvpInfo.IdPet, 1, Stat::PerDmg));
}

BotTactics& Bot::Told() const {
    static BotTactics usual;
    return Tactics ? *Tactics : usual;
}

float Bot::WeaponAim() const {
    float astray = Tuning().Tournament_MaxOffsetRandomAngleAbility;
    return BattleRules::S().AimOfBot(*this).AngleDegrees() + MathExtension::Random(-astray, astray);
}

void Bot::StartEarning() { Run(earning, RaiseExp(), TagOf("Update")); }

Routine Bot::RaiseExp() {
    const BotEntity& pace = Base::Bot[Type];
    for (;;) {
        co_await Seconds(MathExtension::Random(Tuning().CooldownRaiseExpMin, Tuning().CooldownRaiseExpMax));
        int points = MathExtension::Random(pace.ExpPerSecondMin, pace.ExpPerSecondMax);
        auto* place = Base::TopPvP.Find(Top);
        Told().Earned(*this, points + int(float(points) * (place ? place->BonusExp : 0)));
    }
}

void Bot::Rethink() {
    agent->Stop();
    last = Position();
    Run(thinking, Think(), TagOf("Update"));
}

Routine Bot::Think() {
    for (;;) {
        co_await NextStep();
        if (!Told().Sees(*this)) co_await MoveRandom();
        else if (MathExtension::RandomOutRange(Told().Shyness(ratio))) co_await Attack();
        else co_await Flee();
    }
}

Routine Bot::Attack() {
    ratio = Tuning().RatioAttackAfterAttack;
    for (double end = Time::Now() + Tuning().DurationAttack; Time::Now() < end;) {
        Move(Told().AttackGoal(*this));
        co_await Striding(stride);
    }
}

// Away from the player, three times as far as they are apart, and never into a corner.
Routine Bot::Flee() {
    ratio = Tuning().RatioAttackAfterFlee;
    for (double end = Time::Now() + Tuning().DurationFlee; Time::Now() < end && !IsNearWall();) {
        Point player = BotTactics::PlayerFor(*this);
        bool turns = Told().TurnsRound() && MathExtension::RandomBool();
        Move(turns ? player : GroundAround(Position() + (Position() - player) * 3, 2));
        co_await Striding(stride);
    }
}

Routine Bot::MoveRandom() {
    Point near = Position() + WorldRandom().NextPointInCircle() * Tuning().RatioRandomPosMove;
    Move(Told().RoamGoal(*this).value_or(GroundAround(near, 0)));
    co_await Striding(1);
}

Routine Bot::Striding(float seconds) {
    co_await NextStep();
    for (float age = 0; age < seconds && agent->IsWalking(); age += Time::Delta()) co_await NextStep();
}

bool Bot::IsNearWall() const {
    constexpr float near = 3;
    auto found = Physics::FindColliders(Shape::Circle(Position(), near), {LayerInt::Bound, LayerInt::Bounce});
    return std::ranges::any_of(found, [](Collider* c) { return c->Tag.Intersects(ObjectTag::Bounce); });
}

Point Bot::GroundAround(Point place, float radius) const {
    constexpr int tries = 24;
    place = MapEdges::Within(place, 1);
    for (; radius > 0; radius--)
        for (int i = 0; i < tries; i++) {
            Point there = place + AnyWay() * radius;
            if (agent->HasRoomAt(there)) return there;
        }
    return place;
}

// From where he can't stand he turns the other way.
void Bot::Move(Point goal) {
    goal = MapEdges::Within(goal, 2 * agent->Radius);
    if (!agent->HasRoomAt(goal)) goal = MapEdges::Within(Position() - (goal - Position()), 2 * agent->Radius);
    agent->WalkTo(goal);
}

// Nothing that he can do goes on meanwhile.
Routine Bot::Frozen(float seconds) {
    Hold routines = PauseRoutines();
    co_await Hero::Frozen(seconds);
}

void Bot::Update() {
    Hero::Update();
    if (IsDead()) agent->Stop();
    bool walks = CanAct() && !Rooted && agent->IsWalking();
    agent->Speed = walks ? float(SpeedMove) : 0;
    SetStatus(walks ? HumanStatus::Move : HumanStatus::Idle);

    Direction way(Position() - std::exchange(last, Position()));
    if (!walks || !way) return;
    Heading = way;
    if (std::abs(way.X()) > .1f) LookTo(way.X());  // straight up or down he would flicker
}
