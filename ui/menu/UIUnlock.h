#pragma once
#include "content/battle/Ability.h"
#include "engine/screen/Image.h"
#include "engine/screen/Text.h"
#include "engine/view/Puppet.h"
#include "engine/world/Template.h"
#include "panels/UIView.h"

// An ability in the frame of its rarity.
class UINewAbilityItem : public Component {
public:
    Image *imgRarity = nullptr, *imgIcon = nullptr;
    Text* txtName = nullptr;
    FIELDS(imgRarity, imgIcon, txtName)

    void Set(const AbilityEntity& ability);
};

// Tells once which abilities a newly opened zone brings.
class UIUnlock : public UIBackableView {
public:
    Text* txtName = nullptr;
    Image* zone = nullptr;
    Puppet* boss = nullptr;
    Object* ability = nullptr;  // holds the icons
    Text* btnOk = nullptr;
    const Template* itemPrb = nullptr;
    FIELDS_AFTER(UIBackableView, txtName, zone, boss, ability, btnOk, itemPrb)

    // There is such a zone, and he has not been told.
    static bool HasUnseenZone();
    void Show() override;
    void Hide() override;
};
