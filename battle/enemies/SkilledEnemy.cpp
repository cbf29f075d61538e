#include "battle/enemies/SkilledEnemy.h"

#include "battle/enemies/AlertSkill.h"
#include "battle/fight/Factory.h"
#include "battle/fight/Places.h"
#include "engine/view/Camera.h"
#include "engine/world/Pool.h"
#include "engine/world/Tween.h"
#include "framework/Draws.h"
#include "framework/GeometryExtension.h"

COMPONENT(SkilledEnemy, Enemy)

Routine SkilledEnemy::Appear() {
    co_await Enemy::Appear();
    for (Skill& skill : Skills) skill.Rest(skill.First);
}

void SkilledEnemy::Decide() {
    for (int i = int(Skills.size()); i-- > 0;)
        if (Skills[i].IsReady()) return Act(Perform(i));
    Enemy::Decide();
}

Routine SkilledEnemy::Perform(int i) {
    FaceTarget();
    Skills[i].Rest(Skills[i].Cooldown);
    co_await Skills[i].Do();
    if (Skills[i].RestsAfter) Skills[i].Rest(Skills[i].Cooldown);
}

// ---- leaping -----------------------------------------------------------------------------------------------

Routine SkilledEnemy::Leap(Leaping how) {
    auto up = sa->Play(how.Up);
    co_await up.Until("attack");
    SetThere(false);
    Point onto = Target();
    Hold marker;
    if (how.Marker) marker = Pool::Lend(Mark(*how.Marker, onto, how.Size));
    co_await up;
    Tween flight = MoveToWorld(Owner(), onto, {.Seconds = how.Above, .Curve = Ease::InOutSine});
    Hold falls([flight] { flight.Stop(); });  // wherever it dies
    co_await Seconds(how.Above);

    auto down = sa->Play(how.Down);
    co_await down.Until("attack");
    marker.Release();
    SetThere(true);
    Blast(how.Blast, onto, how.Power, how.Size);
    if (Camera* camera = Camera::S()) camera->Tremble(.3f, .4f);
    co_await down;
}

// ---- aiming and charging -------------------------------------------------------------------------------------

Routine SkilledEnemy::TakeAim(Aiming how) {
    sa->Play(how.Warns, true);
    AlertSkill* strip = how.Strip ? Pool::Spawn<AlertSkill>(*how.Strip, World::Scene()) : nullptr;
    Hold shown = strip ? Pool::Lend(strip->Owner()) : Hold();
    if (strip) strip->Follow(*this);
    for (double end = Time::Now() + how.Aims; Time::Now() < end;) {
        FaceTarget();
        co_await NextStep();
    }
    way = Direction(Target() - Position());
    if (strip) strip->Lock();
    co_await Seconds(how.Waits);
}

Routine SkilledEnemy::Charge(Charging how) {
    co_await TakeAim(how.Aim);
    LookTo(way.X());
    sa->Play(how.Runs, true);
    if (puff) puff->Play();
    Hold dust = trail ? Show(*trail) : Hold();
    HitWall = false;
    Strike blow;
    Arm(blow, how.Power);
    std::vector<Collider*> struck;
    float reach = touch->Radius + .15f;
    bool isBoss = Entity->Rarity == MonsterRarity::Boss;
    Vec speed = (isBoss ? GeometryExtension::MaxNormalized(way) : Vec(way)) * how.Speed;
    for (double end = Time::Now() + how.Lasts; Time::Now() < end && !HitWall;) {
        Owner().Position += speed * Time::Delta();
        for (Collider* c : FindTargets(Shape::Circle(Position(), reach), this, touch->Sees, touch->Only)) {
            if (std::ranges::find(struck, c) != struck.end()) continue;
            struck.push_back(c);
            blow.On(*c, Position());
        }
        Point ahead = Position() + way * (reach + .1f);
        HitWall = Physics::IsBlocked(ahead, Obstacles);
        for (Collider* c : Physics::Find(Shape::Circle(ahead, .1f), LayerInt::Object))
            if (auto* box = c->Owner().GetAbove<IBreak>()) box->OnBreak(blow.Damage);
        co_await NextStep();
    }
    if (isBoss) horns = blow;
    dust.Release();
    if (!how.Ends.empty()) co_await sa->Play(how.Ends);
}

// ---- calling others ----------------------------------------------------------------------------------------

void SkilledEnemy::Call(std::vector<int> kinds, int count, Vec distance, int most) {
    Factory* factory = Factory::S();
    for (count = std::min(count, most - CountCalled()); factory && count > 0; count--) {
        Point where = FreePlaceAround(Position(), distance);
        if (Enemy* one = factory->SpawnEnemy(MathExtension::Random(kinds), where, HpBonus, DmgBonus))
            called.push_back(one);
    }
}

int SkilledEnemy::CountCalled() {
    std::erase_if(called, [](auto& enemy) { return !enemy || enemy->IsDead(); });
    return int(called.size());
}

void SkilledEnemy::Dismiss() {
    for (auto& enemy : std::exchange(called, {}))
        if (enemy) enemy->Leave();
}
