#pragma once
#include "content/battle/Ability.h"
#include "engine/screen/Image.h"
#include "engine/world/Template.h"
#include "engine/world/Tween.h"

// One of the levels on a card.
class StarIconImage : public Component {
public:
    Object *iconStarActive = nullptr, *iconStarInActive = nullptr;
    FIELDS(iconStarActive, iconStarInActive)

    void SetImage(bool active);
    // The level that would come next blinks.
    void SetImageHint();

private:
    Tween blinking;
};

// How far an ability is.
class UltimateStarsAbility : public Component {
public:
    Object* starsSupremeObject = nullptr;  // stands there instead of all stars
    FIELDS(starsSupremeObject)

    // One that can rise for ever has no stars.
    void Set(int level, int max, bool hint, bool isUltimate);
};

// The attacks that an ability lifts to their ultimate.
class SupportUltimateAbilityHUD : public Component {
public:
    Object* supremeContent = nullptr;
    const Template* supremeItemPrefab = nullptr;
    FIELDS(supremeContent, supremeItemPrefab)

    void Show(const std::vector<const AbilityEntity*>& lifted);
};

// Room for one ability that was learnt.
class UltimateAbilityItemHUD : public Component {
public:
    Image* abilityIconImg = nullptr;
    FIELDS(abilityIconImg)

    // Nothing: it is free.
    void Set(const AbilityEntity* ability);
};

// What the player has learnt in this run, in that order, and how much room is left.
class UltimateAbilityManager : public Component {
public:
    Object *attackHud = nullptr, *defenseHud = nullptr;
    FIELDS(attackHud, defenseHud)

    void Show();

private:
    using Row = std::vector<const AbilityEntity*>;
    void Show(Object& hud, Row& row, AbilityStyle style);

    Row attacks, others;
};
