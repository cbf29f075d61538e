// What heroes and enemies have in common: life and health, walking animations, and colliders. Attacks hit the collider
// `clHit`, and the optional body stops at walls and other bodies. StatusEffects.cpp contains freezing and other
// effects, and HitDisplay.cpp how a fighter shows its damage.
#include "battle/fight/Human.h"

#include "battle/fight/BattleRules.h"
#include "battle/fight/Layers.h"
#include "engine/screen/Image.h"
#include "engine/view/Puppet.h"

COMPONENT(Human);

void Human::StartNewLife() {
    SetBody(GetComponent<Body>());
    ClearStatusEffects();
    slows.clear();
    LoadStats();  // subclasses set `Hp` and all other stats
    SetHp(Hp);    // LoadStats() does not update the health bar
    AnnounceNewLife();
}

void Human::SetHp(float hp) {
    Hp = std::clamp(hp, 0.f, MaxHp);
    if (Image* fill = GetHealthBarFill()) fill->Amount = MaxHp > 0 ? Hp / MaxHp : 0;
}

void Human::SubtractHp(float amount) {
    const float maxLossPerHit = MaxHp * BattleRules::GetCurrent().MaxHitFraction;
    SetHp(Hp - std::min(amount, maxLossPerHit));
}

// The status of a dead fighter is always `None`. Returns whether a living fighter has started to walk or to stand, so
// that subclasses can react to it.
bool Human::SetStatus(HumanStatus status) {
    const HumanStatus newStatus = IsDead() ? HumanStatus::None : status;
    if (newStatus == Status) return false;
    Status = newStatus;
    if (GetFigure() && newStatus == HumanStatus::Move) LoopAnimation(AnimMove);
    if (GetFigure() && newStatus == HumanStatus::Idle) LoopAnimation("Idle");
    return !IsDead();
}

void Human::FaceTowards(float directionX) {
    if (directionX == 0 || !content) return;
    isFacingRight = directionX > 0;
    content->Scale.X = isFacingRight ? std::abs(content->Scale.X) : -std::abs(content->Scale.X);
}

void Human::SetHitCollidersEnabled(bool isEnabled) {
    if (clHit) clHit->SetEnabled(isEnabled);
    if (GetBody()) GetBody()->SetEnabled(isEnabled);
}

// Only heroes change sides, and they always have `clHit`.
void Human::SetCollisionLayers(TagTeam team) {
    const bool isTouchable = clHit->IsEnabled();  // also the state of the body, because they only change together
    SetHitCollidersEnabled(false);                // colliders are sorted by layer when they are enabled
    clHit->Layer = team == TagTeam::Ally ? LayerInt::HitHero : LayerInt::HitEnemy;
    if (GetBody()) GetBody()->Layer = team == TagTeam::Ally ? LayerInt::Hero : LayerInt::Enemy;
    SetHitCollidersEnabled(isTouchable);
}

// Returns 0 for bodies on the layer BulletEnemy, because obstacles do not stop them.
float Human::GetBodyRadius() const {
    const Body* body = GetBody();
    const bool collidesWithObstacles = body && body->IsActive() && body->Layer != LayerInt::BulletEnemy;
    return collidesWithObstacles ? body->Radius : 0;
}

bool Human::IsAllyOf(const Human* fighter) const {
    return fighter && (fighter == this || (BattleRules::GetCurrent().DisablesFriendlyFire && fighter->Team == Team));
}
