#include "ui/battle/hud/UILevelHud.h"

#include "battle/fighters/Player.h"
#include "battle/items/SpecialAbilityZB.h"

void UILevelHud::OnWake() {
    Listen(On::SpawnBoss, &UILevelHud::OnSpawnBoss);
    Listen(On::NextLevel, &UILevelHud::Show);
    Show();
}

void UILevelHud::Show() { content->SetActive(!SpecialAbilityZB::AreInUse()); }

void UILevelHud::Update() {
    Player* player = Player::S();
    if (!player || !IsActive() || (player->Level == level && player->Progress == progress)) return;
    bool isNewLevel = std::exchange(level, player->Level) != player->Level;
    progress = player->Progress;
    txtLevel->SetTerm("Lv {0}", {level + 1});
    pgLevel->SetValue(float(progress), float(player->ExpNeeded()), !isNewLevel);
}

COMPONENT(UILevelHud)
