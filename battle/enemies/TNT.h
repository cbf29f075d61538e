#pragma once
#include "battle/fight/Strike.h"
#include "engine/world/Template.h"
#include "engine/world/Tween.h"

// A bomb that explodes when its fuse ends. Enemies throw it or place it on the ground.
class TNT : public Component, public Strike {
public:
    const Template* blast = nullptr;
    float BlastDuration = 0;  // seconds for which the blast strikes repeatedly; 0 = strikes once
    Object* bolt = nullptr;   // falls from above onto the bomb before the explosion, for example a cannonball; optional
    std::string Sound;        // played when the bomb is thrown
    FIELDS(blast, BlastDuration, bolt, Sound)

    // Makes the bomb explode after `fuseTime` seconds. `blastSize` scales the explosion. If the bomb has a `bolt`, this
    // object falls onto the bomb after `fuseTime` and triggers the explosion. `fallingObjectSpeed` is its speed.
    void StartFuse(float fuseTime, float blastSize = 1, float fallingObjectSpeed = 40);
    // Flies to `targetPosition` in an arc and explodes when it lands.
    void Throw(Point targetPosition, float arcHeight, float flightDuration, float blastSize = 1);
    // Whether the `bolt` is falling onto the bomb.
    bool IsBoltFalling() const { return bolt && bolt->IsActive(); }

private:
    // Moves a child of the bomb above the visible area and lets it fall onto the bomb.
    Tween DropObjectOntoBomb(Object& fallingObject, float speed);
    Routine ExplodeAfter(float fuseTime, float blastSize, float fallingObjectSpeed);
};
