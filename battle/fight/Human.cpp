#include "battle/fight/Human.h"

#include "battle/fight/BattleRules.h"
#include "battle/fight/DamageNumber.h"
#include "battle/fight/Layers.h"
#include "engine/base/Time.h"
#include "engine/physics/Physics.h"
#include "engine/screen/Image.h"
#include "engine/view/DrawWorld.h"
#include "engine/view/Puppet.h"
#include "engine/world/ShowWhileHeld.h"
#include "framework/Events.h"
#include "save/Tuning.h"

namespace {
constexpr Color iceBlue{.27f, .53f, 1}, burnRed{.65f, 0, 0};
constexpr double burnTick = .45;
constexpr double redTime = .05;  // of each tick, in which he looks burnt
}  // namespace

void Human::Set() {
    rb = Get<Body>();
    ClearStatusEffects();
    slows.clear();
    GetData();
    SetHp(Hp);
    SetComplete(*this);
}

void Human::SetHp(float hp) {
    Hp = std::clamp(hp, 0.f, MaxHp);
    if (imgHp) imgHp->Amount = MaxHp > 0 ? Hp / MaxHp : 0;
}

void Human::SubtractHp(float amount) { SetHp(Hp - std::min(amount, MaxHp * BattleRules::S().MaxHitFraction)); }

bool Human::SetStatus(HumanStatus status) {
    if (IsDead()) status = HumanStatus::None;
    if (status == Status) return false;
    Status = status;
    if (sa && status == HumanStatus::Move) sa->Play(AnimMove, true);
    if (sa && status == HumanStatus::Idle) sa->Play("Idle", true);
    return !IsDead();
}

void Human::FaceTowards(float directionX) {
    if (directionX == 0 || !content) return;
    isFacingRight = directionX > 0;
    content->Scale.X = isFacingRight ? std::abs(content->Scale.X) : -std::abs(content->Scale.X);
}

void Human::SetTouchable(bool enabled) {
    if (clHit) clHit->SetEnabled(enabled);
    if (rb) rb->SetEnabled(enabled);
}

void Human::SetLayers(TagTeam team) {
    bool isTouchable = clHit->IsEnabled();
    SetTouchable(false);  // colliders are sorted by layer when they come on
    clHit->Layer = team == TagTeam::Ally ? LayerInt::HitHero : LayerInt::HitEnemy;
    if (rb) rb->Layer = team == TagTeam::Ally ? LayerInt::Hero : LayerInt::Enemy;
    SetTouchable(isTouchable);
}

void Human::Hit(DamageData damage) {
    ShowDamage(damage);
    if (damage.IsCrit) On::CritDamage.Post({damage.Source, Position()});
}

void Human::ShowDamage(const DamageData& damage) {
    if (!DamageNumber::IsLimitReached()) ShowDamageNumber(damage, false);
}

void Human::ShowDamageNumber(const DamageData& damage, bool isPlayer) const {
    auto* drawn = Get<SortingGroup>();
    DamageNumber::Show(Position() + Vec{0, .5f}, damage, isPlayer, drawn ? drawn->Order : 0);
}

void Human::Freeze(float duration, ObjectTag) {
    if (freeze && clHit->IsActive() && !IsDead() && !IsFrozen()) Run(frozen, StayFrozen(duration));
}

Routine Human::StayFrozen(float duration) {
    Hold pose = sa->Freeze(), tint = sa->ApplyTint(iceBlue), ice = ShowWhileHeld(*freeze);
    co_await Seconds(duration);
}

void Human::Stun(float duration) {
    if (stunEf && clHit->IsActive() && !IsDead() && !IsStunned()) Run(stunned, StayStunned(duration));
}

Routine Human::StayStunned(float duration) {
    pushed.Kill();
    if (rb) rb->Stop();
    Hold pose = sa->Freeze(), stars = ShowWhileHeld(*stunEf);
    co_await Seconds(duration);
}

// A new burn takes the place of the old one.
void Human::Burn(float damageFactor, Human* source) {
    if (!clHit->IsActive() || IsDead() || burningOut.IsRunning()) return;
    Run(burning, StayBurning(damageFactor, source));
}

