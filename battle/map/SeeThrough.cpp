#include "battle/fight/Layers.h"
#include "engine/base/Time.h"
#include "engine/screen/Image.h"
#include "engine/view/FadingTop.h"

// Makes the upper part of a high object, such as a house, transparent while fighters are behind it.
class SeeThrough : public FadingTop {
protected:
    void LateUpdate() override {
        constexpr int checkInterval = 6;  // steps
        constexpr float fadeDuration = .25f;
        const bool isTimeToCheck = (Time::SimulationStepCount() + number) % checkInterval == 0;
        if (isTimeToCheck) wantedStrength = FindWantedStrength();
        const float maxChange = Time::Delta() / fadeDuration;
        SetStrength(std::clamp(wantedStrength, GetStrength() - maxChange, GetStrength() + maxChange));
    }

private:
    float FindWantedStrength() const {
        constexpr float strengthForHeroes = 1, strengthForEnemies = .65f;
        const Shape hiddenArea = GetHiddenArea();
        if (!Physics::FindColliders(hiddenArea, {LayerInt::HitHero}).empty()) return strengthForHeroes;
        return Physics::FindColliders(hiddenArea, {LayerInt::HitEnemy}).empty() ? 0 : strengthForEnemies;
    }

    // Returns the area in which the upper part of the picture hides fighters.
    Shape GetHiddenArea() const {
        constexpr Vec relativeSize{.8f, .45f};
        constexpr float relativeHeight = .22f;  // above the center of the picture
        const Vec size = GetComponent<Image>()->Pic.Size().ScaledBy(Owner().WorldScale()) / PixelsPerUnit;
        return Shape::MakeBox(Owner().WorldPosition() + Vec{0, relativeHeight * size.Y}, size.ScaledBy(relativeSize));
    }

    inline static int createdCount = 0;
    const int number = createdCount++;  // distributes the checks of all objects over several steps
    float wantedStrength = 0;
};
COMPONENT(SeeThrough, FadingTop);
