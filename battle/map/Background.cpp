#include "battle/map/Background.h"

#include "engine/view/Camera.h"

COMPONENT(Background)

void Background::LateUpdate() {
    Camera* camera = Camera::S();
    if (!camera) return;
    Point to = camera->Owner().WorldPosition(), at = Owner().WorldPosition();
    Owner().SetWorldPosition({OnlyVertical ? at.X : to.X, OnlyHorizontal ? at.Y : to.Y});
}
