#include "battle/map/Arrow.h"

COMPONENT(Arrow)

void Arrow::UnFollow(Object& target) {
    std::erase_if(targets, [&](auto& t) { return t.Get() == &target; });
}

void Arrow::LateUpdate() {
    std::erase_if(targets, [](auto& t) { return !t; });
    Point goal = targets.empty() ? Point() : targets.back()->WorldPosition();
    content->SetActive(!targets.empty());
    content->Rotation = (goal - Owner().WorldPosition()).AngleDegrees();
}
