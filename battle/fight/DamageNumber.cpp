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
constexpr int maxEnemyNumbers = 5;
constexpr float baseScale = .9f;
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
constexpr float summingDistance = 1.2f;  // units at normal size; adds up the hits on enemies that are closer

// Returns the area of the player's hero and the hero's health bar, in world units.
Rect GetPlayerArea() {
    constexpr Vec size{2.4f, 3.7f};
    return GetPlayer() ? Rect::FromCenter(GetPlayer()->Position(), size) : Rect();
}

// Returns the area of the player's figure, in world units.
Rect GetPlayerFigure() {
    constexpr Vec size{1.9f, 2.8f};
    return GetPlayer() ? Rect::FromCenter(GetPlayer()->Position(), size) : Rect();
}

// Returns the factor that gives objects their normal size on the screen, even if the camera is far away.
float GetDistanceFactor() {
    const Camera* camera = Camera::GetCurrent();
    const float zoom = camera ? camera->GetWorldToScreenTransform().XAxis.X / PixelsPerUnit : 1;
    return 1 / std::min(zoom, 1.f);
}

bool IsHeal(const DamageData& damage) { return damage.Value < 0; }

Color GetColor(const DamageNumber& number, const DamageData& damage, bool isOnPlayer) {
    if (IsHeal(damage)) return healGreen;
    if (isOnPlayer || damage.Agent == ObjectTag::Enemy) return number.dmgHero;
    return damage.IsCrit ? number.dmgCritColor : number.dmgNormal;
}
}  // namespace

void DamageNumber::Show(Point position, const DamageData& damage, bool isOnPlayer, int fighterSortingOrder,
                        const Human* target) {
    if (DamageNumber* recentNumber = FindNumberToIncrease(position, damage, isOnPlayer, target)) {
        recentNumber->AddDamage(damage);
        return;
    }
    const auto enemyNumberCount = std::ranges::count(visibleNumbers, false, &DamageNumber::isOnPlayer);
    const bool isLimitReached = !isOnPlayer && enemyNumberCount >= maxEnemyNumbers;
    const Template* prefab = ResourceManager::LoadTakeDmg();
    if (isLimitReached || !prefab) return;

    auto& number = *Pool::Spawn<DamageNumber>(*prefab, World::GetScene());
    number.target = target;
    number.hitPosition = position;
    number.isOnPlayer = isOnPlayer;
    number.startTime = Time::Now();
    number.SetDamage(damage);
    const int minSortingOrder = isOnPlayer ? OverPlayer : OverEnemies;
    number.GetComponent<SortingGroup>()->Order = std::max(fighterSortingOrder + 1, minSortingOrder);
    const float critFactor = damage.IsCrit ? Tuning().HitTextDmg_CritDmgScaleMul : 1;
    number.AppearAtFreePosition(IsHeal(damage) ? position + healOffset : position,
                                baseScale * GetDistanceFactor() * critFactor);
}

DamageNumber* DamageNumber::FindNumberToIncrease(Point position, const DamageData& damage, bool isOnPlayer,
                                                 const Human* target) {
    const float maxDistance = summingDistance * GetDistanceFactor();
    auto canAdd = [&](const DamageNumber* number) {
        const bool isNew = Time::Now() < number->startTime + summingDuration;
        const bool isSameKind = IsHeal(number->total) == IsHeal(damage) && number->isOnPlayer == isOnPlayer;
        const bool isSameAttack = damage.Source && number->total.Source == damage.Source &&
                                  Distance(number->hitPosition, position) < maxDistance;
        return isNew && isSameKind && (number->target == target || isSameAttack);
    };
    auto found = target ? std::ranges::find_if(visibleNumbers, canAdd) : visibleNumbers.end();
    return found == visibleNumbers.end() ? nullptr : *found;
}

void DamageNumber::AddDamage(const DamageData& damage) {
    DamageData sum = damage;
    sum.Value += total.Value;
    sum.IsCrit |= total.IsCrit;
    SetDamage(sum);
}

void DamageNumber::SetDamage(const DamageData& damage) {
    total = damage;
    dmgText->SetText((IsHeal(damage) ? "+" : "") + MathExtension::Show(std::ceil(std::abs(damage.Value))));
    dmgText->Tint = GetColor(*this, damage, isOnPlayer);
    if (crit) crit->SetActive(damage.IsCrit);
}

void DamageNumber::AppearAtFreePosition(Point startPosition, float scale) {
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

bool DamageNumber::IsBehindPlayer() const {
    return !isOnPlayer && !GetPlayerFigure().Intersection(reservedArea).IsEmpty();
}

Routine DamageNumber::PlayAnimation(Point goal, float scale) {
    constexpr float moveDuration = .2f, growDuration = .15f, shrinkDuration = .08f;  // seconds
    constexpr double visibleDuration = .6;                                           // seconds
    constexpr float smallestScale = .75f;  // a smaller number would look like a weak hit
    const Vec smallest{scale * smallestScale, scale * smallestScale};
    Owner().Scale = smallest;
    MoveTo(Owner(), goal, {.Seconds = moveDuration, .Curve = Ease::OutCubic});
    ScaleTo(Owner(), Vec{scale, scale}, {.Seconds = growDuration, .Curve = Ease::OutBack});
    const double endTime = Time::Now() + visibleDuration;
    co_await Until([this, endTime] { return Time::Now() >= endTime || IsBehindPlayer(); });
    co_await ScaleTo(Owner(), smallest, {.Seconds = shrinkDuration, .Curve = Ease::InQuad});
    Pool::Release(Owner());
}

COMPONENT(DamageNumber);
