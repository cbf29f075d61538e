#include "ui/menu/UIBaseButtonMainMenu.h"

#include "panels/UISceneLoader.h"

void UIBaseButtonMainMenu::CheckShowButton() { Owner().SetActive(IsEnable()); }

void UIBaseButtonMainMenu::OnClicked() { UISceneLoader::S().LoadUI(opens); }

void UIBaseButtonMainMenu::ShowTime() {
    std::string left = Countdown();
    clock->SetActive(!left.empty());
    txtTime->SetText(left);
}

Routine UIBaseButtonMainMenu::KeepCurrent() {
    for (; IsEnable(); co_await Seconds(1)) {
        EverySecond();
        if (clock) ShowTime();
    }
    Owner().SetActive(false);
}

COMPONENT(UIBaseButtonMainMenu)
