#include "ui/battle/hud/SteeringHint.h"

#include "engine/Window.h"
#include "engine/base/Time.h"
#include "framework/Events.h"
#include "save/player/User.h"
#include "ui/battle/hud/UIMainGame.h"

COMPONENT(SteeringHint)

void SteeringHint::OnWake() {
    content->SetActive(false);
    keys->SetActive(Window::HasKeyboard());
    if (!Save::User.HasCompletedZone(0)) Listen(On::RecognizePlayerInput, &SteeringHint::OnSteeringChanged);
}

void SteeringHint::OnSteeringChanged(bool isSteering) {
    constexpr float radius = 70, speed = 150;  // radius in pixels, speed in degrees per second
    if (isSteering) {
        content->SetActive(false);
        return StopListening(On::RecognizePlayerInput);
    }
    content->SetActive(Owner().FindComponentInParents<UIMainGame>()->IsMissionVisible());
    thumb->Position = Point() + Direction::FromDegrees(float(Time::Now()) * speed) * radius;
}
