#include "panels/SceneRoot.h"

COMPONENT(SceneRoot)

namespace {
Ref<SceneRoot> current;
}  // namespace

SceneRoot* SceneRoot::Current() { return current; }

void SceneRoot::AddBackableView(UIBackableView& panel) {
    panel.SetAndroidBackButton(AndroidBackButton);
    if (panel.content && !panel.IsActive) panel.content->SetActive(false);
}

void SceneRoot::OnWake() {
    current = this;
    for (auto* panel : Owner().AllBelow<UIBackableView>()) AddBackableView(*panel);
}
