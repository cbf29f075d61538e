#pragma once
#include <stdexcept>

#include "panels/UIView.h"

// The root of a scene's screens. It owns the back key's entries and hands them to every panel below it. Panels begin
// hidden.
class SceneRoot : public Component {
public:
    ::AndroidBackButton AndroidBackButton;

    // The root of the current scene; nothing while there is none.
    static SceneRoot* Current();
    // Hands the back key to the panels on that object and below it, and hides them: for those that were made later.
    void AddBackableViews(Object& made);

protected:
    void OnWake() override;
    void Update() override { AndroidBackButton.Update(); }

private:
    void OnAdOpen() { adRuns = AndroidBackButton.TurnOff(); }
    void OnAdClose() { adRuns = {}; }

    Hold adRuns;  // the back key must not reach what lies below an ad
};

// The current scene's panel of that class, which hangs directly below its root; nothing if it has none.
template <class T>
T* FindPanel() {
    SceneRoot* root = SceneRoot::Current();
    if (!root) return nullptr;
    for (auto& child : root->Owner().Children())
        if (T* panel = child->Get<T>()) return panel;
    return nullptr;
}

// The same for who knows that it is there: Panel<UIConfirm>().OnShow(…).
template <class T>
T& Panel() {
    T* panel = FindPanel<T>();
    if (!panel)
        throw std::logic_error("This scene has no " + ComponentTypeOf<T>().Name +
                               (SceneRoot::Current() ? "" : ", as its screen is no SceneRoot"));
    return *panel;
}
