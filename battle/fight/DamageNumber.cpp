// A number that shows damage or healing above a fighter:
// 1. DamageSum.cpp decides whether a hit gets a number of its own.
// 2. Appear() looks for a free area close to the fighter.
// 3. PlayAnimation() moves the number there, and removes it after a moment.
//
// Numbers on huge bosses appear beside the head, so that they do not hide the face.
#include "battle/fight/DamageNumber.h"

#include "battle/fight/NumberPlacement.h"
#include "engine/base/Time.h"
#include "engine/pictures/Renderer.h"
#include "engine/screen/Text.h"
#include "engine/view/Camera.h"
#include "engine/view/DrawWorld.h"
#include "engine/world/Pool.h"
#include "engine/world/Tween.h"
#include "engine/world/World.h"
#include "framework/Texts.h"
#include "save/Tuning.h"

COMPONENT(DamageNumber);

float DamageNumber::GetZoomCompensation() {
    const Camera* camera = Camera::GetCurrent();
    const float zoom = camera ? camera->GetWorldToScreenTransform().XAxis.X / PixelsPerUnit : 1;
    return 1 / std::min(zoom, 1.f);
}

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
    const bool wouldHideEnemies = !freeArea && !hit.IsOnPlayer;  // the player's own damage is more important
    if (wouldHideEnemies) {
        Pool::Release(Owner());
        return;
    }
    reservedArea = freeArea.value_or(Rect());
    const Point goal = freeArea ? freeArea->Center() : preferredPosition;
    Owner().SetWorldPosition(IsOnHugeBoss() ? goal : GetStartPosition());
    Run(PlayAnimation(goal, scale));
}

// The player's hero is drawn between the numbers on enemies and those on the hero.
int DamageNumber::GetSortingOrder() const {
    constexpr int minOrderOnPlayer = 9, minOrderOnEnemies = 2;
    return std::max(hit.FighterSortingOrder + 1, hit.IsOnPlayer ? minOrderOnPlayer : minOrderOnEnemies);
}

float DamageNumber::GetNormalScale() const {
    constexpr float normalScale = .9f;
    const float critFactor = hit.Damage.IsCrit ? Tuning().HitTextDmg_CritDmgScaleMul : 1;
    return normalScale * GetZoomCompensation() * critFactor;
}

Vec DamageNumber::GetOccupiedSize(float scale) const {
    constexpr Vec gap{.3f, .14f};   // units between two numbers
    constexpr float minWidth = 95;  // pixels; leaves space for the sum of several hits
    const float maxTextWidth = Renderer::GetScreenSize().X;
    const Vec textSize = dmgText->GetPreferredSize(maxTextWidth);
    return Vec{std::max(textSize.X, minWidth), textSize.Y} * scale / PixelsPerUnit + gap;
}

Point DamageNumber::GetStartPosition() const {
    constexpr Vec healOffset{1.4f, -.6f};  // heals are beside the hero, because hits and new abilities are above
    return IsHeal(hit.Damage) ? hit.Position + healOffset : hit.Position;
}

Point DamageNumber::GetPreferredPosition(Vec size) const {
    constexpr float heightOverEnemy = .9f, heightOverPlayer = 1.5f;
    if (IsOnHugeBoss()) return GetPositionBesideHead(GetAreaOfBody(hit.HugeFigure), size);
    return GetStartPosition() + Vec{0, hit.IsOnPlayer ? heightOverPlayer : heightOverEnemy};
}

std::optional<Rect> DamageNumber::FindFreeArea(Point position, Vec size) const {
    std::vector<Rect> occupiedAreas{GetAreaOfBody(hit.HugeFigure)};
    for (const DamageNumber* number : visibleNumbers) occupiedAreas.push_back(number->reservedArea);
    return FindAreaForNumber(position, size, occupiedAreas);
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
