#include "ui/battle/ScreenEffects.h"

#include "battle/Factory.h"
#include "engine/screen/Box.h"
#include "save/Tuning.h"

void UIRedFlash::OnWake() {
    content->SetActive(false);
    Listen(On::HitHero, &UIRedFlash::OnHitHero);
}

void UIRedFlash::OnHitHero() {
    flashing.Kill();
    flashing = Run(Flash());
}

Routine UIRedFlash::Flash() {
    content->SetActive(true);
    co_await Seconds(Tuning().ExitRedFlash);
    content->SetActive(false);
}

void UIFreeze::Update() { content->SetActive(Factory::S() && Factory::S()->IsFreezing()); }

void UINuclear::OnWake() {
    content->SetActive(false);
    Listen(On::StartNuclear, &UINuclear::OnStartNuclear);
}

void UINuclear::OnStartNuclear() {
    content->SetActive(true);
    Animate(*content, {.Seconds = fxLiveTime}, [this](float t) { content->Get<Box>()->Alpha = 1 - t; }).Then([this] {
        content->SetActive(false);
    });
}

COMPONENT(UIRedFlash)
COMPONENT(UIFreeze)
COMPONENT(UINuclear)
