#pragma once
#include "engine/world/Tween.h"
#include "panels/UIView.h"

// An alarm for the end of a round's time: the edges of the screen flash red, and a siren plays.
class UITournamentRedAlert : public UIView {
public:
    void Show() override;
    void Hide() override;

protected:
    void OnWake() override;

private:
    Tween flickering;
};
