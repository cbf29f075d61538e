#pragma once
#include "engine/screen/Text.h"
#include "engine/world/Template.h"

// One of the duels before the first rank: won, lost, or still to be played.
class UITournament_Finish_BattleItem : public Component {
public:
    Object *toggleOn = nullptr, *toggleOff = nullptr;
    FIELDS(toggleOn, toggleOff)
};

// How far the player is on his way to a rank.
class UITournament_NoRankView : public Component {
public:
    Text* txtBattle = nullptr;
    const Template* battleItemPrefab = nullptr;
    Object* battleItemRoot = nullptr;
    FIELDS(txtBattle, battleItemPrefab, battleItemRoot)

    void SetView();
    // Says how many duels are left.
    static std::string GetRemainingDuelsText();
};
