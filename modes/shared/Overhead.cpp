#include "battle/fighters/Player.h"
#include "modes/shared/freeforall/PlaceMedal.h"

namespace {
float GetSize(const Hero& hero) { return hero.giantation->Scale.Y; }

// Keeps an object above the head or below the feet of a hero that grows. If the object contains a medal, shows the
// hero's rank.
class Overhead : public Component {
public:
    float Head = 1.2f, Feet = -.8f;  // distance from the center to the head and to the feet of a hero of normal size
    bool Yields = false;  // whether the object moves to the other side while another hero stands in its place
    bool IsName = false;  // whether the object is hidden while it would cover another hero or the name of a nearer hero
    FIELDS(Head, Feet, Yields, IsName)

private:
    void OnWake() override {
        hero = Owner().FindComponentInParents<Hero>();
        medal = Owner().FindComponentInChildren<PlaceMedal>();
        initialY = Owner().Position.Y;
    }

    void LateUpdate() override {
        const float heroGrowth = GetSize(*hero) - 1;
        if (Yields) UpdateSide();
        if (IsName) UpdateVisibility();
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
    void UpdateSide() { hasChangedSide = IsUsualPlaceTaken(hasChangedSide ? SpaceForReturn : 0); }

    // Shows the name again only if there is some space left, so that the name does not flicker.
    void UpdateVisibility() {
        const float margin = isHidden ? SpaceForReturn : 0;
        isHidden = IsUsualPlaceTaken(margin) || OverlapsNearerName(margin);
        Owner().Scale = isHidden ? Vec{} : Vec{1, 1};
    }

    // Whether another hero stands where the name of this hero usually is.
    bool IsUsualPlaceTaken(float margin) const {
        return std::ranges::any_of(Hero::GetAll(), [&](const Hero* other) {
            constexpr Vec halfHeroSize{.7f, 1.2f};
            return IsOtherLivingHero(other) &&
                   OverlapsUsualPlace(other->Position(), halfHeroSize * GetSize(*other), margin);
        });
    }

    // Whether a hero that is nearer to the player has its name in the same place. The player's own name always wins.
    bool OverlapsNearerName(float margin) const {
        auto getDistance = [](const Hero& fighter) { return Distance(fighter.Position(), GetPlayer()->Position()); };
        return std::ranges::any_of(Hero::GetAll(), [&](const Hero* other) {
            return IsOtherLivingHero(other) && getDistance(*other) < getDistance(*hero) &&
                   OverlapsUsualPlace(GetUsualPlace(*other), HalfNameSize, margin);
        });
    }

    bool IsOtherLivingHero(const Hero* other) const { return other != hero && !other->IsDead(); }

    bool OverlapsUsualPlace(Point center, Vec halfSize, float margin) const {
        const Vec distance = center - GetUsualPlace(*hero);
        const Vec minDistance = HalfNameSize + halfSize + Vec{margin, margin};
        return std::abs(distance.X) < minDistance.X && std::abs(distance.Y) < minDistance.Y;
    }

    // The health bar and the name are below the feet of the player's hero, and above the heads of all others.
    Point GetUsualPlace(const Hero& fighter) const {
        return fighter.IsPlayer ? GetPositionBelowFeet(fighter) : GetPositionAboveHead(fighter);
    }

    Point GetPositionAboveHead(const Hero& fighter) const {
        constexpr float nameHeight = 1.7f;
        return fighter.Position() + Vec{0, nameHeight + Head * (GetSize(fighter) - 1) + GetCrownOffset(fighter)};
    }

    Point GetPositionBelowFeet(const Hero& fighter) const {
        constexpr float nameDepth = 1.6f;
        return fighter.Position() + Vec{0, -nameDepth + Feet * (GetSize(fighter) - 1)};
    }

    static constexpr Vec HalfNameSize{1.1f, .5f};
    static constexpr float SpaceForReturn = .4f;
    Hero* hero = nullptr;
    PlaceMedal* medal = nullptr;
    float initialY = 0;
    bool hasChangedSide = false, isHidden = false;
};
COMPONENT(Overhead);
}  // namespace
