#pragma once
#include "engine/screen/Image.h"
#include "engine/screen/Text.h"
#include "panels/UINoti.h"
#include "save/player/Equipments.h"
#include "ui/progression/gear/UISetEquipment.h"

// Lit while the next level of a piece can be paid for.
class UINotiEquipmentItem : public UINoti {
public:
    void Set(int equipmentId);
    bool HasNoti() override;

private:
    int id = -1;
};

// The card of a piece of gear, wherever one is shown.
class UIEquipmentItem : public Component {
public:
    Image *imgIcon = nullptr, *imgRarity = nullptr, *imgSeed = nullptr;
    Text* txtLevel = nullptr;
    Object* objBetter = nullptr;  // stronger than what is worn
    Object *objBorder = nullptr, *objSuper = nullptr;
    UINotiEquipmentItem* noti = nullptr;
    UISetEquipment* uiSetEquipment = nullptr;
    FIELDS(imgIcon, imgRarity, imgSeed, txtLevel, objBetter, objBorder, objSuper, noti, uiSetEquipment)
    ACTIONS(OnClick)

    // Shows a piece that the player owns; a tap tells more about it.
    void Set(int equipmentId);
    // Shows any other piece.
    void Set(const EquipmentSave& equipment);
    // The number of the player's piece; -1 for any other.
    int GetEquipmentId() const { return id; }
    void SetLevel(int level, int max);
    void OnClick();

private:
    int id = -1;
};

// A slot of the hero: what he wears there, or its empty frame.
class UIEquipmentHero : public Component {
public:
    Image* imgFrame = nullptr;
    UIEquipmentItem* item = nullptr;
    FIELDS(imgFrame, item)

    // -1: nothing.
    void Set(int equipmentId);
};
