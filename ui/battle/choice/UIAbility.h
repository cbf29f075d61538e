#pragma once
#include "content/Stats.h"
#include "engine/screen/Image.h"
#include "engine/screen/Text.h"

struct AbilityEntity;
struct EquipmentEntity;

// A line in the description of a piece of equipment. Shows the ability that the piece grants or improves.
class UIAbility : public Component {
public:
    Object *objContent = nullptr, *objLock = nullptr;
    Image* imgIcon = nullptr;
    Text *txtName = nullptr, *txtDesc = nullptr;
    FIELDS(objContent, objLock, imgIcon, txtName, txtDesc)

    // Shows the ability of `equipment`. The value of `shownAbilityStat` is the ID of the ability.
    void Set(const StatData& shownAbilityStat, const EquipmentEntity& equipment);
    // Shows a lock instead of an ability.
    void Lock();

private:
    void DescribeAbility(const AbilityEntity& ability);
    void DescribeImprovement(const AbilityEntity& ability);
};
