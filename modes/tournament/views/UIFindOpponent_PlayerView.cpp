#include "modes/tournament/views/UIFindOpponent_PlayerView.h"

#include "modes/shared/PlayerName.h"
#include "save/player/Hero.h"

COMPONENT(UIFindOpponent_PlayerView);

namespace {
// Shows a piece of equipment in its slot, or an empty slot if `equipment` is null.
void ShowEquipment(UIEquipmentHero& slot, const EquipmentSave* equipment) {
    const bool isEmpty = !equipment;
    slot.imgFrame->Owner().SetActive(isEmpty);
    slot.item->Owner().SetActive(!isEmpty);
    if (!isEmpty) slot.item->Set(*equipment);
}
}  // namespace

void UIFindOpponent_PlayerView::ShowPlayer() {
    const HeroSave& playerHero = Save::Hero;
    ShowFighter(GetPlayerName(), playerHero.Power, playerHero.Skin, playerHero.Pet);
    for (size_t i = 0; i < slots.size(); i++)
        ShowEquipment(*slots[i], playerHero.FindEquippedItem(Matchmaking::Slots[i]));
}

void UIFindOpponent_PlayerView::ShowOpponent(const Matchmaking::Opponent& opponent) {
    const HeroPvpData& opponentHero = opponent.Hero;
    ShowFighter(opponentHero.Name, uint64_t(opponentHero.PowerRange), opponentHero.IdHero, opponentHero.IdPet);
    for (size_t i = 0; i < slots.size(); i++) ShowEquipment(*slots[i], &opponent.Gear[i]);
}

void UIFindOpponent_PlayerView::ShowFighter(const std::string& name, uint64_t power, int heroId, int petId) {
    constexpr int noPet = -1;
    const bool hasPet = petId != noPet;
    txtName->SetText(name);
    txtPower->SetText(std::to_string(power));
    hero->puppet = Figure::Find(Format("Attacker/{0}", heroId));
    pet->Owner().SetActive(hasPet);
    if (hasPet) pet->puppet = Figure::Find(Format("Pet/{0}", petId));
    Owner().SetActive(true);
    hero->PlayLooping("Idle");
    if (hasPet) pet->PlayLooping("Idle");
}
