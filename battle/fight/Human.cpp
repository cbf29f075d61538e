// What heroes and enemies have in common: health, movement and damage. StatusEffects.cpp contains freezing, burning
// and other effects.
#include "battle/fight/Human.h"

#include "battle/fight/BattleRules.h"
#include "battle/fight/DamageNumber.h"
#include "battle/fight/Layers.h"
#include "engine/screen/Image.h"
#include "engine/view/DrawWorld.h"
#include "engine/view/Puppet.h"
#include "framework/Events.h"

namespace {
// Returns the height of the figure's top above the fighter's position, in units. The picture grows from its feet, which
// are half of its original height below this position.
float GetTopOfFigure(Puppet& figure) {
    const float originalHeight = figure.GetPreferredSize(0).Y / PixelsPerUnit;
    return originalHeight * (figure.Zoom - .5f) * figure.Owner().WorldScale().Y;
}
}  // namespace

// Starts a new life. Subclasses load their stats in GetData().
void Human::Set() {
    rb = GetComponent<Body>();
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

void Human::SubtractHp(float amount) { SetHp(Hp - std::min(amount, MaxHp * BattleRules::GetCurrent().MaxHitFraction)); }

bool Human::SetStatus(HumanStatus status) {
    if (IsDead()) status = HumanStatus::None;
    if (status == Status) return false;
    Status = status;
    if (sa && status == HumanStatus::Move) LoopAnimation(AnimMove);
    if (sa && status == HumanStatus::Idle) LoopAnimation("Idle");
    return !IsDead();
}

void Human::FaceTowards(float directionX) {
    if (directionX == 0 || !content) return;
    isFacingRight = directionX > 0;
    content->Scale.X = isFacingRight ? std::abs(content->Scale.X) : -std::abs(content->Scale.X);
}

void Human::SetHitCollidersEnabled(bool isEnabled) {
    if (clHit) clHit->SetEnabled(isEnabled);
    if (rb) rb->SetEnabled(isEnabled);
}

void Human::SetCollisionLayers(TagTeam team) {
    bool isTouchable = clHit->IsEnabled();
    SetHitCollidersEnabled(false);  // colliders are sorted by layer when they are enabled
    clHit->Layer = team == TagTeam::Ally ? LayerInt::HitHero : LayerInt::HitEnemy;
    if (rb) rb->Layer = team == TagTeam::Ally ? LayerInt::Hero : LayerInt::Enemy;
    SetHitCollidersEnabled(isTouchable);
}

// Only shows the hit. Subclasses also reduce the health.
void Human::Hit(DamageData damage) {
    ShowDamage(damage);
    if (damage.IsCrit) On::CritDamage.Post({damage.Source, Position()});
}

void Human::ShowDamage(const DamageData& damage) { ShowDamageNumber(damage, false); }

void Human::ShowDamageNumber(const DamageData& damage, bool isOnPlayer) const {
    // Units above the fighter's position. The number appears some distance above this height.
    constexpr float minHeight = .5f, depthBelowTop = .6f;
    const float figureTop = sa ? GetTopOfFigure(*sa) : 0;
    const float height = isOnPlayer ? minHeight : std::max(minHeight, figureTop - depthBelowTop);
    const auto* sortingGroup = GetComponent<SortingGroup>();
    DamageNumber::Show(Position() + Vec{0, height}, damage, isOnPlayer, sortingGroup ? sortingGroup->Order : 0, this);
}

// Returns 0 for bodies on the layer BulletEnemy, because obstacles do not stop them.
float Human::GetBodyRadius() const {
    return rb && rb->IsActive() && rb->Layer != LayerInt::BulletEnemy ? rb->Radius : 0;
}

bool Human::IsAllyOf(const Human* fighter) const {
    return fighter && (fighter == this || (BattleRules::GetCurrent().DisablesFriendlyFire && fighter->Team == Team));
}

COMPONENT(Human);
