#pragma once
#include "engine/base/ScopedHold.h"
#include "panels/UIView.h"
#include "ui/battle/LearntList.h"

struct RunResult;

// Pauses the battle until the player resumes, leaves or restarts it.
class UIPause : public UIBackableView {
public:
    Object* btnReplay = nullptr;
    LearntList* learntList = nullptr;
    FIELDS_AFTER(UIBackableView, btnReplay, learntList)
    ACTIONS(Home, Replay)

    void Show() override;
    // Closes the panel. The battle continues when the player is ready.
    void Hide() override;
    // Home() leaves the battle and Replay() restarts it. Both ask for confirmation first.
    void Home();
    void Replay();

protected:
    void OnWake() override;

private:
    // Closes the panel when the run ends, because the player may have paused at the same moment.
    void OnRunEnded(const RunResult&) {
        if (IsActive()) Hide();
    }
    // Closes the panel and asks for confirmation. The battle stays paused.
    void AskForConfirmation(const std::string& title, const std::string& description,
                            std::function<void()> onConfirmed);

    ScopedHold pause;
};
