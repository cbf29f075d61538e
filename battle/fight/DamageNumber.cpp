// A number that shows damage or healing above a fighter:
// 1. DamageSum.cpp decides whether a hit gets a number of its own.
// 2. Appear() looks for a free area close to the fighter.
// 3. PlayAnimation() moves the number there, and removes it after a moment.
//
// DamageNumberPosition.cpp contains its size and position.
#include "battle/fight/DamageNumber.h"

#include "battle/fight/NumberPlacement.h"
#include "engine/base/Time.h"
#include "engine/screen/Text.h"
#include "engine/view/DrawWorld.h"
#include "engine/world/Pool.h"
#include "engine/world/Tween.h"
#include "engine/world/World.h"
#include "framework/Texts.h"

COMPONENT(DamageNumber);

Color DamageNumber::GetColor() const {
    constexpr Color healGreen{.45f, 1, .35f};
    if (IsHeal(hit.Damage)) return healGreen;
    if (hit.IsOnPlayer || hit.Damage.Agent == ObjectTag::Enemy) return dmgHero;
    return hit.Damage.IsCrit ? dmgCritColor : dmgNormal;
}

void DamageNumber::SetDamage(const DamageData& damage) {
    hit.Damage = damage;
    dmgText->SetText((IsHeal(damage) ? "+" : "") + MathExtension::Show(std::ceil(std::abs(damage.Value))));
    dmgText->Tint = GetColor();
    if (crit) crit->SetActive(damage.IsCrit);
}

void DamageNumber::Appear(const ShownHit& newHit) {
    hit = newHit;
    startTime = Time::Now();
    SetDamage(newHit.Damage);
    GetComponent<SortingGroup>()->Order = GetSortingOrder();

    const float scale = GetNormalScale();
    const Vec size = GetOccupiedSize(scale);
    const Point preferredPosition = GetPreferredPosition(size);
    const std::optional<Rect> freeArea = FindFreeArea(preferredPosition, size);
    if (freeArea) {
        reservedArea = *freeArea;
        Run(PlayAnimation(freeArea->Center(), scale));
    } else if (hit.IsOnPlayer) {
        Run(PlayAnimation(preferredPosition, scale));  // may hide enemies, because the player's own damage matters more
    } else {
        Pool::Release(Owner());
    }
}

// The player's hero is drawn between the numbers on enemies and those on the hero.
int DamageNumber::GetSortingOrder() const {
    constexpr int minOrderOnPlayer = 9, minOrderOnEnemies = 2;
    return std::max(hit.FighterSortingOrder + 1, hit.IsOnPlayer ? minOrderOnPlayer : minOrderOnEnemies);
}

void DamageNumber::OnEnable() {
    reservedArea = {};
    visibleNumbers.push_back(this);
}

void DamageNumber::OnDisable() { std::erase(visibleNumbers, this); }

Routine DamageNumber::PlayAnimation(Point goal, float scale) {
    constexpr float moveDuration = .2f, growDuration = .15f, shrinkDuration = .08f;  // seconds
    constexpr double visibleDuration = .6;                                           // seconds
    constexpr float smallestScale = .75f;  // a smaller number would look like a weak hit
    const Vec smallest{scale * smallestScale, scale * smallestScale};
    Owner().SetWorldPosition(IsOnHugeBoss() ? goal : GetStartPosition());
    Owner().Scale = smallest;
    MoveTo(Owner(), goal, {.Seconds = moveDuration, .Curve = Ease::OutCubic});
    ScaleTo(Owner(), Vec{scale, scale}, {.Seconds = growDuration, .Curve = Ease::OutBack});
    const double endTime = Time::Now() + visibleDuration;
    co_await Until([this, endTime] {
        const bool isHidden = !hit.IsOnPlayer && IsBehindPlayer(reservedArea);
        return isHidden || Time::Now() >= endTime;
    });
    co_await ScaleTo(Owner(), smallest, {.Seconds = shrinkDuration, .Curve = Ease::InQuad});
    Pool::Release(Owner());
}
