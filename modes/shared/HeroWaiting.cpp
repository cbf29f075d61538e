#include "modes/shared/HeroWaiting.h"

COMPONENT(HeroWaiting)

namespace {
void PlayIdle(Puppet& character, const std::string& figureName) {
    character.puppet = Figure::Find(figureName);
    character.PlayLooping("Idle");
}
}  // namespace

void HeroWaiting::Set(const std::string& name, uint64_t power, int skinId, int petId, bool isPlayer) {
    constexpr Color ownGreen{.137f, 1, .055f}, white{1, 1, 1};
    txtName->SetText(name);
    txtName->Tint = isPlayer ? ownGreen : white;
    txtPower->SetText(std::to_string(power));
    PlayIdle(*sg, "Hero/" + std::to_string(skinId));
    sgPet->Owner().SetActive(petId >= 0);
    if (petId >= 0) PlayIdle(*sgPet, "Pet/" + std::to_string(petId));
}
