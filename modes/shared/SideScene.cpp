#include "modes/shared/SideScene.h"

#include "modes/shared/SideBattle.h"
#include "panels/dialogs/UIConfirm.h"
#include "ui/battle/UIPause.h"

COMPONENT(SideScene, BattleScene);

SideScene* SideScene::GetCurrentSideScene() { return dynamic_cast<SideScene*>(GetCurrent()); }

bool SideScene::IsTopmostScreen() const {
    return BattleScene::IsTopmostScreen() && !SideBattle::GetCurrent()->IsOver() && !GetPanel<UIPickBatch>().IsActive();
}

void SideScene::CloseOpenDialogs() {
    if (GetPanel<UIPickBatch>().IsActive()) GetPanel<UIPickBatch>().Hide();
    if (GetPanel<UIConfirm>().IsActive()) GetPanel<UIConfirm>().Hide();
    if (GetPanel<UIPause>().IsActive()) GetPanel<UIPause>().Hide();
}
