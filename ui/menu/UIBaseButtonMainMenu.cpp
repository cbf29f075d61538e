#include "ui/menu/UIBaseButtonMainMenu.h"

#include "panels/UISceneLoader.h"

void UIBaseButtonMainMenu::CheckShowButton() { Owner().SetActive(IsEnable()); }

void UIBaseButtonMainMenu::OnClicked() { OpenPanel(opens); }

// Shortens "8d 23h 59m" to "8d 23h". The panel behind the button shows the full countdown.
static std::string KeepTwoLargestUnits(const std::string& duration) {
    const size_t firstSpace = duration.find(' ');
    return firstSpace == std::string::npos ? duration : duration.substr(0, duration.find(' ', firstSpace + 1));
}

void UIBaseButtonMainMenu::UpdateCountdown() {
    const std::string timeLeft = KeepTwoLargestUnits(GetCountdownText());
    clock->SetActive(!timeLeft.empty());
    txtTime->SetText(timeLeft);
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
