#include "modes/shared/freeforall/RankTimeUp.h"

#include "battle/fighters/Hero.h"

COMPONENT(RankTimeUp)

std::string ShortenName(const std::string& name, int maxLength) {
    for (size_t i = 0; i < name.size(); i++) {
        bool startsCharacter = (name[i] & 0xC0) != 0x80;  // false for continuation bytes of UTF-8
        if (startsCharacter && maxLength-- == 0) return name.substr(0, i) + "...";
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
