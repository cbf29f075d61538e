#include "ui/battle/hud/UIMainGameNode.h"

COMPONENT(UIMainGameNode);

void UIMainGameNode::Set(const std::string& number, bool hasBoss) {
    txtNumber->SetText(number);
    objBoss->SetActive(hasBoss);
}

void UIMainGameNode::UpdateStatus(int level, int currentLevel) {
    objLock->SetActive(level > currentLevel);
    objActive->SetActive(level == currentLevel);
    objTick->SetActive(level < currentLevel);
    txtNumber->Owner().SetActive(level >= currentLevel);
}
