#include "ui/battle/hud/UIMainGameNode.h"

COMPONENT(UIMainGameNode)

void UIMainGameNode::Set(const std::string& number, bool hasBoss) {
    txtNumber->SetText(number);
    objBoss->SetActive(hasBoss);
}

void UIMainGameNode::UpdateStatus(int level, int current) {
    objLock->SetActive(level > current);
    objActive->SetActive(level == current);
    objTick->SetActive(level < current);
    txtNumber->Owner().SetActive(level >= current);
}
