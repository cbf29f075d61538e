#pragma once
#include "engine/Object.h"

// Points from the player to something out of sight: a portal, a boss. Of several targets it takes the last one that is
// still there; without any, what is seen of it is hidden.
class Arrow : public Component {
public:
    Object* content = nullptr;  // looks to the right
    FIELDS(content)

    void Follow(Object& target) { UnFollow(target), targets.push_back(&target); }
    void UnFollow(Object& target);

protected:
    void LateUpdate() override;

private:
    std::vector<Ref<Object>> targets;
};
