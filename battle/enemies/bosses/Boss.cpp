// How bosses move between their attacks. BossAttacks.cpp and BossExplosives.cpp contain the attacks.
#include "battle/enemies/bosses/Boss.h"

#include "engine/view/Camera.h"
#include "engine/world/Pool.h"
#include "engine/world/ShowWhileHeld.h"

COMPONENT(Boss, SkilledEnemy);

void Boss::UseSkill(Skill& skill) {
    constexpr float returnSpeedFactor = 5;  // multiplies the speed while the boss returns into view
    if (IsInView(Position())) {
        SkilledEnemy::UseSkill(skill);
    } else {
        StepTowards(GetTargetPosition(), returnSpeedFactor);
        SetStatus(HumanStatus::Move);
    }
}

bool Boss::IsInView(Point position) const {
    constexpr float viewShare = .67f;  // share of the visible area that counts as "in view"
    const Camera* camera = Camera::GetCurrent();
    if (!camera) return true;
    const Vec viewSize = camera->GetVisibleArea().Size() * viewShare;
    return Rect::FromCenter(GetTargetPosition(), viewSize).Contains(position);
}

// The death of an enemy ends its current action, but not other routines. So this function starts another routine.
Routine Boss::RunEvenAfterDeath(Routine routine) {
    RoutineHandle handle;
    Run(handle, std::move(routine));
    co_await handle;
}

ScopedHold Boss::RunWhileHeld(Routine routine) {
    RoutineHandle handle;
    Run(handle, std::move(routine));
    return ScopedHold([handle] { handle.Kill(); });
}

void Boss::RemoveWhenBossDies(Object& markerOrShot) { markers.push_back(Pool::KeepSpawned(markerOrShot)); }

void Boss::RemoveWhenBossDiesUnlessFalling(TNT& bomb) {
    markers.emplace_back([bomb = Ref<TNT>(bomb)] {
        if (bomb && !bomb->IsBoltFalling()) Pool::Release(bomb->Owner());
    });
}

ScopedHold Boss::HideBoss() {
    Hide();
    return ScopedHold([this, self = Ref<Boss>(*this)] {
        if (!self) return;
        content->SetActive(true);
        SetAllCollidersEnabled(true);
    });
}

Routine Boss::FollowTarget(float duration, float minDistance) {
    for (float remainingTime = duration; remainingTime > 0; remainingTime -= Time::Delta()) {
        if (GetDistanceToTarget() > minDistance) StepTowards(GetTargetPosition());
        co_await NextStep();
    }
}

Routine Boss::PlayDazedAnimation(float duration, std::string animation) {
    LoopAnimation(animation);
    ScopedHold starsHold = ShowTemporarily(*stunEf);
    co_await Seconds(duration);
}
