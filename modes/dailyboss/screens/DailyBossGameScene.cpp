#include "modes/shared/SideBattle.h"
#include "modes/shared/SideScene.h"
#include "panels/dialogs/UIConfirm.h"

namespace {
// The screens of the boss hunt. Its pause is a question: leave with nothing, or go on.
class DailyBossGameScene : public SideScene {
    void OpenPausePanel() override {
        pause = BattleRules::S().PauseGameTime();
        On::PauseAudioGame.Post();
        auto leave = [this] {
            Resume();
            On::Surrender.Post();
        };
        GetPanel<UIConfirm>().OnShow(ConfirmType::NoYes, "DailyBoss/UIPause_Title", "DailyBoss/UIPause_Desc", true,
                                     leave, [this] { Resume(); });
    }

    void OnWake() override {
        SideScene::OnWake();
        Listen(On::DailyBossEndGame, &DailyBossGameScene::Resume);
    }

    // The clock starts when the first boss has been introduced.
    bool IsUnobstructed() const override {
        return SideScene::IsUnobstructed() && SideBattle::S()->GetClock().IsRunning();
    }

    void Resume() {
        if (!pause) return;
        pause.Release();
        On::ResumeAudioGame.Post();
    }

    Hold pause;
};
COMPONENT(DailyBossGameScene, SideScene)
}  // namespace
