#include "ui/battle/hud/UILevelHud.h"

#include "battle/fighters/Player.h"
#include "battle/items/SpecialAbilityZB.h"

void UILevelHud::OnWake() {
    Listen(On::SpawnBoss, &UILevelHud::OnBossSpawned);
    content->SetActive(!SpecialAbilityZB::AreSpecialItemsEnabled());
}

void UILevelHud::Update() {
    Player* player = GetPlayer();
    if (!player || !IsActive()) return;
    const int level = player->Level, experience = player->Progress;
    const bool isNewLevel = level != shownLevel;
    const bool isNewExperience = experience != shownExperience;
    if (!isNewLevel && !isNewExperience) return;
    shownLevel = level;
    shownExperience = experience;
    txtLevel->SetTerm("Lv {0}", {level + 1});
    const bool isBarAnimated = !isNewLevel;  // at a new level, the bar starts again without an animation
    pgLevel->SetValue(float(experience), float(player->GetExpForNextLevel()), isBarAnimated);
}

COMPONENT(UILevelHud);
