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
    if (!player || !IsActive()) return;
    const bool isNewLevel = level != player->Level;
    if (!isNewLevel && progress == player->Progress) return;
    level = player->Level;
    progress = player->Progress;
    txtLevel->SetTerm("Lv {0}", {level + 1});
    pgLevel->SetValue(float(progress), float(player->GetExpForNextLevel()), !isNewLevel);
}

COMPONENT(UILevelHud);
