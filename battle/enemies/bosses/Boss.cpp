#include "battle/enemies/bosses/Boss.h"

#include "battle/attacks/Bullet.h"
#include "battle/attacks/Knife.h"
#include "engine/view/Camera.h"
#include "engine/world/Pool.h"
#include "engine/world/ShowWhileHeld.h"
#include "save/Tuning.h"

COMPONENT(Boss, SkilledEnemy)

void Boss::Use(int skill) {
    constexpr float hurries = 5;  // times his pace
    if (IsInSight(Position())) return SkilledEnemy::Use(skill);
    WalkTo(Target(), hurries);
    SetStatus(HumanStatus::Move);
}

bool Boss::IsInSight(Point where) const {
    constexpr float inside = .67f;  // of what the screen shows around him
    Camera* camera = Camera::S();
    return !camera || Rect::FromCenter(Target(), camera->GetVisibleArea().Size() * inside).Contains(where);
}

Routine Boss::Unleash(Routine what) {
    RoutineHandle going;
    Run(going, std::move(what));
    co_await going;
}

Routine Boss::Fire(Firing how) {
    float middle = (how.Towards - how.From->WorldPosition()).AngleDegrees();
    for (int shot = 0; shot < how.Times; shot++) {
        for (int i = 0; i < how.Beside; i++) {
            float degrees = middle + how.Apart * float(i - how.Beside / 2);
            auto* bullet = Shoot(how.What, how.From->WorldPosition(), degrees, how.Power, how.Speed);
            bullet->Owner().Scale = Vec{1, 1} * how.Size;
            bullet->Slow = how.Slow;
        }
        co_await Seconds(how.Every);
    }
}

Routine Boss::Turn(Turning how) {
    auto& ring = *Pool::Spawn<Knife>(*how.What, *how.From);
    Hold shown = Pool::ReleaseWithHold(ring.Owner());
    ring.Owner().Rotation = (Target() - how.From->WorldPosition()).AngleDegrees() - how.Past;
    ring.Owner().Scale = Vec{1, 1} * how.Size;
    ring.Speed = how.Speed;
    ring.Set(*this, [this, power = how.Power] {
        Strike strike;
        Arm(strike, power);
        return strike;
    });
    ring.SetNet(how.Number);
    float back = how.Back > 0 ? how.Back : how.Lasts;
    for (float left = how.Lasts; left > 0; left -= back) {
        co_await Follow(std::min(left, back), how.Follows);
        ring.Speed = -ring.Speed;
    }
    if (!how.Ended) co_return;
    for (Bullet* one : ring.Owner().FindAllInChildren<Bullet>()) how.Ended(one->Owner().WorldPosition());
}

Routine Boss::Surround(Field how) {
    Hold shown = ShowWhileHeld(how.Where->Owner());
    how.Where->Owner().Scale = Vec{1, 1} * how.Size;
    how.Where->Every = how.Every;
    Arm(*how.Where, how.Power);
    how.Where->Ray();
    co_await Follow(how.Lasts, how.Follows);
}

TNT& Boss::Lay(Laying how) {
    auto& charge = *Pool::Spawn<TNT>(*how.What, World::GetScene());
    charge.Owner().SetWorldPosition(how.Where);
    charge.Owner().Scale = Vec{1, 1} * how.Size;
    Arm(charge, how.Power);
    charge.Slow = {};
    charge.Set(how.Fuse, how.Size, how.BoltSpeed);
    std::erase_if(fuses, [](const Fuse& one) { return !one.Charge; });
    constexpr float hero = .35f;  // whoever is touched is struck
    float reach = Pool::GetSample(*charge.blast).FindInChildren<Overlap>()->Radius * how.Size + hero;
    fuses.push_back({charge, reach, Time::Now() + how.Fuse});
    if (auto* near = charge.Owner().FindInChildren<Overlap>()) {
        Arm(*near, how.Touch);
        near->Ray();
    }
    return charge;
}

bool Boss::IsHitSoon(Point who) const {
    constexpr float bite = .3f;  // seconds, from its beginning to the blow
    double soon = Time::Now() + bite + Tuning().InvicibleTimeWhenHit;
    return std::ranges::any_of(fuses, [&](const Fuse& one) {
        return one.Charge && one.Ends < soon && Distance(who, one.Charge->Owner().WorldPosition()) < one.Radius;
    });
}

void Boss::KeepMark(Object& mark) { marks.push_back(Pool::ReleaseWithHold(mark)); }

Routine Boss::LeaveFire(Trail how) {
    for (Point last = Position();; co_await NextStep()) {
        if (Distance(Position(), last) < how.Every) continue;
        last = Position();
        Overlap* flame = Blast(how.Flame, how.From->WorldPosition(), how.Power, how.Size, how.Lasts);
        flame->Every = Tuning().CooldownFire;
    }
}

Hold Boss::Vanish() {
    Hide();
    return Hold([this, self = Ref<Boss>(*this)] {
        if (!self) return;
        content->SetActive(true);
        SetThere(true);
    });
}

Routine Boss::Follow(float seconds, float distance) {
    for (float left = seconds; left > 0; left -= Time::Delta()) {
        if (DistanceToTarget() > distance) WalkTo(Target());
        co_await NextStep();
    }
}

Routine Boss::Daze(float seconds, std::string move) {
    sa->Play(move, true);
    Hold stars = ShowWhileHeld(*stunEf);
    co_await Seconds(seconds);
}
