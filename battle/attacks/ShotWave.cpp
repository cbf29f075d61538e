// The wave of light at the start of a series of shots.
#include "battle/attacks/AttackAppearance.h"
#include "battle/attacks/Bullet.h"
#include "engine/view/Particles.h"

// Whether a huge fighter stands right in front of the attacker. The wave would hide its face.
static bool IsInFrontOfHugeFighter(const Object& shot) {
    constexpr float distance = 2.2f, minWidth = 2.6f;  // units
    const Point front = shot.WorldPosition() + Direction::FromDegrees(shot.WorldRotation()) * distance;
    const Human* attacker = shot.GetComponent<Bullet>()->Source;
    return std::ranges::any_of(FindAttackTargets(Shape::MakeCircle(front, 0), attacker),
                               [](const Collider* target) { return target->GetWorldShape().GetBounds().W > minWidth; });
}

// The wave consists of the particles that do not play by themselves (`Waits`).
void ShowWaveOfShot(Object& shot) {
    if (IsInFrontOfHugeFighter(shot)) return;
    for (auto* particles : shot.FindComponentsInChildren<Particles>())
        if (particles->Waits) particles->Play();
}
