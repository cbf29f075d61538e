#include "modes/shared/HeroWaiting.h"

COMPONENT(HeroWaiting);

namespace {
void PlayIdle(Puppet& character, const std::string& figureName) {
    character.puppet = Figure::Find(figureName);
    character.PlayLooping("Idle");
}
}  // namespace

void HeroWaiting::Set(const HeroInfo& hero) {
    constexpr Color green{.137f, 1, .055f}, white{1, 1, 1};
    txtName->SetText(hero.Name);
    txtName->Tint = hero.IsPlayer ? green : white;
    txtPower->SetText(std::to_string(hero.Power));
    PlayIdle(*sg, "Hero/" + std::to_string(hero.SkinId));
    ShowPet(hero.PetId);
}

void HeroWaiting::ShowPet(int petId) {
    const bool hasPet = petId >= 0;
    sgPet->Owner().SetActive(hasPet);
    if (hasPet) PlayIdle(*sgPet, "Pet/" + std::to_string(petId));
}
