#include "modes/shared/freeforall/SlotLobby.h"

#include "modes/shared/PlayerName.h"
#include "save/player/Hero.h"

COMPONENT(SlotLobby);

void SlotLobby::SetTaken(bool isTaken) {
    txtWaiting->SetActive(!isTaken);
    card->Owner().SetActive(isTaken);
}

void SlotLobby::ShowPlayer() {
    SetTaken(true);
    card->Set({.Name = GetPlayerName(),
               .Power = Save::Hero.Power,
               .SkinId = Save::Hero.Skin,
               .PetId = Save::Hero.Pet,
               .IsPlayer = true});
}

void SlotLobby::ShowBot(const HeroPvpData& bot) {
    SetTaken(true);
    card->Set({.Name = bot.Name,
               .Power = uint64_t(bot.PowerRange),
               .SkinId = bot.IdHero,
               .PetId = bot.IdPet,
               .IsPlayer = false});
}
