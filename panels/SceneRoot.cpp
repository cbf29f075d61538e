/*
 * Keeps the scene's root reachable through a static reference, which each root overwrites when it
 * wakes, and hands its back key stack to the panels below it.
 */
#include "panels/SceneRoot.h"
#include "framework/Events.h"

COMPONENT(SceneRoot);

namespace {
Ref<SceneRoot> current;
}  // namespace

SceneRoot* SceneRoot::GetCurrent() { return current; }

void SceneRoot::InitPanels(Object& root) {
    for (auto* panel : root.FindComponentsInChildren<UIBackableView>()) {
        panel->SetAndroidBackButton(AndroidBackButton);
        // A panel that is already open keeps its content visible.
        if (panel->content && !panel->IsActive()) panel->content->SetActive(false);
    }
}

void SceneRoot::OnWake() {
    current = this;
    Listen(On::RewardedVideoAdOpen, &SceneRoot::OnAdOpen);
    Listen(On::RewardedVideoAdClose, &SceneRoot::OnAdClose);
    InitPanels(Owner());
}
