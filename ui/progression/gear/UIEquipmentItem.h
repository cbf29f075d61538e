#pragma once
#include "engine/screen/Image.h"
#include "engine/screen/Text.h"
#include "panels/UINoti.h"
#include "save/player/Equipments.h"
#include "ui/progression/gear/UISetEquipment.h"

// A dot that is visible if the player can pay for the next level of a piece.
class UINotiEquipmentItem : public UINoti {
public:
    void Set(int watchedEquipmentId);
    bool HasNoti() override;

private:
    int id = -1;
};

// The card of a piece of equipment.
class UIEquipmentItem : public Component {
public:
    Image *imgIcon = nullptr, *imgRarity = nullptr, *imgSeed = nullptr;
    Text* txtLevel = nullptr;
    Object* objBetter = nullptr;  // visible if the piece is stronger than the equipped piece
    Object *objBorder = nullptr, *objSuper = nullptr;
    UINotiEquipmentItem* noti = nullptr;
    UISetEquipment* uiSetEquipment = nullptr;
    FIELDS(imgIcon, imgRarity, imgSeed, txtLevel, objBetter, objBorder, objSuper, noti, uiSetEquipment)
    ACTIONS(OnClick)

    // Shows a piece that the player owns. A tap opens its details.
    void Set(int shownEquipmentId);
    // Shows any piece, even if the player does not own it. A tap has no effect.
    void Set(const EquipmentSave& shownEquipment);
    // Returns the ID of the displayed piece, or -1 if the card was set without an ID.
    int GetEquipmentId() const { return id; }
    void SetLevel(int level, int maxLevel);
    void OnClick();

private:
    void ShowRarity(RarityEquipment rarity);

    int id = -1;  // ID of the displayed piece; -1 = a piece without an ID
};

// A slot of the hero. It shows the equipped piece or an empty frame.
class UIEquipmentHero : public Component {
public:
    Image* imgFrame = nullptr;
    UIEquipmentItem* item = nullptr;
    FIELDS(imgFrame, item)

    static constexpr int NoEquipment = -1;
    // Shows a piece, or an empty frame if `shownEquipmentId` is `NoEquipment`.
    void Set(int shownEquipmentId);
};
