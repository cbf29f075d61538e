// Things above the heads and below the feet of heroes: health bars, names and medals.
#include "battle/fighters/Player.h"
#include "modes/shared/freeforall/PlaceMedal.h"

namespace {
constexpr Vec halfNameSize{1.1f, .5f};
// Something that has made room returns only if this much space is left, so that it does not jump to and fro.
constexpr float spaceForReturn = .4f;

float GetSize(const Hero& hero) { return hero.giantation->Scale.Y; }

// Returns the height of an object relative to the hero's position. `normalHeight` is that for a hero of normal size;
// negative heights are below the feet. When the hero grows, the object keeps its distance from the head or the feet,
// and leaves space for the titan's crown.
float GetHeightBesideHero(float normalHeight, const Hero& hero) {
    constexpr float headHeight = 1.2f, feetHeight = -.8f, crownHeight = .8f;
    const float growth = GetSize(hero) - 1;
    const bool isBelowFeet = normalHeight <= 0;
    if (isBelowFeet) return normalHeight + feetHeight * growth;
    return normalHeight + headHeight * growth + (hero.IsTitan ? crownHeight : 0);
}

// The name is below the feet of the player's hero, and above the heads of all others. The health bar is beside it.
Point GetNamePosition(const Hero& hero) {
    constexpr float normalHeightOfPlayer = -1.6f, normalHeightOfOthers = 1.7f;
    const float normalHeight = hero.IsPlayer ? normalHeightOfPlayer : normalHeightOfOthers;
    return hero.Position() + Vec{0, GetHeightBesideHero(normalHeight, hero)};
}

// Whether the hero's name would overlap an area, or be less than `margin` away from it.
bool IsNameNear(const Hero& hero, Point areaCenter, Vec halfAreaSize, float margin) {
    const Vec distance = areaCenter - GetNamePosition(hero);
    const Vec minDistance = halfNameSize + halfAreaSize + Vec{margin, margin};
    return std::abs(distance.X) < minDistance.X && std::abs(distance.Y) < minDistance.Y;
}

bool IsOtherLivingHero(const Hero* other, const Hero& hero) { return other != &hero && !other->IsDead(); }

// Whether another hero stands where the name of this hero is.
bool IsNameOverOtherHero(const Hero& hero, float margin) {
    constexpr Vec halfHeroSize{.7f, 1.2f};
    return std::ranges::any_of(Hero::GetAll(), [&](const Hero* other) {
        return IsOtherLivingHero(other, hero) &&
               IsNameNear(hero, other->Position(), halfHeroSize * GetSize(*other), margin);
    });
}

// Whether the name of a hero that is nearer to the player is in the same place. The player's own name always wins.
bool IsNameOverNearerName(const Hero& hero, float margin) {
    auto getDistance = [](const Hero& fighter) { return Distance(fighter.Position(), GetPlayer()->Position()); };
    return std::ranges::any_of(Hero::GetAll(), [&](const Hero* other) {
        return IsOtherLivingHero(other, hero) && getDistance(*other) < getDistance(hero) &&
               IsNameNear(hero, GetNamePosition(*other), halfNameSize, margin);
    });
}

// Keeps an object above the head or below the feet of a hero that grows.
class Overhead : public Component {
public:
    bool Yields = false;  // whether the object moves to the other side of the hero to make room for another hero
    FIELDS(Yields)

private:
    void OnWake() override {
        hero = Owner().FindComponentInParents<Hero>();
        normalHeight = Owner().Position.Y;
    }

    void LateUpdate() override {
        if (Yields) hasChangedSide = IsNameOverOtherHero(*hero, hasChangedSide ? spaceForReturn : 0);
        Owner().Position.Y = GetHeightBesideHero(hasChangedSide ? -normalHeight : normalHeight, *hero);
    }

    Hero* hero = nullptr;
    float normalHeight = 0;
    bool hasChangedSide = false;
};
COMPONENT(Overhead);

// Hides a hero's name while it would cover another hero or the name of a nearer hero.
class HiddenInCrowd : public Component {
    void OnWake() override { hero = Owner().FindComponentInParents<Hero>(); }

    void LateUpdate() override {
        const float margin = isHidden ? spaceForReturn : 0;
        isHidden = IsNameOverOtherHero(*hero, margin) || IsNameOverNearerName(*hero, margin);
        Owner().Scale = isHidden ? Vec{} : Vec{1, 1};
    }

    Hero* hero = nullptr;
    bool isHidden = false;
};
COMPONENT(HiddenInCrowd);

// Shows the hero's rank on the medal inside this object. Dead heroes have no medal.
class ShowsHeroRank : public Component {
    void OnWake() override {
        hero = Owner().FindComponentInParents<Hero>();
        medal = Owner().FindComponentInChildren<PlaceMedal>();
    }
    void LateUpdate() override { medal->SetRank(hero->IsDead() ? PlaceMedal::NoRank : hero->Top); }

    Hero* hero = nullptr;
    PlaceMedal* medal = nullptr;
};
COMPONENT(ShowsHeroRank);
}  // namespace
