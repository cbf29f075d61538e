#include "modes/tournament/views/UIFindOpponent_PlayerView.h"

#include "modes/shared/PlayerName.h"
#include "save/player/Hero.h"

COMPONENT(UIFindOpponent_PlayerView)

namespace {
// Shows an item in its slot, or an empty slot if `piece` is null.
void ShowItem(UIEquipmentHero& slot, const EquipmentSave* piece) {
    slot.imgFrame->Owner().SetActive(!piece);
    slot.item->Owner().SetActive(piece);
    if (piece) slot.item->Set(*piece);
}
}  // namespace

void UIFindOpponent_PlayerView::ShowPlayer() {
    const HeroSave& playerHero = Save::Hero;
    ShowFighter(GetPlayerName(), playerHero.Power, playerHero.Skin, playerHero.Pet);
    for (size_t i = 0; i < slots.size(); i++) ShowItem(*slots[i], playerHero.FindEquippedItem(Matchmaking::Slots[i]));
}

void UIFindOpponent_PlayerView::ShowOpponent(const Matchmaking::Opponent& opponent) {
    const HeroPvpData& data = opponent.Hero;
    ShowFighter(data.Name, uint64_t(data.PowerRange), data.IdHero, data.IdPet);
    for (size_t i = 0; i < slots.size(); i++) ShowItem(*slots[i], &opponent.Gear[i]);
}

void UIFindOpponent_PlayerView::ShowFighter(const std::string& name, uint64_t power, int heroId, int petId) {
    txtName->SetText(name);
    txtPower->SetText(std::to_string(power));
    hero->puppet = Figure::Find(Format("Hero/{0}", heroId));
    bool hasPet = petId != -1;
    pet->Owner().SetActive(hasPet);
    if (hasPet) pet->puppet = Figure::Find(Format("Pet/{0}", petId));
    Owner().SetActive(true);
    hero->PlayLooping("Idle");
    if (hasPet) pet->PlayLooping("Idle");
}
