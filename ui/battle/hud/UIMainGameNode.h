#pragma once
#include "engine/screen/Text.h"

// A node that represents one level on the bar with the progress of a run.
class UIMainGameNode : public Component {
public:
    Object *objLock = nullptr, *objActive = nullptr, *objTick = nullptr;  // for upcoming, current and completed levels
    Object* objBoss = nullptr;
    Text* txtNumber = nullptr;
    FIELDS(objLock, objActive, objTick, objBoss, txtNumber)

    void Set(const std::string& levelNumberText, bool hasBoss);
    // Shows whether the level is upcoming, current or completed.
    void UpdateStatus(int nodeLevel, int currentLevel);
};
