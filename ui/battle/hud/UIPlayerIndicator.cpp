#include "ui/battle/hud/UIPlayerIndicator.h"

#include "battle/fighters/Player.h"

void UIPlayerIndicator::LateUpdate() {
    const Player& player = *Player::S();
    Direction way = player.SteerDirection;
    ring->SetActive(player.content->IsSelfActive());
    icon->SetActive(ring->IsSelfActive() && way);
    icon->Position = Point() + way * radius;
    icon->Rotation = way.AngleDegrees();
}

COMPONENT(UIPlayerIndicator)
