#pragma once
#include "engine/screen/Joystick.h"
#include "framework/Events.h"
#include "panels/SceneRoot.h"

// The screens of a battle, above the map. What the stick says is what the hero does.
class MainGameScene : public SceneRoot {
public:
    Joystick* joystick = nullptr;
    FIELDS(joystick)

protected:
    void OnWake() override;
    void Update() override;

private:
    // The first zone begins at once: a new player learns by playing.
    void OnInitGame() { On::RunGame.Post(); }
};
