#pragma once
#include "engine/screen/Text.h"
#include "engine/world/Template.h"

// Shows the result of one placement duel. Players without a rank get their rank after several placement duels.
class UITournament_Finish_BattleItem : public Component {
public:
    Object *toggleOn = nullptr, *toggleOff = nullptr;
    FIELDS(toggleOn, toggleOff)
};

// Shows the results of the placement duels while the player has no rank.
class UITournament_NoRankView : public Component {
public:
    Text* txtBattle = nullptr;
    const Template* battleItemPrefab = nullptr;
    Object* battleItemRoot = nullptr;
    FIELDS(txtBattle, battleItemPrefab, battleItemRoot)

    void SetView();
    // Returns a text with the number of duels until the player gets a rank.
    static std::string GetRemainingDuelsText();
};
