#include "modes/shared/SideBattle.h"
#include "modes/shared/SideScene.h"
#include "panels/dialogs/UIConfirm.h"

namespace {
// The screens of the boss hunt. Instead of the pause panel, a dialog asks whether to leave without a reward.
class DailyBossGameScene : public SideScene {
    void OpenPausePanel() override {
        pause = BattleRules::GetCurrent().PauseGameTime();
        On::PauseAudioGame.Post();
        GetPanel<UIConfirm>().Ask(
            GreenYesButton, "DailyBoss/UIPause_Title", "DailyBoss/UIPause_Desc", [this] { Surrender(); },
            [this] { Resume(); });
    }

    void Surrender() {
        Resume();
        On::Surrender.Post();
    }

    void OnWake() override {
        SideScene::OnWake();
        Listen(On::DailyBossEndGame, &DailyBossGameScene::Resume);
    }

    // Returns false until the fight against the first boss starts, so that the player cannot pause before it.
    bool IsTopmostScreen() const override {
        return SideScene::IsTopmostScreen() && SideBattle::GetCurrent()->GetClock().IsRunning();
    }

    void Resume() {
        if (!pause) return;
        Run(BattleRules::GetCurrent().WaitForPlayer());
        pause.Release();
        On::ResumeAudioGame.Post();
    }

    ScopedHold pause;
};
COMPONENT(DailyBossGameScene, SideScene);
}  // namespace
