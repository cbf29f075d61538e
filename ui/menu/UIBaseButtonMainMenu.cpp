#include "ui/menu/UIBaseButtonMainMenu.h"

#include "panels/UISceneLoader.h"

void UIBaseButtonMainMenu::CheckShowButton() { Owner().SetActive(IsEnable()); }

void UIBaseButtonMainMenu::OnClicked() { OpenPanel(opens); }

void UIBaseButtonMainMenu::UpdateCountdown() {
    std::string timeLeft = GetCountdownText();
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
