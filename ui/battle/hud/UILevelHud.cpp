#include "ui/battle/hud/UILevelHud.h"

#include "battle/fighters/Player.h"
#include "battle/items/SpecialAbilityZB.h"

void UILevelHud::OnWake() {
    Listen(On::SpawnBoss, &UILevelHud::OnBossSpawned);
    Listen(On::NextLevel, &UILevelHud::UpdateVisibility);
    UpdateVisibility();
}

void UILevelHud::UpdateVisibility() { content->SetActive(!SpecialAbilityZB::AreItemsEnabled()); }

void UILevelHud::Update() {
    Player* player = Player::S();
    if (!player || !IsActive() || (player->Level == level && player->Progress == progress)) return;
    bool isNewLevel = level != player->Level;
    level = player->Level;
    progress = player->Progress;
    txtLevel->SetTerm("Lv {0}", {level + 1});
    pgLevel->SetValue(float(progress), float(player->GetExpForNextLevel()), !isNewLevel);
}

COMPONENT(UILevelHud)
