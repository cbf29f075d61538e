#include "ui/battle/hud/SteeringHint.h"

#include "engine/Window.h"
#include "engine/base/Time.h"
#include "framework/Events.h"
#include "save/player/User.h"
#include "ui/battle/hud/UIMainGame.h"

COMPONENT(SteeringHint);

void SteeringHint::OnWake() {
    content->SetActive(false);
    keys->SetActive(Window::HasPhysicalKeyboard());
    if (!Save::User.HasCompletedZone(0)) Listen(On::RecognizePlayerInput, &SteeringHint::OnSteeringChanged);
}

void SteeringHint::OnSteeringChanged(bool isSteering) {
    if (isSteering) {
        content->SetActive(false);
        StopListening(On::RecognizePlayerInput);
    } else {
        content->SetActive(Owner().FindComponentInParents<UIMainGame>()->IsMissionVisible());
        MoveThumbInCircle();
    }
}

void SteeringHint::MoveThumbInCircle() {
    constexpr float radius = 70;  // pixels
    constexpr float degreesPerSecond = 150;
    thumb->Position = Point() + Direction::FromDegrees(float(Time::Now()) * degreesPerSecond) * radius;
}
