#include "battle/map/Background.h"

#include "engine/view/Camera.h"

COMPONENT(Background)

void Background::LateUpdate() {
    Camera* camera = Camera::GetCurrent();
    if (!camera) return;
    Point cameraPosition = camera->Owner().WorldPosition(), position = Owner().WorldPosition();
    Owner().SetWorldPosition(
        {OnlyVertical ? position.X : cameraPosition.X, OnlyHorizontal ? position.Y : cameraPosition.Y});
}
