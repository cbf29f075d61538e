// How a fighter shows the hits that it takes: as a number above its head.
#include "battle/fight/DamageNumber.h"
#include "battle/fight/Human.h"
#include "engine/view/DrawWorld.h"
#include "framework/Events.h"

// The feet are half of the normal height below the fighter's position, and `Zoom` makes the figure grow upwards from
// its feet.
Rect Human::GetAreaOfFigure() const {
    Puppet* figure = GetFigure();
    if (!figure) return Rect::FromCenter(Position(), {0, 0});
    const Vec normalSize = (figure->GetPreferredSize(0) / PixelsPerUnit) * std::abs(figure->Owner().WorldScale().Y);
    const Vec size = normalSize * figure->Zoom;
    return {Position().X - size.X / 2, Position().Y - normalSize.Y / 2, size.X, size.Y};
}

void Human::DisplayHit(const DamageData& damage) {
    ShowDamage(damage);
    if (damage.IsCrit) On::CritDamage.Post({damage.Source, Position()});
}

void Human::ShowDamage(const DamageData& damage) {
    if (!DamageNumber::IsMaxVisibleCountReached()) ShowDamageNumber(damage, /*isOnPlayer=*/false);
}

// Numbers appear beside the head of huge enemies, at the head of large ones, and at a fixed height for others.
void Human::ShowDamageNumber(const DamageData& damage, bool isOnPlayer) const {
    constexpr float minHeight = .5f, distanceBelowTop = .6f, minHugeHeight = 3.2f;  // units
    const Rect figure = isOnPlayer ? Rect::FromCenter(Position(), {0, 0}) : GetAreaOfFigure();
    const float height = std::max(minHeight, figure.MaxY() - Position().Y - distanceBelowTop);
    const auto* sortingGroup = GetComponent<SortingGroup>();
    DamageNumber::Show({.Position = Position() + Vec{0, height},
                        .Damage = damage,
                        .IsOnPlayer = isOnPlayer,
                        .FighterSortingOrder = sortingGroup ? sortingGroup->Order : 0,
                        .HugeFigure = figure.H > minHugeHeight ? figure : Rect()});
}
