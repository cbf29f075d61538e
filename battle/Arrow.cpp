#include "battle/Arrow.h"

COMPONENT(Arrow)

void Arrow::UnFollow(Object& target) {
    std::erase_if(targets, [&](auto& t) { return t.Get() == &target; });
}

void Arrow::LateUpdate() {
    std::erase_if(targets, [](auto& t) { return !t; });
    if (content->IsOn() == targets.empty()) content->SetActive(!targets.empty());
    if (!targets.empty()) content->Rotation = (targets.back()->WorldPosition() - Owner().WorldPosition()).Degrees();
}
