/*
 * Remembers which attack is striking in two static variables, and each scope object stores the
 * values it replaced, so nested scopes form a stack and must end in reverse order. The functions
 * for picture, position and stars read these variables, so callers have to ask while the scope
 * still exists.
 */
#include "battle/fight/StrikingAttack.h"

#include <utility>

#include "engine/screen/Image.h"
#include "engine/view/Particles.h"

static const Object* strikingAttack = nullptr;
static float currentStarDistance = StrikingAttackScope::Unlimited;

StrikingAttackScope::StrikingAttackScope(const Object& attack, float starDistance)
    : previousAttack(std::exchange(strikingAttack, &attack)),
      previousStarDistance(std::exchange(currentStarDistance, starDistance)) {}

StrikingAttackScope::~StrikingAttackScope() {
    strikingAttack = previousAttack;
    currentStarDistance = previousStarDistance;
}

// Returns the first picture of an attack, or an empty picture.
static Picture FindPictureOf(const Object& attack) {
    for (const Image* image : attack.FindComponentsInChildren<Image>())
        if (image->Pic) return image->Pic;
    // Particles count only if no image has a picture.
    for (const Particles* effect : attack.FindComponentsInChildren<Particles>())
        if (effect->particles) return effect->particles->Emitters.front().Pic;
    return {};
}

// Whether players would take this color for a danger.
static bool IsRed(Color color) { return color.R > 2 * color.G && color.R > 1.5f * color.B; }

Picture GetPictureOfStrikingAttack() {
    static const Picture goldenPicture = Picture::FindOrUsePlaceholder("Flare/Gold");
    const Picture picture = strikingAttack ? FindPictureOf(*strikingAttack) : Picture();
    // A dominant color of 0.9, 0.4, 0.5 is red, because 0.9 exceeds both 0.8 and 0.75, so the
    // result is gold.
    return picture && !IsRed(picture.GetDominantColor()) ? picture : goldenPicture;
}

std::optional<Point> FindPositionOfStrikingAttack() {
    return strikingAttack ? std::optional(strikingAttack->WorldPosition()) : std::nullopt;
}

bool HasStarOfHit(Point position) {
    // The default distance is infinite, so every hit passes.
    return !strikingAttack || Distance(position, strikingAttack->WorldPosition()) <= currentStarDistance;
}
