#include "battle/fight/DamageNumber.h"

#include "battle/fighters/Player.h"
#include "engine/base/Time.h"
#include "engine/pictures/Renderer.h"
#include "engine/screen/Text.h"
#include "engine/view/Camera.h"
#include "engine/view/DrawWorld.h"
#include "engine/world/Pool.h"
#include "engine/world/Tween.h"
#include "engine/world/World.h"
#include "framework/ResourceManager.h"
#include "framework/Texts.h"
#include "save/Tuning.h"

namespace {
std::vector<DamageNumber*> visibleNumbers;
constexpr size_t maxVisibleNumbers = 100;
constexpr float baseScale = .85f;
constexpr float heightOverEnemy = .9f, heightOverPlayer = 1.5f;  // height above the fighter
// Heals are shown beside the hero, because hits and new abilities are shown above.
constexpr Vec healOffset{1.4f, -.6f};
constexpr Vec gap{.3f, .14f};  // minimum space between two numbers
// Sorting orders. The player's hero is drawn behind OverPlayer and in front of OverEnemies.
enum Order { OverPlayer = 9, OverEnemies = 2 };
// Offsets from the default position, in multiples of the number's size. A number uses the first offset that leads to a
// free area.
constexpr Vec candidateOffsets[] = {{0, 0},    {0, 1}, {-1, .5f},  {1, .5f},  {-1, -.5f},
                                    {1, -.5f}, {0, 2}, {-1, 1.5f}, {1, 1.5f}, {0, 3}};
constexpr Color healGreen{.45f, 1, .35f};
constexpr double summingDuration = .45;  // seconds in which further hits are added to a number

// Returns the area of the player's hero and the hero's health bar, in world units.
Rect GetPlayerArea() {
    constexpr Vec centerOffset{0, -.2f}, size{1.8f, 2.9f};
    return GetPlayer() ? Rect::FromCenter(GetPlayer()->Position() + centerOffset, size) : Rect();
}

// Returns the scale at which a number has its normal size on the screen, regardless of the camera's distance.
float GetNormalScale() {
    const Camera* camera = Camera::GetCurrent();
    const float zoom = camera ? camera->GetWorldToScreenTransform().XAxis.X / PixelsPerUnit : 1;
    return baseScale / std::min(zoom, 1.f);
}

Color GetHitColor(const DamageNumber& prefab, const DamageData& damage, bool isPlayer) {
    if (isPlayer || damage.Agent == ObjectTag::Enemy) return prefab.dmgHero;
    return damage.IsCrit ? prefab.dmgCritColor : prefab.dmgNormal;
}
}  // namespace

bool DamageNumber::IsMaxVisibleCountReached() { return visibleNumbers.size() >= maxVisibleNumbers; }

void DamageNumber::Show(Point position, const DamageData& damage, bool isOnPlayer, int fighterSortingOrder,
                        const Human* target) {
    if (DamageNumber* newNumber = FindNewNumber(target, damage.Value < 0)) {
        DamageData sum = damage;
        sum.Value += newNumber->total.Value;
        sum.IsCrit |= newNumber->total.IsCrit;
        newNumber->ShowDamage(sum, isOnPlayer);
        return;
    }
    auto* prefab = ResourceManager::LoadTakeDmg();
    if (!prefab) return;
    auto* number = Pool::Spawn<DamageNumber>(*prefab, World::GetScene());
    number->target = target;
    number->startTime = Time::Now();
    number->ShowDamage(damage, isOnPlayer);
    int minSortingOrder = isOnPlayer ? OverPlayer : OverEnemies;
    number->GetComponent<SortingGroup>()->Order = std::max(fighterSortingOrder + 1, minSortingOrder);
    bool isHeal = damage.Value < 0;
    Point startPosition = isHeal ? position + healOffset : position;
    float scale = GetNormalScale() * (damage.IsCrit ? Tuning().HitTextDmg_CritDmgScaleMul : 1);
    number->AppearAtFreePosition(startPosition, isOnPlayer, scale);
}

