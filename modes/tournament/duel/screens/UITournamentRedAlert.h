#pragma once
#include "engine/world/Tween.h"
#include "panels/UIView.h"

// An alarm when the time of a round is up: the edges of the screen flash red, and a siren plays.
class UITournamentRedAlert : public UIView {
public:
    void Show() override;
    void Hide() override;

protected:
    void OnWake() override;

private:
    Tween flickering;
};
