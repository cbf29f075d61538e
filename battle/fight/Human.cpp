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
    if (healthBarFill) healthBarFill->Amount = MaxHp > 0 ? Hp / MaxHp : 0;
}

void Human::SubtractHp(float amount) { SetHp(Hp - std::min(amount, MaxHp * BattleRules::GetCurrent().MaxHitFraction)); }

bool Human::SetStatus(HumanStatus status) {
    if (IsDead()) status = HumanStatus::None;
    if (status == Status) return false;
    Status = status;
    if (figure && status == HumanStatus::Move) LoopAnimation(AnimMove);
    if (figure && status == HumanStatus::Idle) LoopAnimation("Idle");
    return !IsDead();
}

void Human::FaceTowards(float directionX) {
    if (directionX == 0 || !content) return;
    isFacingRight = directionX > 0;
    content->Scale.X = isFacingRight ? std::abs(content->Scale.X) : -std::abs(content->Scale.X);
}

void Human::SetHitCollidersEnabled(bool isEnabled) {
    if (hitCollider) hitCollider->SetEnabled(isEnabled);
    if (rb) rb->SetEnabled(isEnabled);
}

void Human::SetCollisionLayers(TagTeam team) {
    bool isTouchable = hitCollider->IsEnabled();
    SetHitCollidersEnabled(false);  // colliders are sorted by layer when they are enabled
    hitCollider->Layer = team == TagTeam::Ally ? LayerInt::HitHero : LayerInt::HitEnemy;
    if (rb) rb->Layer = team == TagTeam::Ally ? LayerInt::Hero : LayerInt::Enemy;
    SetHitCollidersEnabled(isTouchable);
}

void Human::Hit(DamageData damage) {
    ShowDamage(damage);
    if (damage.IsCrit) On::CritDamage.Post({damage.Source, Position()});
}

void Human::ShowDamage(const DamageData& damage) { ShowDamageNumber(damage, false); }

void Human::ShowDamageNumber(const DamageData& damage, bool isOnPlayer) const {
    constexpr float minHeight = .5f,
                    depthBelowTop = .6f;  // units; the number appears some distance above this position
    // The picture grows from its feet, which are half of its original height below the center.
    const float relativeTop = figure ? figure->Zoom - .5f : 0;
    const float figureTop =
        figure ? figure->GetPreferredSize(0).Y / PixelsPerUnit * relativeTop * figure->Owner().WorldScale().Y : 0;
    const float height = isOnPlayer ? minHeight : std::max(minHeight, figureTop - depthBelowTop);
    auto* sortingGroup = GetComponent<SortingGroup>();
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
