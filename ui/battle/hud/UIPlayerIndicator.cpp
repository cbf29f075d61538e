#include "ui/battle/hud/UIPlayerIndicator.h"

#include "battle/fighters/Player.h"

void UIPlayerIndicator::LateUpdate() {
    const Player& player = *Player::S();
    Direction way = player.Steered;
    ring->SetActive(player.content->IsOn());
    icon->SetActive(ring->IsOn() && way);
    icon->Position = Point() + way * radius;
    icon->Rotation = way.Degrees();
}

COMPONENT(UIPlayerIndicator)
