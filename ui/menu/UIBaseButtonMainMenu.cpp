#include "ui/menu/UIBaseButtonMainMenu.h"

#include "framework/Texts.h"
#include "panels/UISceneLoader.h"

void UIBaseButtonMainMenu::CheckShowButton() { Owner().SetActive(IsEnable()); }

void UIBaseButtonMainMenu::OnClicked() { OpenPanel(opens); }

std::string UIBaseButtonMainMenu::FormatRemainingTime(TimeSpan remainingTime) const {
    return MathExtension::Show(remainingTime);
}

void UIBaseButtonMainMenu::UpdateCountdown() {
    const std::optional<TimeSpan> remainingTime = GetRemainingTime();
    const std::string text = remainingTime ? FormatRemainingTime(*remainingTime) : "";
    clock->SetActive(!text.empty());
    txtTime->SetText(text);
}

Routine UIBaseButtonMainMenu::UpdateEverySecond() {
    while (IsEnable()) {
        OnSecondElapsed();
        if (clock) UpdateCountdown();
        co_await Seconds(1);
    }
    Owner().SetActive(false);
}

COMPONENT(UIBaseButtonMainMenu);
