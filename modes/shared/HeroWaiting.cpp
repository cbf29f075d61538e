#include "modes/shared/HeroWaiting.h"

COMPONENT(HeroWaiting);

namespace {
void PlayIdle(Puppet& character, const std::string& figureName) {
    character.puppet = Figure::Find(figureName);
    character.PlayLooping("Idle");
}
}  // namespace

void HeroWaiting::Set(const std::string& name, uint64_t power, int skinId, int petId, bool isPlayer) {
    constexpr Color green{.137f, 1, .055f}, white{1, 1, 1};
    const bool hasPet = petId >= 0;
    txtName->SetText(name);
    txtName->Tint = isPlayer ? green : white;
    txtPower->SetText(std::to_string(power));
    PlayIdle(*sg, "Hero/" + std::to_string(skinId));
    sgPet->Owner().SetActive(hasPet);
    if (hasPet) PlayIdle(*sgPet, "Pet/" + std::to_string(petId));
}
