// The size of a damage number, and the position to which it moves:
// - Damage appears above the fighter, and healing beside the hero.
// - Numbers on huge bosses appear beside the head, so that they do not hide the face.
// - FindFreeArea() then looks for the nearest area that is still free, also from the health bars of rivals.
#include "battle/fight/DamageNumber.h"
#include "battle/fight/NumberPlacement.h"
#include "battle/fighters/Player.h"
#include "engine/pictures/Renderer.h"
#include "save/Tuning.h"

float DamageNumber::GetNormalScale() const {
    constexpr float normalScale = 1.3f;
    return hit.Damage.IsCrit ? normalScale * Tuning().HitTextDmg_CritDmgScaleMul : normalScale;
}

Vec DamageNumber::GetOccupiedSize(float scale) const {
    constexpr Vec gap{.3f, .14f};  // units between two numbers
    const float maxTextWidth = Renderer::GetScreenSize().X;
    const Vec textSize = dmgText->GetPreferredSize(maxTextWidth) * (NormalFontSize / dmgText->Px);
    return textSize * scale / PixelsPerUnit + gap;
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

// Returns the areas of the health bars and names of all rivals.
static std::vector<Rect> GetAreasOfRivalLabels() {
    constexpr Vec size{1.5f, .8f};
    constexpr float distanceToName = .2f;  // from the health bar to the center of both
    std::vector<Rect> areas;
    for (const Hero* hero : Hero::GetAll()) {
        const bool isVisible = hero->objHp && hero->objHp->IsActive();
        if (hero->IsPlayer || !isVisible) continue;
        const Point bar = hero->objHp->WorldPosition();
        const bool isAboveHero = bar.Y > hero->Position().Y;
        areas.push_back(Rect::FromCenter(bar + Vec{0, isAboveHero ? distanceToName : -distanceToName}, size));
    }
    return areas;
}

std::optional<Rect> DamageNumber::FindFreeArea(Point position, Vec size) const {
    std::vector<Rect> occupiedAreas = GetAreasOfRivalLabels();
    occupiedAreas.push_back(GetAreaOfBody(hit.HugeFigure));
    for (const DamageNumber* number : visibleNumbers)
        if (isMinor || !number->isMinor)
            occupiedAreas.push_back(number->reservedArea);  // bright ones may hide pale ones
    return FindAreaForNumber(position, size, occupiedAreas);
}
