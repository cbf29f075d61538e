#include "modes/shared/hud/HeroLabels.h"

namespace {
// Keeps an object above the head or below the feet of a hero that grows.
class Overhead : public Component {
public:
    // Whether the object moves to the other side of the hero while the hero's name would cover another hero. All
    // objects with this option move together, because they check the same place.
    bool Yields = false;
    FIELDS(Yields)

private:
    void OnWake() override {
        hero = Owner().FindComponentInParents<Hero>();
        normalHeight = Owner().Position.Y;
    }

    void LateUpdate() override {
        if (Yields) hasChangedSide = HeroLabels::IsNameOverOtherHero(*hero, hasChangedSide);
        Owner().Position.Y = HeroLabels::GetHeight(hasChangedSide ? -normalHeight : normalHeight, *hero);
    }

    Hero* hero = nullptr;
    float normalHeight = 0;  // as set by the template; negative = below the feet
    bool hasChangedSide = false;
};
COMPONENT(Overhead);

// Hides a hero's name while it would cover another hero or the name of a nearer hero.
class HiddenInCrowd : public Component {
    void OnWake() override { hero = Owner().FindComponentInParents<Hero>(); }

    void LateUpdate() override {
        isHidden =
            HeroLabels::IsNameOverOtherHero(*hero, isHidden) || HeroLabels::IsNameOverNearerName(*hero, isHidden);
        Owner().Scale = isHidden ? Vec{} : Vec{1, 1};
    }

    Hero* hero = nullptr;
    bool isHidden = false;
};
COMPONENT(HiddenInCrowd);
}  // namespace
