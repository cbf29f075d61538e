#include "battle/enemies/SkilledEnemy.h"

#include "battle/enemies/AlertSkill.h"
#include "battle/fight/BattleRules.h"
#include "battle/fight/Factory.h"
#include "battle/fight/Places.h"
#include "engine/view/Camera.h"
#include "engine/world/Pool.h"
#include "engine/world/ShowWhileHeld.h"
#include "engine/world/Tween.h"
#include "framework/Draws.h"
#include "framework/GeometryExtension.h"

COMPONENT(SkilledEnemy, Enemy)

void SkilledEnemy::Set() {
    horns = {};
    RestBeforeFirst();
    Enemy::Set();
}

void SkilledEnemy::RestBeforeFirst() {
    for (Skill& skill : Skills) skill.RestBeforeFirst();
}

void SkilledEnemy::Decide() {
    if (CatchUp()) return;  // or he would do it where nobody is
    for (int i = int(Skills.size()); i-- > 0;) {
        bool isStrike = Skills[i].Cooldown > 0;  // others change him once
        if (Skills[i].IsReady() && !(isStrike && HasJustBitten())) return Use(i);
    }
    Enemy::Decide();
}

Routine SkilledEnemy::Perform(int i) {
    TurnToTarget();
    Skills[i].Rest(Skills[i].Cooldown);
    co_await Skills[i].Do();
    if (Skills[i].RestsAfter) Skills[i].Rest(Skills[i].Cooldown);
}

Routine SkilledEnemy::Leap(Leaping how) {
    auto up = sa->Play(how.Up);
    co_await up.WaitForEvent("attack");
    SetThere(false);
    Point onto = Target();
    Hold marker;
    if (how.Marker) marker = Pool::ReleaseWithHold(Mark(*how.Marker, onto, how.Size));
    co_await up;
    Tween flight = MoveToWorld(Owner(), onto, {.Seconds = how.Above, .Curve = Ease::InOutSine});
    Hold falls([flight] { flight.Stop(); });  // wherever it dies
    co_await Seconds(how.Above);

    SetThere(true);
    auto down = sa->Play(how.Down);
    co_await down.WaitForEvent("attack");
    marker.Release();
    Blast(how.Blast, onto, how.Power, how.Size);
    if (Camera* camera = Camera::S()) camera->Shake(.3f, .4f);
    co_await down;
}

Routine SkilledEnemy::TakeAim(Aiming how) {
    sa->Play(how.Warns, true);
    Object& from = how.From ? *how.From : Owner();
    auto& strip = *Pool::Spawn<AlertSkill>(*how.Strip, World::GetScene());
    Hold shown = Pool::ReleaseWithHold(strip.Owner());
    strip.Follow(*this, from, how.Width);
    for (float left = how.Aims; left > 0; co_await NextStep()) {
        if (!CanAct()) continue;
        left -= Time::Delta();
        FaceTarget();
    }
    strip.Lock();
    way = Direction::FromDegrees(strip.Owner().Rotation);
    co_await Seconds(how.Waits);
    co_await Until([this] { return CanAct(); });  // in ice he goes on warning
}

Routine SkilledEnemy::Charge(Charging how) {
    how.Aim.Width = 2 * touch->Radius;
    if (how.Aim.Strip) co_await TakeAim(how.Aim);
    else way = Direction(Target() - Position());
    LookTo(way.X());
    sa->Play(how.Runs, true);
    if (puff) puff->Play();
    Hold dust = trail ? ShowWhileHeld(*trail) : Hold();
    HitWall = false;
    Strike blow;
    Arm(blow, how.Power);
    std::vector<Collider*> struck;
    bool isBoss = Entity->Rarity == MonsterRarity::Boss;
    Vec speed = (isBoss ? GeometryExtension::MaxNormalized(way) : Vec(way)) * how.Speed;
    for (float left = how.Lasts; left > 0 && !HitWall; co_await NextStep()) {
        if (!CanAct()) continue;
        left -= Time::Delta();
        Owner().Position += speed * Time::Delta();
        StrikeNext(blow, struck);
        HitWall = RunsIntoObstacle(how.BreaksProps ? &blow : nullptr);
    }
    if (isBoss) horns = blow;
    dust.Release();
    if (!how.Ends.empty()) co_await sa->Play(how.Ends);
}

void SkilledEnemy::StrikeNext(const Strike& blow, std::vector<Collider*>& struck) {
    for (Collider* c : FindStruck(Shape::Circle(Position(), touch->Radius), this, touch->Sees, touch->Only)) {
        if (std::ranges::find(struck, c) != struck.end()) continue;
        struck.push_back(c);
        blow.On(*c, Position());
    }
}

// It feels ahead with a circle a little narrower than itself: a wall at its side or behind it is not in its way.
bool SkilledEnemy::RunsIntoObstacle(const Strike* breaking) {
    constexpr float ahead = .4f, narrower = .8f;
    auto met = Physics::FindColliders(Shape::Circle(Position() + way * ahead, touch->Radius * narrower), Obstacles);
    for (Collider* c : met) {
        auto* prop = breaking && c->IsActive() ? c->Owner().FindInParents<IBreak>() : nullptr;
        if (prop) prop->OnBreak(breaking->Damage);
    }
    return !met.empty();
}

void SkilledEnemy::Call(std::vector<int> kinds, int count, Vec distance, int most) {
    Factory* factory = Factory::S();
    if (!BattleRules::S().EnemiesCallOthers) return;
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
