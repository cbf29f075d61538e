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
// Returns the area of the figure in the world. The feet are half of the normal height below the fighter's position, and
// `Zoom` makes the figure grow upwards from its feet.
Rect GetAreaOfFigure(Puppet& figure, Point position) {
    const Vec normalSize = (figure.GetPreferredSize(0) / PixelsPerUnit) * std::abs(figure.Owner().WorldScale().Y);
    const Vec size = normalSize * figure.Zoom;
    return {position.X - size.X / 2, position.Y - normalSize.Y / 2, size.X, size.Y};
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

// Numbers appear beside the head of huge enemies, at the head of large ones, and at a fixed height for others.
void Human::ShowDamageNumber(const DamageData& damage, bool isOnPlayer) const {
    constexpr float minHeight = .5f, distanceBelowTop = .6f, minHugeHeight = 3.2f;  // units
    const Rect figure = GetFigure() && !isOnPlayer ? GetAreaOfFigure(*GetFigure(), Position()) : Rect();
    const float height = std::max(minHeight, figure.MaxY() - Position().Y - distanceBelowTop);
    const auto* sortingGroup = GetComponent<SortingGroup>();
    DamageNumber::Show({.Position = Position() + Vec{0, isOnPlayer ? minHeight : height},
                        .Damage = damage,
                        .IsOnPlayer = isOnPlayer,
                        .FighterSortingOrder = sortingGroup ? sortingGroup->Order : 0,
                        .HugeFigure = figure.H > minHugeHeight ? figure : Rect(),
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
