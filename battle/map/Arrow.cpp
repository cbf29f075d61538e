#include "battle/map/Arrow.h"

#include "engine/view/Camera.h"

COMPONENT(Arrow)

void Arrow::UnFollow(Object& target) {
    std::erase_if(targets, [&](auto& t) { return t.Get() == &target; });
}

void Arrow::LateUpdate() {
    std::erase_if(targets, [](auto& t) { return !t; });
    Point goal = targets.empty() ? Point() : targets.back()->WorldPosition();
    bool isSeen = Camera::S() && Camera::S()->Seen().Has(goal);
    content->SetActive(!targets.empty() && !isSeen);
    content->Rotation = (goal - Owner().WorldPosition()).Degrees();
}
