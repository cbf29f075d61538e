#include "ui/battle/hud/UIPlayerIndicator.h"

#include "battle/fighters/Player.h"

void UIPlayerIndicator::LateUpdate() {
    Direction way = Player::S()->Steered;
    if (icon->IsOn() != bool(way)) icon->SetActive(bool(way));
    icon->Position = Point() + way * radius;
    icon->Rotation = way.Degrees();
}

COMPONENT(UIPlayerIndicator)
