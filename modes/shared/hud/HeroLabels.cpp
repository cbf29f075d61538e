#include "modes/shared/hud/HeroLabels.h"

#include "battle/fighters/Player.h"

namespace {
constexpr Vec HalfNameSize{1.1f, .5f};

float GetSize(const Hero& hero) { return hero.giantation->Scale.Y; }

// The name is below the feet of the player's hero, and above the heads of all others. The health bar is beside it.
Point GetNamePosition(const Hero& hero) {
    constexpr float normalHeightOfPlayer = -1.6f, normalHeightOfOthers = 1.7f;
    const float normalHeight = hero.IsPlayer ? normalHeightOfPlayer : normalHeightOfOthers;
    return hero.Position() + Vec{0, HeroLabels::GetHeight(normalHeight, hero)};
}

bool IsNameOverArea(const Hero& hero, bool hasMadeRoom, Point areaCenter, Vec halfAreaSize) {
    const float margin = hasMadeRoom ? .4f : 0;
    const Vec distance = areaCenter - GetNamePosition(hero);
    const Vec minDistance = HalfNameSize + halfAreaSize + Vec{margin, margin};
    return std::abs(distance.X) < minDistance.X && std::abs(distance.Y) < minDistance.Y;
}
}  // namespace

float HeroLabels::GetHeight(float normalHeight, const Hero& hero) {
    constexpr float headHeight = 1.2f, feetHeight = -.8f, crownHeight = .4f;
    const float growth = GetSize(hero) - 1;
    const bool isBelowFeet = normalHeight <= 0;
    if (isBelowFeet) return normalHeight + feetHeight * growth;
    return normalHeight + headHeight * growth + (hero.IsTitan ? crownHeight : 0);
}

bool HeroLabels::IsNameOverOtherHero(const Hero& hero, bool hasMadeRoom) {
    constexpr Vec halfHeroSize{.7f, 1.2f};
    return std::ranges::any_of(Hero::GetAll(), [&](const Hero* other) {
        return other != &hero && !other->IsDead() &&
               IsNameOverArea(hero, hasMadeRoom, other->Position(), halfHeroSize * GetSize(*other));
    });
}

bool HeroLabels::IsNameOverNearerName(const Hero& hero, bool hasMadeRoom) {
    const Point playerPosition = GetPlayer()->Position();
    const float distanceToPlayer = Distance(hero.Position(), playerPosition);
    return std::ranges::any_of(Hero::GetAll(), [&](const Hero* other) {
        return other != &hero && !other->IsDead() && Distance(other->Position(), playerPosition) < distanceToPlayer &&
               IsNameOverArea(hero, hasMadeRoom, GetNamePosition(*other), HalfNameSize);
    });
}
