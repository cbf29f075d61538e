// How a fighter shows the hits that it takes: as a number above its head.
#include "battle/fight/DamageNumber.h"
#include "battle/fight/Human.h"
#include "engine/view/DrawWorld.h"
#include "framework/Events.h"

namespace {
// Returns how far the figure reaches above the fighter's position, in units. The fighter's position is in the middle of
// a figure of normal size. `Zoom` enlarges the figure upwards, because its feet stay on the ground.
float GetTopOfFigure(Puppet& figure) {
    const float normalHeight = figure.GetPreferredSize(0).Y / PixelsPerUnit;
    return normalHeight * (figure.Zoom - .5f) * figure.Owner().WorldScale().Y;
}
}  // namespace

void Human::DisplayHit(const DamageData& damage) {
    ShowDamage(damage);
    if (damage.IsCrit) On::CritDamage.Post({damage.Source, Position()});
}

void Human::ShowDamage(const DamageData& damage) { ShowDamageNumber(damage, /*isOnPlayer=*/false); }

// Numbers appear at the head of large enemies, and at a fixed height for others.
void Human::ShowDamageNumber(const DamageData& damage, bool isOnPlayer) const {
    constexpr float minHeight = .5f, distanceBelowTop = .6f;  // units
    const float figureTop = GetFigure() ? GetTopOfFigure(*GetFigure()) : 0;
    const float height = isOnPlayer ? minHeight : std::max(minHeight, figureTop - distanceBelowTop);
    const auto* sortingGroup = GetComponent<SortingGroup>();
    DamageNumber::Show({.Position = Position() + Vec{0, height},
                        .Damage = damage,
                        .IsOnPlayer = isOnPlayer,
                        .FighterSortingOrder = sortingGroup ? sortingGroup->Order : 0,
                        .Target = this});
}
