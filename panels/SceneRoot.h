#pragma once
#include "panels/UIView.h"

// The root of a scene's screens. It owns the back key's entries and hands them to every panel below it. Panels begin
// hidden.
class SceneRoot : public Component {
public:
    ::AndroidBackButton AndroidBackButton;

    // The root of the current scene; nothing while there is none.
    static SceneRoot* Current();
    // For panels that were made later.
    void AddBackableView(UIBackableView& panel);

protected:
    void OnWake() override;
    void Update() override { AndroidBackButton.Update(); }
};
