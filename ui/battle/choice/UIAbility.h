#pragma once
#include "content/Stats.h"
#include "engine/screen/Image.h"
#include "engine/screen/Text.h"

struct EquipmentEntity;

// The line of a piece of gear that strengthens an ability.
class UIAbility : public Component {
public:
    Object *objContent = nullptr, *objLock = nullptr;
    Image* imgIcon = nullptr;
    Text *txtName = nullptr, *txtDesc = nullptr;
    FIELDS(objContent, objLock, imgIcon, txtName, txtDesc)

    void Set(const StatData& stat, const EquipmentEntity& piece);
    // The piece does not give it yet.
    void Lock();
};
