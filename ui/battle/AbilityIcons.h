#pragma once
#include "content/battle/Ability.h"
#include "engine/Template.h"
#include "engine/Tween.h"
#include "engine/screen/Image.h"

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
    // One that can rise for ever has no stars.
    void Set(int level, int max, bool hint);
};

// The attacks that an ability lifts to their ultimate.
class SupportUltimateAbilityHUD : public Component {
public:
    const Template* supremeItemPrefab = nullptr;
    FIELDS(supremeItemPrefab)

    void Show(const std::vector<const AbilityEntity*>& lifted);
};

// What the player has learnt in this run, and how much room is left.
class UltimateAbilityManager : public Component {
public:
    Object *attackHud = nullptr, *defenseHud = nullptr;
    FIELDS(attackHud, defenseHud)

    void Show();

private:
    void Show(Object& row, AbilityStyle style);
};
