#pragma once
#include "engine/world/Object.h"

// An arrow that points from the player to the most recent target that still exists. Hidden if there is no target.
class Arrow : public Component {
public:
    Object* content = nullptr;  // points to the right when not rotated
    FIELDS(content)

    void Follow(Object& target) {
        UnFollow(target);
        targets.push_back(&target);
    }
    void UnFollow(Object& target);

protected:
    void LateUpdate() override;

private:
    std::vector<Ref<Object>> targets;
};
