#pragma once
#include "content/battle/Ability.h"
#include "engine/screen/Image.h"
#include "engine/screen/Text.h"
#include "engine/view/Puppet.h"
#include "engine/world/Template.h"
#include "panels/UIView.h"

// The icon of an ability, with the frame of its rarity.
class UINewAbilityItem : public Component {
public:
    Image *imgRarity = nullptr, *imgIcon = nullptr;
    Text* txtName = nullptr;
    FIELDS(imgRarity, imgIcon, txtName)

    void Set(const AbilityEntity& shownAbility);
};

// Announces a newly unlocked zone and the abilities that it adds.
class UIUnlock : public UIBackableView {
public:
    Text* txtName = nullptr;
    Image* zone = nullptr;
    Puppet* boss = nullptr;
    Object* ability = nullptr;  // contains the icons
    Text* btnOk = nullptr;
    const Template* itemPrb = nullptr;
    FIELDS_AFTER(UIBackableView, txtName, zone, boss, ability, btnOk, itemPrb)

    // Whether the player has unlocked a zone with new abilities that was not announced yet.
    static bool HasNewZoneToAnnounce();
    void Show() override;
    void Hide() override;

private:
    void ShowZone(int zoneId);
};
