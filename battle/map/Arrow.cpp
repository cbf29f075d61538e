/*
 * Points an arrow at the last target in its list that still exists, and hides the content without
 * one.
 */
#include "battle/map/Arrow.h"

COMPONENT(Arrow);

void Arrow::UnFollow(Object& target) {
    std::erase_if(targets, [&](const Ref<Object>& other) { return other.Get() == &target; });
}

void Arrow::LateUpdate() {
    // Destroyed targets must go first, because back() is dereferenced below.
    std::erase_if(targets, [](const Ref<Object>& target) { return !target; });
    content->SetActive(!targets.empty());
    if (targets.empty()) return;
    const Object& latestTarget = *targets.back();
    content->Rotation = (latestTarget.WorldPosition() - Owner().WorldPosition()).AngleDegrees();
}
