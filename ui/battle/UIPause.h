#pragma once
#include "engine/Hold.h"
#include "panels/UIToggleButton.h"
#include "panels/UIView.h"

// Stops the battle until the player comes back to it, leaves it or begins it anew.
class UIPause : public UIBackableView {
public:
    UIToggleButton *btnMusic = nullptr, *btnSound = nullptr;
    Object* btnReplay = nullptr;
    FIELDS_AFTER(UIBackableView, btnMusic, btnSound, btnReplay)
    ACTIONS(ToggleMusic, ToggleSound, Home, Replay)

    void Show() override;
    void Hide() override;
    void ToggleMusic();
    void ToggleSound();
    void Home();
    void Replay();

private:
    void ShowSwitches();
    // The panel makes room for the question; the battle stands still meanwhile.
    void Ask(const std::string& what, std::function<void()> yes);

    Hold pause;
};
