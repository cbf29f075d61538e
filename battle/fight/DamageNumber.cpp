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
std::vector<DamageNumber*> shown;
constexpr float usualScale = 1.3f;
constexpr float rise = .9f, riseOverPlayer = 1.5f;  // his own must clear his head
constexpr Vec besideHim{1.4f, -.6f};                // where heals rise: over his head do hits, and all that he learns
constexpr Vec gap{.3f, .14f};                       // between two numbers
// The player is drawn between the first two.
enum Order { OverPlayer = 9, OverEnemies = 2 };
// Where a number looks for room, in its own widths and heights, the best place first.
constexpr Vec places[] = {{0, 0},    {0, 1}, {-1, .5f},  {1, .5f},  {-1, -.5f},
                          {1, -.5f}, {0, 2}, {-1, 1.5f}, {1, 1.5f}, {0, 3}};
constexpr Color healGreen{.45f, 1, .35f};

Color ColorOfHit(const DamageNumber& looks, const DamageData& damage, bool isPlayer) {
    if (isPlayer || damage.Agent == ObjectTag::Enemy) return looks.dmgHero;
    return damage.IsCrit ? looks.dmgCritColor : looks.dmgNormal;
}
}  // namespace

bool DamageNumber::IsLimitReached() { return shown.size() >= 100; }

void DamageNumber::Show(Point position, const DamageData& damage, bool isPlayer, int order) {
    auto* looks = ResourceManager::LoadTakeDmg();
    if (!looks) return;
    if (damage.Value < 0) position += besideHim;
    auto* number = Pool::Spawn<DamageNumber>(*looks, World::GetScene());
    number->ShowDamage(damage, isPlayer);
    number->MoveToFreePlace(position, isPlayer, std::max(order + 1, int(isPlayer ? OverPlayer : OverEnemies)),
                            usualScale * (damage.IsCrit ? Tuning().HitTextDmg_CritDmgScaleMul : 1));
}

void DamageNumber::ShowDamage(const DamageData& damage, bool isPlayer) {
    bool heals = damage.Value < 0;
    dmgText->SetText((heals ? "+" : "") + MathExtension::Show(std::ceil(std::abs(damage.Value))));
    dmgText->Tint = heals ? healGreen : ColorOfHit(*this, damage, isPlayer);
    if (crit) crit->SetActive(damage.IsCrit);
}

void DamageNumber::MoveToFreePlace(Point position, bool isPlayer, int order, float scale) {
    Owner().SetWorldPosition(position);
    Owner().Scale = {};
    Point above = position + Vec{0, isPlayer ? riseOverPlayer : rise};
    Vec size = dmgText->GetPreferredSize(Renderer::GetScreenSize().X) * scale / PixelsPerUnit;
    bool hasRoom = ReserveArea(above, size + gap);
    if (!hasRoom && !isPlayer) return Pool::Release(Owner());  // piles of numbers would hide the enemies
    Owner().Get<SortingGroup>()->Order = order;
    SetAlpha(1);
    Run(PlayAnimation(hasRoom ? reservedArea.Center() : above, scale));
}

void DamageNumber::SetAlpha(float alpha) {
    dmgText->Tint.A = alpha;
    if (crit) crit->Get<Image>()->Tint.A = alpha;
}

void DamageNumber::OnEnable() {
    reservedArea = {};
    shown.push_back(this);
}

void DamageNumber::OnDisable() { std::erase(shown, this); }

bool DamageNumber::ReserveArea(Point position, Vec size) {
    constexpr float apart = 1.01f;  // neighbours do not quite touch
    for (Vec place : places) {
        Rect wanted = Rect::FromCenter(position + place.ScaledBy(size) * apart, size);
        auto isInTheWay = [&](DamageNumber* other) { return !other->reservedArea.Intersection(wanted).IsEmpty(); };
        if (std::ranges::any_of(shown, isInTheWay)) continue;
        reservedArea = wanted;
        return true;
    }
    return false;
}

Routine DamageNumber::PlayAnimation(Point goal, float scale) {
    MoveTo(Owner(), goal, {.Seconds = .2f, .Curve = Ease::OutCubic});
    ScaleTo(Owner(), Vec{scale, scale}, {.Seconds = .3f, .Curve = Ease::OutBack});
    co_await Seconds(.55);
    float full = dmgText->Tint.A;
    co_await Animate(Owner(), {.Seconds = .2f}, [this, full](float part) { SetAlpha(full * (1 - part)); });
    Pool::Release(Owner());
}

COMPONENT(DamageNumber)
