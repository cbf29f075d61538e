#include "panels/SceneRoot.h"

COMPONENT(SceneRoot)

namespace {
Ref<SceneRoot> current;
}  // namespace

SceneRoot* SceneRoot::Current() { return current; }

void SceneRoot::OnWake() {
    current = this;
    for (auto* panel : Owner().AllBelow<UIBackableView>()) AddBackableView(*panel);
}
