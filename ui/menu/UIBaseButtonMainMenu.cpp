#include "ui/menu/UIBaseButtonMainMenu.h"

#include "panels/UISceneLoader.h"

void UIBaseButtonMainMenu::CheckShowButton() { Owner().SetActive(IsEnable()); }

void UIBaseButtonMainMenu::OnClicked() { UISceneLoader::S().LoadUI(opens); }

void UIBaseButtonMainMenu::UpdateCountdown() {
    std::string timeLeft = GetCountdownText();
    clock->SetActive(!timeLeft.empty());
    txtTime->SetText(timeLeft);
}

Routine UIBaseButtonMainMenu::UpdateEverySecond() {
    for (; IsEnable(); co_await Seconds(1)) {
        OnSecond();
        if (clock) UpdateCountdown();
    }
    Owner().SetActive(false);
}

COMPONENT(UIBaseButtonMainMenu)
