#include "battle/fight/DamageNumber.h"

#include "engine/pictures/Renderer.h"
#include "engine/screen/Image.h"
#include "engine/screen/Text.h"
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
constexpr float baseScale = 1.3f;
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

Color GetHitColor(const DamageNumber& prefab, const DamageData& damage, bool isPlayer) {
    if (isPlayer || damage.Agent == ObjectTag::Enemy) return prefab.dmgHero;
    return damage.IsCrit ? prefab.dmgCritColor : prefab.dmgNormal;
}
}  // namespace

bool DamageNumber::IsLimitReached() { return visibleNumbers.size() >= maxVisibleNumbers; }

void DamageNumber::Show(Point position, const DamageData& damage, bool isOnPlayer, int sortingOrder) {
    auto* prefab = ResourceManager::LoadTakeDmg();
    if (!prefab) return;
    if (damage.Value < 0) position += healOffset;
    auto* number = Pool::Spawn<DamageNumber>(*prefab, World::GetScene());
    number->ShowDamage(damage, isOnPlayer);
    int minOrder = isOnPlayer ? OverPlayer : OverEnemies;
    float scale = baseScale * (damage.IsCrit ? Tuning().HitTextDmg_CritDmgScaleMul : 1);
    number->MoveToFreePosition(position, isOnPlayer, std::max(sortingOrder + 1, minOrder), scale);
}

void DamageNumber::ShowDamage(const DamageData& damage, bool isOnPlayer) {
    bool isHeal = damage.Value < 0;
    dmgText->SetText((isHeal ? "+" : "") + MathExtension::Show(std::ceil(std::abs(damage.Value))));
    dmgText->Tint = isHeal ? healGreen : GetHitColor(*this, damage, isOnPlayer);
    if (crit) crit->SetActive(damage.IsCrit);
}

void DamageNumber::MoveToFreePosition(Point position, bool isOnPlayer, int sortingOrder, float scale) {
    Owner().SetWorldPosition(position);
    Owner().Scale = {};
    Point defaultPosition = position + Vec{0, isOnPlayer ? heightOverPlayer : heightOverEnemy};
    Vec size = dmgText->GetPreferredSize(Renderer::GetScreenSize().X) * scale / PixelsPerUnit;
    bool hasFreeArea = ReserveArea(defaultPosition, size + gap);
    // Releases a number that has no space, because overlapping numbers would hide the enemies.
    if (!hasFreeArea && !isOnPlayer) return Pool::Release(Owner());
    Owner().GetComponent<SortingGroup>()->Order = sortingOrder;
    SetAlpha(1);
    Run(PlayAnimation(hasFreeArea ? reservedArea.Center() : defaultPosition, scale));
}

void DamageNumber::SetAlpha(float alpha) {
    dmgText->Tint.A = alpha;
    if (crit) crit->GetComponent<Image>()->Tint.A = alpha;
}

void DamageNumber::OnEnable() {
    reservedArea = {};
    visibleNumbers.push_back(this);
}

void DamageNumber::OnDisable() { std::erase(visibleNumbers, this); }

bool DamageNumber::ReserveArea(Point position, Vec size) {
    constexpr float spacingFactor = 1.01f;  // slightly more than 1, so that adjacent numbers do not overlap
    for (Vec offset : candidateOffsets) {
        Rect area = Rect::FromCenter(position + offset.ScaledBy(size) * spacingFactor, size);
        auto overlaps = [&](DamageNumber* other) { return !other->reservedArea.Intersection(area).IsEmpty(); };
        if (std::ranges::any_of(visibleNumbers, overlaps)) continue;
        reservedArea = area;
        return true;
    }
    return false;
}

Routine DamageNumber::PlayAnimation(Point goal, float scale) {
    MoveTo(Owner(), goal, {.Seconds = .2f, .Curve = Ease::OutCubic});
    ScaleTo(Owner(), Vec{scale, scale}, {.Seconds = .3f, .Curve = Ease::OutBack});
    co_await Seconds(.55);
    float startAlpha = dmgText->Tint.A;
    co_await Animate(Owner(), {.Seconds = .2f},
                     [this, startAlpha](float progress) { SetAlpha(startAlpha * (1 - progress)); });
    Pool::Release(Owner());
}

COMPONENT(DamageNumber)
