#pragma once
#include "battle/Strike.h"
#include "engine/Template.h"

// A charge with a fuse: thrown, dropped or laid, it lies there and then goes off with a blast.
class TNT : public Component, public Strike {
public:
    const Template* blast = nullptr;
    FIELDS(blast)

    void Set(float fuse, float size = 1) { Run(Burning(fuse, size)); }

private:
    Routine Burning(float fuse, float size);
};
