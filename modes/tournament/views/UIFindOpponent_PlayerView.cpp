#include "modes/tournament/views/UIFindOpponent_PlayerView.h"

#include "modes/shared/PlayerName.h"
#include "save/player/Hero.h"

COMPONENT(UIFindOpponent_PlayerView)

namespace {
// Shows an item in its slot, or the empty frame if `piece` is null.
void Wear(UIEquipmentHero& slot, const EquipmentSave* piece) {
    slot.imgFrame->Owner().SetActive(!piece);
    slot.item->Owner().SetActive(piece);
    if (piece) slot.item->Set(*piece);
}
}  // namespace

void UIFindOpponent_PlayerView::ShowPlayer() {
    const HeroSave& own = Save::Hero;
    ShowFighter(GetPlayerName(), own.Power, own.Skin, own.Pet);
    for (size_t i = 0; i < slots.size(); i++) Wear(*slots[i], own.FindWorn(Matchmaking::Slots[i]));
}

void UIFindOpponent_PlayerView::Show(const Matchmaking::Opponent& opponent) {
    const HeroPvpData& who = opponent.Hero;
    ShowFighter(who.Name, uint64_t(who.PowerRange), who.IdHero, who.IdPet);
    for (size_t i = 0; i < slots.size(); i++) Wear(*slots[i], &opponent.Gear[i]);
}

void UIFindOpponent_PlayerView::ShowFighter(const std::string& name, uint64_t power, int heroId, int petId) {
    txtName->SetText(name);
    txtPower->SetText(std::to_string(power));
    hero->puppet = Figure::Find(Format("Hero/{0}", heroId));
    pet->Owner().SetActive(petId != -1);
    if (petId != -1) pet->puppet = Figure::Find(Format("Pet/{0}", petId));
    Owner().SetActive(true);
    hero->Play("Idle", true);
    if (petId != -1) pet->Play("Idle", true);
}
