#include "ui/battle/hud/UIMainGameNode.h"

COMPONENT(UIMainGameNode);

void UIMainGameNode::Set(const std::string& levelNumberText, bool hasBoss) {
    txtNumber->SetText(levelNumberText);
    objBoss->SetActive(hasBoss);
    if (levelNumberText.empty()) objBoss->GetComponent<Box>()->Y = 0;  // in place of the number
}

void UIMainGameNode::UpdateStatus(int nodeLevel, int currentLevel) {
    objLock->SetActive(nodeLevel > currentLevel);
    objActive->SetActive(nodeLevel == currentLevel);
    objTick->SetActive(nodeLevel < currentLevel);
    txtNumber->Owner().SetActive(nodeLevel >= currentLevel);
    constexpr float upcomingOpacity = .6f, upcomingScale = .7f;
    const bool isUpcoming = nodeLevel > currentLevel;
    txtNumber->Tint.A = isUpcoming ? upcomingOpacity : 1;
    txtNumber->Owner().Scale = isUpcoming ? Vec{upcomingScale, upcomingScale} : Vec{1, 1};
}
