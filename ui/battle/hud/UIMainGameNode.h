#pragma once
#include "engine/screen/Text.h"

// One level on the strip that shows how far the run has come.
class UIMainGameNode : public Component {
public:
    Object *objLock = nullptr, *objActive = nullptr, *objTick = nullptr;  // still to come, next, and done
    Object* objBoss = nullptr;
    Text* txtNumber = nullptr;
    FIELDS(objLock, objActive, objTick, objBoss, txtNumber)

    void Set(const std::string& number, bool hasBoss);
    // How the node of that level looks while the run stands at the current one.
    void UpdateStatus(int level, int current);
};
