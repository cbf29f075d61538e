#include "ui/battle/hud/UIMainGameNode.h"

COMPONENT(UIMainGameNode);

void UIMainGameNode::Set(const std::string& levelNumberText, bool hasBoss) {
    txtNumber->SetText(levelNumberText);
    objBoss->SetActive(hasBoss);
}

void UIMainGameNode::UpdateStatus(int nodeLevel, int currentLevel) {
    objLock->SetActive(nodeLevel > currentLevel);
    objActive->SetActive(nodeLevel == currentLevel);
    objTick->SetActive(nodeLevel < currentLevel);
    txtNumber->Owner().SetActive(nodeLevel >= currentLevel);
}
