#pragma once
#include "content/progression/SetBonus.h"
#include "engine/screen/Image.h"
#include "engine/screen/Text.h"
#include "engine/world/Template.h"

// The icon of the set to which a piece belongs.
class UISetEquipment : public Component {
public:
    Image* setImg = nullptr;
    FIELDS(setImg)

    void SetSetEquipmentType(SetEquipmentType equipmentSet);
};

// A bonus of a set, and the number of pieces that it requires.
class UISetInfoDisplay : public Component {
public:
    Image *iconNumberImg = nullptr, *otherEndImg = nullptr;  // `otherEndImg` shows the ability that the bonus improves
    Text* contentTxt = nullptr;
    FIELDS(iconNumberImg, otherEndImg, contentTxt)

    void SetInfor(const SetEquipmentEntity& setBonus, bool isBonusActive);
};

// Shows a set and all its bonuses. Active bonuses are highlighted.
class UISetInforEquipment : public Component {
public:
    Image* setEquipmentImg = nullptr;
    Text* titleSet = nullptr;
    Object* uISetInfoDisplays = nullptr;
    const Template* prbStep = nullptr;
    FIELDS(setEquipmentImg, titleSet, uISetInfoDisplays, prbStep)

    void SetInformationSet(SetEquipmentType equipmentSet);

private:
    void ShowBonuses(SetEquipmentType equipmentSet);
};
