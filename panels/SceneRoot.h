#pragma once
#include <stdexcept>

#include "panels/UIView.h"

// The root of a scene's screens. Owns the scene's back key stack and connects all panels below the root to it. Hides
// the panels until they are opened.
class SceneRoot : public Component {
public:
    ::AndroidBackButton AndroidBackButton;

    // Returns the root of the current scene, or nullptr.
    static SceneRoot* GetCurrent();
    // Connects the panels in `root` to the back key and hides them. Call this for panels that are created later.
    void InitPanels(Object& root);

protected:
    void OnWake() override;
    void Update() override { AndroidBackButton.Update(); }

private:
    void OnAdOpen() { backButtonHold = AndroidBackButton.Disable(); }
    void OnAdClose() { backButtonHold = {}; }

    ScopedHold backButtonHold;  // disables the back key during an ad
};

// Returns the panel of class T among the direct children of the current scene's root, or nullptr.
template <class T>
T* FindPanel() {
    SceneRoot* root = SceneRoot::GetCurrent();
    if (!root) return nullptr;
    for (auto& child : root->Owner().Children())
        if (T* panel = child->GetComponent<T>()) return panel;
    return nullptr;
}

// Returns the current scene's panel of class T, for example GetPanel<UIConfirm>().OnShow(…). Throws if the scene has no
// such panel.
template <class T>
T& GetPanel() {
    T* panel = FindPanel<T>();
    if (!panel)
        throw std::logic_error("This scene has no " + GetComponentType<T>().Name +
                               (SceneRoot::GetCurrent() ? "" : ", because it has no SceneRoot"));
    return *panel;
}
