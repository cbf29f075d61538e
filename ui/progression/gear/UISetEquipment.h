#pragma once
#include "content/progression/SetBonus.h"
#include "engine/screen/Image.h"
#include "engine/screen/Text.h"
#include "engine/world/Template.h"

// The badge of the set that a piece belongs to.
class UISetEquipment : public Component {
public:
    Image* setImg = nullptr;
    FIELDS(setImg)

    void SetSetEquipmentType(SetEquipmentType type);
};

// What one step of a set gives: how many pieces it takes, and for what.
class UISetInfoDisplay : public Component {
public:
    Image *iconNumberImg = nullptr, *otherEndImg = nullptr;  // the latter: the ability that gets better
    Text* contentTxt = nullptr;
    FIELDS(iconNumberImg, otherEndImg, contentTxt)

    void SetInfor(const SetEquipmentEntity& step, bool isReached);
};

// A set with all its steps; those that the hero has reached stand out.
class UISetInforEquipment : public Component {
public:
    Image* setEquipmentImg = nullptr;
    Text* titleSet = nullptr;
    Object* uISetInfoDisplays = nullptr;
    const Template* prbStep = nullptr;
    FIELDS(setEquipmentImg, titleSet, uISetInfoDisplays, prbStep)

    void SetInformationSet(SetEquipmentType set);
};
