#include "battle/map/Background.h"

#include "engine/view/Camera.h"

COMPONENT(Background);

void Background::LateUpdate() {
    const Camera* camera = Camera::GetCurrent();
    if (!camera) return;
    const Point cameraPosition = camera->Owner().WorldPosition();
    Point position = Owner().WorldPosition();
    if (!OnlyVertical) position.X = cameraPosition.X;
    if (!OnlyHorizontal) position.Y = cameraPosition.Y;
    Owner().SetWorldPosition(position);
}
