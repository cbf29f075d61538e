#include "modes/shared/freeforall/RankTimeUp.h"

#include "battle/fighters/Hero.h"

COMPONENT(RankTimeUp);

namespace {
// Whether a byte of a UTF-8 text is the first byte of a character.
bool StartsCharacter(char byte) {
    constexpr int typeMask = 0xC0, continuationByte = 0x80;
    return (byte & typeMask) != continuationByte;
}
}  // namespace

std::string ShortenName(const std::string& name, int maxLength) {
    int characterCount = 0;
    for (size_t i = 0; i < name.size(); i++) {
        if (!StartsCharacter(name[i])) continue;
        if (characterCount == maxLength) return name.substr(0, i) + "...";
        characterCount++;
    }
    return name;
}

void RankTimeUp::Set(const Hero& hero, Color nameColor) {
    imgAvatar->SetPicture("AvatarSkin/" + std::to_string(hero.Skin));
    txtName->SetText(Letters > 0 ? ShortenName(hero.Name, Letters) : hero.Name);
    txtName->Tint = nameColor;
    objOwn->SetActive(hero.IsPlayer);
    UpdateScore(hero);
}

void RankTimeUp::UpdateScore(const Hero& hero) {
    place->SetRank(hero.Top);
    txtPoint->SetText(std::to_string(hero.Points));
    if (objTitan) objTitan->SetActive(hero.IsTitan);
}
