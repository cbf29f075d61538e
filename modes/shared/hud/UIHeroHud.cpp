#include "modes/shared/hud/UIHeroHud.h"

#include "battle/fighters/Player.h"
#include "content/battle/LevelUp.h"

COMPONENT(UIHeroHud)

void UIHeroHud::Update() {
    const Player* player = Player::S();
    if (!player) return;
    bool isNewLevel = std::exchange(level, player->Level) != player->Level;
    if (std::exchange(progress, player->Progress) == player->Progress && !isNewLevel) return;
    txtLevel->Set(std::to_string(level + 1));
    pgLevel->Set(float(std::max(0, progress)), float(Base::LevelUp[level].Exp), !isNewLevel);
}
