// A number that shows damage or healing above a fighter:
// 1. Appear() looks for a free area close to the fighter.
// 2. PlayAnimation() moves the number there, and removes it after a moment.
//
// DamageNumberPosition.cpp contains its size and position.
#include "battle/fight/DamageNumber.h"

#include "battle/fighters/Player.h"
#include "engine/screen/Text.h"
#include "engine/view/DrawWorld.h"
#include "engine/world/Pool.h"
#include "engine/world/Tween.h"
#include "engine/world/World.h"
#include "framework/ResourceManager.h"
#include "framework/Texts.h"

COMPONENT(DamageNumber);

bool DamageNumber::IsMaxVisibleCountReached() {
    constexpr size_t maxVisibleCount = 100;
    return visibleNumbers.size() >= maxVisibleCount;
}

void DamageNumber::Show(const ShownHit& hit) {
    const Template* prefab = ResourceManager::LoadTakeDmg();
    if (prefab) Pool::Spawn<DamageNumber>(*prefab, World::GetScene())->Appear(hit);
}

Color DamageNumber::GetColor() const {
    constexpr Color healGreen{.45f, 1, .35f};
    if (IsHeal(hit.Damage)) return healGreen;
    if (hit.IsOnPlayer || hit.Damage.Agent == ObjectTag::Enemy) return dmgHero;
    return hit.Damage.IsCrit ? dmgCritColor : dmgNormal;
}

bool DamageNumber::IsMinorHit() const {
    constexpr float maxDistance = 3;  // units
    if (IsHeal(hit.Damage) || hit.Damage.IsCrit) return false;
    return std::ranges::any_of(visibleNumbers, [this](const DamageNumber* other) {
        const bool isBright = other != this && !other->isMinor && other->hit.IsOnPlayer == hit.IsOnPlayer;
        const bool isClose = Distance(other->hit.Position, hit.Position) < maxDistance;
        return isBright && isClose && other->hit.Damage.Value >= hit.Damage.Value;
    });
}

void DamageNumber::SetStyle() {
    struct Style {
        float FontSize, OutlineWidth, Opacity;
    };
    constexpr Style normalStyle{NormalFontSize, 5, 1}, minorStyle{20, 1, .32f};
    const Style& style = isMinor ? minorStyle : normalStyle;
    dmgText->Px = style.FontSize;
    dmgText->Outline.Width = style.OutlineWidth;
    dmgText->Tint = GetColor().WithAlpha(style.Opacity);
}

void DamageNumber::Appear(const ShownHit& newHit) {
    hit = newHit;
    dmgText->SetText((IsHeal(hit.Damage) ? "+" : "") + MathExtension::Show(std::abs(hit.Damage.Value)));
    isMinor = IsMinorHit();
    SetStyle();
    if (crit) crit->SetActive(hit.Damage.IsCrit);
    GetComponent<SortingGroup>()->Order = GetSortingOrder();

    const float scale = GetNormalScale();
    const Vec size = GetOccupiedSize(scale);
    const Point preferredPosition = GetPreferredPosition(size);
    const std::optional<Rect> freeArea = FindFreeArea(preferredPosition, size);
    if (freeArea) reservedArea = *freeArea;
    Run(PlayAnimation(freeArea ? freeArea->Center() : preferredPosition, scale));
}

// The player's hero is drawn between the numbers on enemies and those on the hero. If a number on an enemy has the same
// order as the hero, the depth in its template puts it behind the hero.
int DamageNumber::GetSortingOrder() const {
    constexpr int minOrderOnPlayer = 9, minOrderOnEnemies = 2;
    const int orderAboveFighter = hit.FighterSortingOrder + 1;
    if (hit.IsOnPlayer) return std::max(orderAboveFighter, minOrderOnPlayer);
    const Player* player = GetPlayer();
    const SortingGroup* playerGroup = player ? player->GetComponent<SortingGroup>() : nullptr;
    const int maxOrder = playerGroup ? playerGroup->Order : orderAboveFighter;
    return std::max(std::min(orderAboveFighter, maxOrder), minOrderOnEnemies);
}

void DamageNumber::OnEnable() {
    reservedArea = {};
    visibleNumbers.push_back(this);
}

void DamageNumber::OnDisable() { std::erase(visibleNumbers, this); }

Routine DamageNumber::PlayAnimation(Point goal, float scale) {
    constexpr float riseDuration = .2f, growDuration = .3f, shrinkDelay = .45f, shrinkDuration = .3f;  // seconds
    Owner().SetWorldPosition(IsOnHugeBoss() ? goal : GetStartPosition());
    Owner().Scale = {};
    MoveTo(Owner(), goal, {.Seconds = riseDuration, .Curve = Ease::OutCubic});
    ScaleTo(Owner(), Vec{scale, scale}, {.Seconds = growDuration, .Curve = Ease::OutSudden});
    co_await Seconds(shrinkDelay);
    co_await ScaleTo(Owner(), {}, {.Seconds = shrinkDuration, .Curve = Ease::InSudden});
    Pool::Release(Owner());
}