// It is the victim's own strength that burns him. Only heroes set anybody on fire.
Routine Human::StayBurning(float damageFactor, Ref<Human> source) {
    Hold flames = burnEf ? ShowWhileHeld(*burnEf) : Hold();
    for (double end = Time::Now() + Tuning().TimeBurn; !Time::HasReached(end);)
        co_await ApplyBurnTick(
            {.Agent = ObjectTag::Hero, .Value = Dmg * Tuning().PerDmgBurn * damageFactor, .Source = source},
            std::min(burnTick, end - Time::Now()));
}

void Human::BurnTime(float percent) {
    if (!clHit->IsActive() || IsDead() || burningOut.IsRunning()) return;
    burning.Kill();
    Run(burningOut, BurnUntilRemoved(percent));
}

Routine Human::BurnUntilRemoved(float percent) {
    constexpr float dust = .00001f;  // of the greatest health: what rounding leaves of five fifths keeps nobody alive
    Hold flames = burnEf ? ShowWhileHeld(*burnEf) : Hold();
    while (!IsDead()) {
        float part = MaxHp * percent / 100;
        bool isLast = std::abs(Hp - part) < MaxHp * dust;
        co_await ApplyBurnTick({.Agent = ObjectTag::Fire, .Value = isLast ? Hp : part}, burnTick);
    }
}

// One tick of a burn, and the time until the next, or until the end.
Routine Human::ApplyBurnTick(DamageData damage, double duration) {
    damage.IsDirect = damage.IsFlash = false;
    Hit(damage);
    Hold red = sa->ApplyTint(burnRed);
    co_await Seconds(std::min(redTime, duration));
    red.Release();
    co_await Seconds(duration - redTime);
}

void Human::RemoveBurn() {
    burning.Kill();
    burningOut.Kill();
}

// One that lasts takes the place of a brief one, or it would end with that.
void Human::AddSlow(const SlowData& slow) {
    if (slow.IsSwitch) RemoveSlow(slow.Agent);
    for (ActiveSlow& held : slows)
        if (held.Data.Agent == slow.Agent) {
            held.Data.Duration = std::max(held.Data.Duration, slow.Duration);
            return;
        }
    slows.push_back({slow, SpeedMove.Slow(slow.Percent), slow.IsColor && sa ? sa->ApplyTint(iceBlue) : Hold()});
}

void Human::RemoveSlow(ObjectTag agent) {
    std::erase_if(slows, [&](ActiveSlow& s) { return s.Data.Agent == agent; });
}

void Human::Update() {
    std::erase_if(slows, [](ActiveSlow& slow) {
        float& left = slow.Data.Duration;
        if (slow.Data.IsSwitch || left <= 0) return false;  // it lasts until it is taken away
        left -= Time::Delta();
        return left <= 0;
    });
}

void Human::ExplosionForce(const ExplosionForceData& force) {
    if (IsDead() || !rb) return;
    Run(pushed, ApplyPush(Direction(Position() - force.Form) * force.Value));
}

Routine Human::ApplyPush(Vec impulse) {
    rb->Stop();
    rb->ApplyImpulse(impulse);
    co_await Seconds(.1);
    rb->Stop();
}

// Who moves among the shots goes over whatever stands on the ground.
float Human::GetBodyRadius() const {
    return rb && rb->IsActive() && rb->Layer != LayerInt::BulletEnemy ? rb->Radius : 0;
}

bool Human::IsAllyOf(const Human* fighter) const {
    return fighter && (fighter == this || (BattleRules::S().DisablesFriendlyFire && fighter->Team == Team));
}

void Human::ClearStatusEffects() {
    for (RoutineHandle status : {frozen, stunned, burning, burningOut, pushed}) status.Kill();
    std::erase_if(slows, [](const ActiveSlow& slow) { return !slow.Data.IsSwitch && slow.Data.Duration > 0; });
    if (rb) rb->Stop();
}
COMPONENT(Human)
