#include "battle/fight/BattleRules.h"

#include "battle/enemies/Enemy.h"
#include "battle/fighters/Player.h"
#include "save/player/Hero.h"

namespace {
Ref<BattleRules> current;
}

BattleRules& BattleRules::S() {
    static BattleRules campaign;
    return current ? *current : campaign;
}

void BattleRules::OnWake() { current = this; }

Point BattleRules::TargetOf(const Enemy& enemy) {
    Player* player = Player::S();
    return player ? player->AimOf(enemy).WorldPosition() : Point();
}

int BattleRules::PlayerSkin() { return Save::Hero.Skin; }
COMPONENT(BattleRules)
