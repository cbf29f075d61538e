#include "battle/fight/DamageNumber.h"

#include "engine/screen/Text.h"
#include "engine/world/Pool.h"
#include "engine/world/Tween.h"
#include "engine/world/World.h"
#include "framework/ResourceManager.h"
#include "framework/Texts.h"
#include "save/Tuning.h"

namespace {
int shown = 0;
constexpr int mostOverEnemies = 100;
constexpr Color healGreen{.45f, 1, .35f};

Color ColorOfHit(const DamageNumber& looks, const DamageData& damage, bool isPlayer) {
    if (isPlayer || damage.Agent == ObjectTag::Enemy) return looks.dmgHero;
    return damage.IsCrit ? looks.dmgCritColor : looks.dmgNormal;
}
}  // namespace

void DamageNumber::Show(Point where, const DamageData& damage, bool isPlayer) {
    auto* looks = ResourceManager::LoadTakeDmg();
    if (!looks || (!isPlayer && shown >= mostOverEnemies)) return;
    auto* number = Pool::Spawn<DamageNumber>(*looks, World::Scene());
    number->Owner().SetWorldPosition(where);
    number->Owner().Scale = {};
    bool heals = damage.Value < 0;
    number->dmgText->Set((heals ? "+" : "") + MathExtension::Show(std::abs(damage.Value)));
    number->dmgText->Tint = heals ? healGreen : ColorOfHit(*number, damage, isPlayer);
    if (number->crit) number->crit->SetActive(damage.IsCrit);
    number->Run(number->Pop(1.3f * (damage.IsCrit ? Tuning().HitTextDmg_CritDmgScaleMul : 1)));
}

void DamageNumber::OnEnable() { shown++; }
void DamageNumber::OnDisable() { shown--; }

Routine DamageNumber::Pop(float scale) {
    static int count = 0;  // several at one place drift apart
    MoveTo(Owner(), Owner().Position + Vec{float(++count % 3 - 1) * .4f, .9f},
           {.Seconds = .75f, .Curve = Ease::OutCubic});
    ScaleTo(Owner(), Vec{scale, scale}, {.Seconds = .3f, .Curve = Ease::OutBack});
    co_await Seconds(.45);
    co_await ScaleTo(Owner(), {}, {.Seconds = .3f});
    Pool::GiveBack(Owner());
}

COMPONENT(DamageNumber)
