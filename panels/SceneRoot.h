#pragma once
#include <stdexcept>

#include "panels/UIView.h"

// The root of a scene's screens. It owns the back key's entries and hands them to every panel below it. Panels begin
// hidden.
class SceneRoot : public Component {
public:
    ::AndroidBackButton AndroidBackButton;

    // The root of the current scene; nothing while there is none.
    static SceneRoot* GetCurrent();
    // Hands the back key to the panels on that object and below it, and hides them: for those that were made later.
    void InitPanels(Object& root);

protected:
    void OnWake() override;
    void Update() override { AndroidBackButton.Update(); }

private:
    void OnAdOpen() { backButtonHold = AndroidBackButton.Disable(); }
    void OnAdClose() { backButtonHold = {}; }

    Hold backButtonHold;  // the back key must not reach what lies below an ad
};

// The current scene's panel of that class, which hangs directly below its root; nothing if it has none.
template <class T>
T* FindPanel() {
    SceneRoot* root = SceneRoot::GetCurrent();
    if (!root) return nullptr;
    for (auto& child : root->Owner().Children())
        if (T* panel = child->Get<T>()) return panel;
    return nullptr;
}

// The same for who knows that it is there: Panel<UIConfirm>().OnShow(…).
template <class T>
T& GetPanel() {
    T* panel = FindPanel<T>();
    if (!panel)
        throw std::logic_error("This scene has no " + ComponentTypeOf<T>().Name +
                               (SceneRoot::GetCurrent() ? "" : ", as its screen is no SceneRoot"));
    return *panel;
}
