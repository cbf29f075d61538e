#include "battle/fight/DamageNumber.h"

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
constexpr size_t mostOverEnemies = 100;
constexpr float usualScale = 1.3f;
constexpr float pixelsPerUnit = 100;                // texts are measured in pixels
constexpr float rise = .9f, riseOverPlayer = 1.5f;  // his own must clear his head
constexpr Vec gap{.3f, .14f};                       // between two numbers
constexpr float faint = .22f;
// The player is drawn between the first two.
enum Order { OverPlayer = 9, OverEnemies = 2, BehindFighters = -1 };
// Where a number looks for room, in its own widths and heights, the best place first.
constexpr Vec places[] = {{0, 0},    {0, 1}, {-1, .5f},  {1, .5f},  {-1, -.5f},
                          {1, -.5f}, {0, 2}, {-1, 1.5f}, {1, 1.5f}, {0, 3}};
constexpr Color healGreen{.45f, 1, .35f};

Color ColorOfHit(const DamageNumber& looks, const DamageData& damage, bool isPlayer) {
    if (isPlayer || damage.Agent == ObjectTag::Enemy) return looks.dmgHero;
    return damage.IsCrit ? looks.dmgCritColor : looks.dmgNormal;
}
}  // namespace

void DamageNumber::Show(Point where, const DamageData& damage, bool isPlayer) {
    auto* looks = ResourceManager::LoadTakeDmg();
    if (!looks || (!isPlayer && shown.size() >= mostOverEnemies)) return;
    auto* number = Pool::Spawn<DamageNumber>(*looks, World::Scene());
    number->Owner().SetWorldPosition(where);
    number->Owner().Scale = {};
    bool heals = damage.Value < 0;
    number->dmgText->Set((heals ? "+" : "") + MathExtension::Show(std::abs(damage.Value)));
    number->dmgText->Tint = heals ? healGreen : ColorOfHit(*number, damage, isPlayer);
    if (number->crit) number->crit->SetActive(damage.IsCrit);

    float scale = usualScale * (damage.IsCrit ? Tuning().HitTextDmg_CritDmgScaleMul : 1);
    Point above = where + Vec{0, isPlayer ? riseOverPlayer : rise};
    Vec size = number->dmgText->Wants(Draw::ScreenSize().X) * scale / pixelsPerUnit;
    bool hasRoom = number->TakeRoom(above, size + gap);
    bool isClear = hasRoom || isPlayer;
    Order clearOrder = isPlayer ? OverPlayer : OverEnemies;
    number->Owner().Get<SortingGroup>()->Order = isClear ? clearOrder : BehindFighters;
    number->dmgText->Tint.A = isClear ? 1 : faint;
    if (number->crit) number->crit->Get<Image>()->Tint.A = number->dmgText->Tint.A;
    number->Run(number->Pop(hasRoom ? number->room.Center() : above, scale));
}

void DamageNumber::OnEnable() {
    room = {};
    shown.push_back(this);
}

void DamageNumber::OnDisable() { std::erase(shown, this); }

bool DamageNumber::TakeRoom(Point above, Vec size) {
    constexpr float apart = 1.01f;  // neighbours do not quite touch
    for (Vec place : places) {
        Rect wanted = Rect::Around(above + place.Times(size) * apart, size);
        auto isInTheWay = [&](DamageNumber* other) { return !other->room.Common(wanted).IsEmpty(); };
        if (std::ranges::any_of(shown, isInTheWay)) continue;
        room = wanted;
        return true;
    }
    return false;
}

Routine DamageNumber::Pop(Point goal, float scale) {
    MoveTo(Owner(), goal, {.Seconds = .2f, .Curve = Ease::OutCubic});
    ScaleTo(Owner(), Vec{scale, scale}, {.Seconds = .3f, .Curve = Ease::OutBack});
    co_await Seconds(.45);
    co_await ScaleTo(Owner(), {}, {.Seconds = .3f});
    Pool::GiveBack(Owner());
}

COMPONENT(DamageNumber)
