// The bombs of bosses. A boss does not bite while one of its bombs is about to hit, because the bite would protect the
// target from the blast.
#include "battle/enemies/bosses/Boss.h"
#include "engine/world/Pool.h"
#include "save/Tuning.h"

TNT& Boss::PlaceExplosive(ExplosiveParams params) {
    auto& explosive = *Pool::Spawn<TNT>(*params.Prefab, World::GetScene());
    explosive.Owner().SetWorldPosition(params.Position);
    explosive.Owner().Scale = Vec{1, 1} * params.Size;
    InitStrike(explosive, params.DamageFactor);
    explosive.Slow = params.Slow;
    const float blastSize = params.Size;
    explosive.StartFuse(params.FuseTime, blastSize, params.FallSpeed);
    RememberPendingBlast(explosive, blastSize, params.FuseTime);
    if (auto* touchArea = explosive.Owner().FindComponentInChildren<Overlap>())
        StartAreaAttack(*touchArea, params.TouchDamageFactor);
    return explosive;
}

void Boss::RememberPendingBlast(TNT& bomb, float blastSize, float fuseTime) {
    constexpr float heroRadius = .35f;
    std::erase_if(pendingBlasts, [](const PendingBlast& blast) { return !blast.Bomb; });
    const float blastRadius = Pool::GetPrototype(*bomb.blast).FindComponentInChildren<Overlap>()->Radius;
    pendingBlasts.push_back(
        {.Bomb = bomb, .Radius = blastRadius * blastSize + heroRadius, .ExplosionTime = Time::Now() + fuseTime});
}

// A bitten target is immune for a moment. Returns true if a bite that starts now would make the target immune at the
// moment of a blast that would otherwise hit the target.
bool Boss::ShouldWaitForPendingBlast() const {
    constexpr float biteDuration = .3f;  // seconds from the start of a bite to its strike
    const float immunityDurationAfterBite = Tuning().InvicibleTimeWhenHit;
    const double immunityEndTime = Time::Now() + biteDuration + immunityDurationAfterBite;
    const Point targetPosition = GetTargetPosition();
    return std::ranges::any_of(pendingBlasts, [&](const PendingBlast& blast) {
        if (!blast.Bomb) return false;
        const bool reachesTarget = Distance(targetPosition, blast.Bomb->Owner().WorldPosition()) < blast.Radius;
        return reachesTarget && blast.ExplosionTime < immunityEndTime;
    });
}
