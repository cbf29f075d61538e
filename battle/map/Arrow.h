#pragma once
#include "engine/world/Object.h"

// Points from the player to a portal for as long as that is there. Of several targets it takes the last one
// that is still there.
class Arrow : public Component {
public:
    Object* content = nullptr;  // looks to the right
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
