#pragma once
#include "engine/base/Hold.h"
#include "panels/UIView.h"
#include "ui/battle/LearntList.h"

struct RunResult;

// Stops the battle until the player comes back to it, leaves it or begins it anew.
class UIPause : public UIBackableView {
public:
    Object* btnReplay = nullptr;
    LearntList* learntList = nullptr;
    FIELDS_AFTER(UIBackableView, btnReplay, learntList)
    ACTIONS(Home, Replay)

    void Show() override;
    void Hide() override;
    // Each asks first.
    void Home();
    void Replay();

protected:
    void OnWake() override;

private:
    // It was opened in the very step in which the run has ended.
    void OnRunOver(const RunResult&) {
        if (IsActive()) Hide();
    }
    // The panel makes room for the question; the battle stands still meanwhile.
    void AskForConfirmation(const std::string& title, const std::string& description, std::function<void()> onYes);

    Hold pause;
};
