// What heroes and enemies have in common: health, walking animations and damage numbers. StatusEffects.cpp contains
// freezing and other effects.
#include "battle/fight/Human.h"

#include "battle/fight/BattleRules.h"
#include "battle/fight/DamageNumber.h"
#include "battle/fight/Layers.h"
#include "engine/screen/Image.h"
#include "engine/view/DrawWorld.h"
#include "engine/view/Puppet.h"
#include "framework/Events.h"

COMPONENT(Human);

namespace {
// Returns the height of the figure's top above the fighter's position, in units. The feet are half of the normal height
// below this position, and `Zoom` makes the figure grow upwards from its feet.
float GetTopOfFigure(Puppet& figure) {
    const float normalHeight = figure.GetPreferredSize(0).Y / PixelsPerUnit;
    return normalHeight * (figure.Zoom - .5f) * figure.Owner().WorldScale().Y;
}
}  // namespace

// Subclasses define the stats in LoadStats().
void Human::StartNewLife() {
    rb = GetComponent<Body>();
    ClearStatusEffects();
    slows.clear();
    LoadStats();
    SetHp(Hp);
    SetComplete(*this);
}

void Human::SetHp(float hp) {
    Hp = std::clamp(hp, 0.f, MaxHp);
    if (imgHp) imgHp->Amount = MaxHp > 0 ? Hp / MaxHp : 0;
}

void Human::SubtractHp(float amount) { SetHp(Hp - std::min(amount, MaxHp * BattleRules::GetCurrent().MaxHitFraction)); }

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

void Human::SetCollisionLayers(TagTeam team) {
    const bool isTouchable = clHit->IsEnabled();
    SetHitCollidersEnabled(false);  // colliders are sorted by layer when they are enabled
    clHit->Layer = team == TagTeam::Ally ? LayerInt::HitHero : LayerInt::HitEnemy;
    if (GetBody()) GetBody()->Layer = team == TagTeam::Ally ? LayerInt::Hero : LayerInt::Enemy;
    SetHitCollidersEnabled(isTouchable);
}

void Human::DisplayHit(const DamageData& damage) {
    ShowDamage(damage);
    if (damage.IsCrit) On::CritDamage.Post({damage.Source, Position()});
}

void Human::ShowDamage(const DamageData& damage) { ShowDamageNumber(damage, /*isOnPlayer=*/false); }

// Numbers appear at the head of large enemies, and at a fixed height for others.
void Human::ShowDamageNumber(const DamageData& damage, bool isOnPlayer) const {
    constexpr float minHeight = .5f, distanceBelowTop = .6f;  // units
    const float figureTop = GetFigure() ? GetTopOfFigure(*GetFigure()) : 0;
    const float height = isOnPlayer ? minHeight : std::max(minHeight, figureTop - distanceBelowTop);
    const auto* sortingGroup = GetComponent<SortingGroup>();
    DamageNumber::Show({.Position = Position() + Vec{0, height},
                        .Damage = damage,
                        .IsOnPlayer = isOnPlayer,
                        .FighterSortingOrder = sortingGroup ? sortingGroup->Order : 0,
                        .Target = this});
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
