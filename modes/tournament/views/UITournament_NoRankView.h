#pragma once
#include "engine/screen/Text.h"
#include "engine/world/Template.h"

// Shows the result of one of the duels that lead to the first rank.
class UITournament_Finish_BattleItem : public Component {
public:
    Object *toggleOn = nullptr, *toggleOff = nullptr;
    FIELDS(toggleOn, toggleOff)
};

// Shows the results of the duels that the player needs for the first rank.
class UITournament_NoRankView : public Component {
public:
    Text* txtBattle = nullptr;
    const Template* battleItemPrefab = nullptr;
    Object* battleItemRoot = nullptr;
    FIELDS(txtBattle, battleItemPrefab, battleItemRoot)

    void SetView();
    // Returns a text with the number of remaining duels.
    static std::string GetRemainingDuelsText();
};
