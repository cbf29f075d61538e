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
    if (!Save::User.HasCompleted(0)) Listen(On::RecognizePlayerInput, &SteeringHint::OnRecognizePlayerInput);
}

void SteeringHint::OnRecognizePlayerInput(bool steers) {
    constexpr float radius = 70, speed = 150;  // radius in pixels, speed in degrees per second
    if (steers) {
        content->SetActive(false);
        return StopListening(On::RecognizePlayerInput);
    }
    content->SetActive(Owner().FindInParents<UIMainGame>()->HasShownLevelName());
    thumb->Position = Point() + Direction::FromDegrees(float(Time::Now()) * speed) * radius;
}
