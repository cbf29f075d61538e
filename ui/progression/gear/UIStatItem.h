#pragma once
#include "content/Stats.h"
#include "engine/screen/Image.h"
#include "engine/screen/Text.h"

// A stat of a piece of equipment, or a lock if the piece does not have this stat.
class UIStatItem : public Component {
public:
    Object *objContent = nullptr, *objLock = nullptr;
    Image* imgIcon = nullptr;
    Text* txtValue = nullptr;
    FIELDS(objContent, objLock, imgIcon, txtValue)

    void Set(const StatData& stat);
    void Lock() { SetUnlocked(false); }

private:
    void SetUnlocked(bool isUnlocked);
};
