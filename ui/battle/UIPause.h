#pragma once
#include "engine/base/Hold.h"
#include "panels/UIView.h"
#include "ui/battle/LearntList.h"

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

private:
    // The panel makes room for the question; the battle stands still meanwhile.
    void Ask(const std::string& what, std::function<void()> yes);

    Hold pause;
};
