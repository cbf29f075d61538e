#include "ui/battle/hud/UIPlayerIndicator.h"

#include "battle/fighters/Player.h"

void UIPlayerIndicator::LateUpdate() {
    const Player& player = *GetPlayer();
    Direction direction = player.SteerDirection;
    ring->SetActive(!player.IsDead());
    icon->SetActive(ring->IsSelfActive() && direction);
    icon->Position = Point() + direction * radius;
    icon->Rotation = direction.AngleDegrees();
}

COMPONENT(UIPlayerIndicator);
