#include "battle/Arrow.h"

#include "engine/Camera.h"

COMPONENT(Arrow)

void Arrow::UnFollow(Object& target) {
    std::erase_if(targets, [&](auto& t) { return t.Get() == &target; });
}

void Arrow::LateUpdate() {
    std::erase_if(targets, [](auto& t) { return !t; });
    Point goal = targets.empty() ? Point() : targets.back()->WorldPosition();
    content->SetActive(!targets.empty() && !Camera::S()->Seen().Has(goal));
    content->Rotation = (goal - Owner().WorldPosition()).Degrees();
}