DamageNumber* DamageNumber::FindNewNumber(const Human* target, bool isHeal) {
    auto isNew = [&](const DamageNumber* number) {
        const bool showsHeal = number->total.Value < 0;
        return number->target == target && showsHeal == isHeal && Time::Now() < number->startTime + summingDuration;
    };
    auto found = target ? std::ranges::find_if(visibleNumbers, isNew) : visibleNumbers.end();
    return found == visibleNumbers.end() ? nullptr : *found;
}

void DamageNumber::ShowDamage(const DamageData& damage, bool isOnPlayer) {
    total = damage;
    bool isHeal = damage.Value < 0;
    dmgText->SetText((isHeal ? "+" : "") + MathExtension::Show(std::ceil(std::abs(damage.Value))));
    dmgText->Tint = isHeal ? healGreen : GetHitColor(*this, damage, isOnPlayer);
    if (crit) crit->SetActive(damage.IsCrit);
}

void DamageNumber::AppearAtFreePosition(Point startPosition, bool isOnPlayer, float scale) {
    const float height = isOnPlayer ? heightOverPlayer : heightOverEnemy;
    const Point defaultPosition = startPosition + Vec{0, height};
    const std::optional<Rect> freeArea = FindFreeArea(defaultPosition, GetTextSize(scale) + gap);
    const bool wouldHideEnemies = !freeArea && !isOnPlayer;
    if (wouldHideEnemies) {
        Pool::Release(Owner());
        return;
    }
    if (freeArea) reservedArea = *freeArea;
    Owner().SetWorldPosition(startPosition);
    Run(PlayAnimation(freeArea ? freeArea->Center() : defaultPosition, scale));
}

Vec DamageNumber::GetTextSize(float scale) const {
    constexpr float minWidth = 95;  // pixels; leaves space for the sum of several hits
    const float maxTextWidth = Renderer::GetScreenSize().X;
    const Vec size = dmgText->GetPreferredSize(maxTextWidth);
    return Vec{std::max(size.X, minWidth), size.Y} * scale / PixelsPerUnit;
}

void DamageNumber::OnEnable() {
    reservedArea = {};
    visibleNumbers.push_back(this);
}

void DamageNumber::OnDisable() { std::erase(visibleNumbers, this); }

std::optional<Rect> DamageNumber::FindFreeArea(Point position, Vec size) {
    constexpr float spacingFactor = 1.01f;  // slightly more than 1, so that adjacent numbers do not overlap
    for (Vec offset : candidateOffsets) {
        const Rect area = Rect::FromCenter(position + offset.ScaledBy(size) * spacingFactor, size);
        if (IsAreaFree(area)) return area;
    }
    return std::nullopt;
}

bool DamageNumber::IsAreaFree(const Rect& area) {
    if (!GetPlayerArea().Intersection(area).IsEmpty()) return false;
    return std::ranges::all_of(
        visibleNumbers, [&](const DamageNumber* number) { return number->reservedArea.Intersection(area).IsEmpty(); });
}

Routine DamageNumber::PlayAnimation(Point goal, float scale) {
    constexpr float moveDuration = .2f, growDuration = .3f, shrinkDuration = .15f;  // seconds
    constexpr double visibleDuration = .6;                                          // seconds
    Owner().Scale = {};
    MoveTo(Owner(), goal, {.Seconds = moveDuration, .Curve = Ease::OutCubic});
    ScaleTo(Owner(), Vec{scale, scale}, {.Seconds = growDuration, .Curve = Ease::OutBack});
    co_await Seconds(visibleDuration);
    co_await ScaleTo(Owner(), {}, {.Seconds = shrinkDuration, .Curve = Ease::InQuad});
    Pool::Release(Owner());
}

COMPONENT(DamageNumber);
