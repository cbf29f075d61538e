#pragma once
#include "engine/view/Puppet.h"
#include "modes/tournament/season/Matchmaking.h"
#include "ui/progression/gear/UIEquipmentItem.h"

// Shows one side of a duel before it starts: name, power, hero, pet and equipment.
class UIFindOpponent_PlayerView : public Component {
public:
    Text *txtName = nullptr, *txtPower = nullptr;
    Puppet *hero = nullptr, *pet = nullptr;
    std::vector<UIEquipmentHero*> slots;  // in the order of Matchmaking::Slots
    FIELDS(txtName, txtPower, hero, pet, slots)

    void ShowPlayer();
    void ShowOpponent(const Matchmaking::Opponent& opponent);

private:
    void ShowFighter(const std::string& name, uint64_t power, int heroId, int petId);
};
