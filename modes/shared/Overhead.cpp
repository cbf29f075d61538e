#include "battle/fighters/Hero.h"
#include "modes/shared/freeforall/PlaceMedal.h"

namespace {
float GetSize(const Hero& hero) { return hero.giantation->Scale.Y; }

// Keeps an object above the head or below the feet of a hero that grows. If the object contains a medal, shows the
// hero's rank.
class Overhead : public Component {
public:
    float Head = 1.2f, Feet = -.8f;  // distance from the center to the head and to the feet of a hero of normal size
    bool Yields = false;  // whether the object moves to the other side while another hero stands in its place
    FIELDS(Head, Feet, Yields)

private:
    void OnWake() override {
        hero = Owner().FindComponentInParents<Hero>();
        medal = Owner().FindComponentInChildren<PlaceMedal>();
        initialY = Owner().Position.Y;
    }

    void LateUpdate() override {
        const float heroGrowth = GetSize(*hero) - 1;
        if (Yields) UpdateSide();
        const float y = hasChangedSide ? -initialY : initialY;
        const bool isAboveHero = y > 0;
        Owner().Position.Y = y + (isAboveHero ? Head : Feet) * heroGrowth + (isAboveHero ? GetCrownOffset(*hero) : 0);
        if (medal) medal->SetRank(hero->IsDead() ? PlaceMedal::NoRank : hero->Top);
    }

    // Returns how much an object above the hero must move up to leave space for the titan's crown.
    static float GetCrownOffset(const Hero& fighter) {
        constexpr float crownHeight = .8f;
        return fighter.IsTitan ? crownHeight : 0;
    }

    // Returns to the usual side only if there is some space left, so that the object does not jump to and fro.
    void UpdateSide() {
        constexpr float spaceForReturn = .4f;
        hasChangedSide = IsUsualPlaceTaken(hasChangedSide ? spaceForReturn : 0);
    }

    // Whether another hero, or the name below the feet of the player's hero, is where the name of this hero usually is.
    bool IsUsualPlaceTaken(float margin) const {
        const Point usualPlace = initialY > 0 ? GetPositionAboveHead(*hero) : GetPositionBelowFeet(*hero);
        constexpr Vec halfNameSize{1.1f, .5f}, halfHeroSize{.7f, 1.2f};
        auto overlapsName = [&](Point center, Vec halfSize) {
            const Vec distance = center - usualPlace;
            const Vec minDistance = halfNameSize + halfSize + Vec{margin, margin};
            return std::abs(distance.X) < minDistance.X && std::abs(distance.Y) < minDistance.Y;
        };
        return std::ranges::any_of(Hero::GetAll(), [&](const Hero* other) {
            if (other == hero || other->IsDead()) return false;
            return overlapsName(other->Position(), halfHeroSize * GetSize(*other)) ||
                   (other->IsPlayer && overlapsName(GetPositionBelowFeet(*other), halfNameSize));
        });
    }

    Point GetPositionAboveHead(const Hero& fighter) const {
        constexpr float nameHeight = 1.7f;
        return fighter.Position() + Vec{0, nameHeight + Head * (GetSize(fighter) - 1) + GetCrownOffset(fighter)};
    }

    Point GetPositionBelowFeet(const Hero& fighter) const {
        constexpr float nameDepth = 1.6f;
        return fighter.Position() + Vec{0, -nameDepth + Feet * (GetSize(fighter) - 1)};
    }

    Hero* hero = nullptr;
    PlaceMedal* medal = nullptr;
    float initialY = 0;
    bool hasChangedSide = false;
};
COMPONENT(Overhead);
}  // namespace
