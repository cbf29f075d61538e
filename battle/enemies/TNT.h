#pragma once
#include "battle/fight/Strike.h"
#include "engine/world/Template.h"

// A charge with a fuse: thrown, dropped or laid, it lies there and then goes off with a blast.
class TNT : public Component, public Strike {
public:
    const Template* blast = nullptr;
    float Lasts = 0;         // seconds, for a blast that strikes again and again
    Object* bolt = nullptr;  // what comes down from above when the fuse has burnt, if that is what this announces
    std::string Sound;       // heard as it is thrown
    FIELDS(blast, Lasts, bolt, Sound)

    // Goes off after so many seconds, with a blast of that size.
    void Set(float fuse, float size = 1, float boltSpeed = 40);
    // Flies there in an arc, and goes off as it lands.
    void Throw(Point target, float height, float duration, float size = 1);

private:
    Routine ExplodeAfter(float fuse, float size, float boltSpeed);
};
