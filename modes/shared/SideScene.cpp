#include "modes/shared/SideScene.h"

#include "modes/shared/SideBattle.h"
#include "panels/dialogs/UIConfirm.h"
#include "ui/battle/UIPause.h"

COMPONENT(SideScene, BattleScene)

SideScene* SideScene::S() { return dynamic_cast<SideScene*>(Current()); }

bool SideScene::IsFree() const {
    return BattleScene::IsFree() && !SideBattle::S()->IsOver() && !Panel<UIPickBatch>().IsActive();
}

void SideScene::CloseQuestions() {
    if (Panel<UIPickBatch>().IsActive()) Panel<UIPickBatch>().Hide();
    if (Panel<UIConfirm>().IsActive()) Panel<UIConfirm>().Hide();
    if (Panel<UIPause>().IsActive()) Panel<UIPause>().Hide();
}
