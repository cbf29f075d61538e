#pragma once
#include "engine/world/Tween.h"
#include "panels/UIView.h"

// The round's time is up: the borders of the screen flicker red, and a siren wails.
class UITournamentRedAlert : public UIView {
public:
    void Show() override;
    void Hide() override;

protected:
    void OnWake() override;

private:
    Tween flickering;
};
