#include "ui/menu/UIMainMenu.h"

#include "engine/App.h"
#include "engine/Pool.h"
#include "engine/screen/Image.h"
#include "framework/Constant.h"
#include "panels/UISceneLoader.h"
#include "save/MissionManager.h"
#include "save/Tuning.h"
#include "save/player/User.h"
#include "save/run/Zone.h"
#include "ui/menu/MenuGameScene.h"

void UIMainMenu::Show() {
    if (viewPort->Children().empty())
        for (int i = 0; i <= Constant::MaxZone; i++) {
            auto* image = Pool::Spawn<Image>(*emblem, *viewPort);
            image->Set("Zone/" + (i < Constant::MaxZone ? std::to_string(i) : "Soon"));
            image->Grey = i > Save::User.GetNextZone();
        }
    amountEnergyCostTxt->Set("-" + std::to_string(Tuning().EnergySystem_EnergyPerPlay));
    UIBackableView::Show();
    Select(std::min(Save::User.GetNextZone(), Constant::MaxZone - 1), 0);
}

void UIMainMenu::Select(int zone, float seconds) {
    current = std::clamp(zone, 0, Constant::MaxZone);
    bool isSoon = current == Constant::MaxZone;
    magneticScroll->ShowPage(current, seconds);
    txtName->Set(isSoon ? Tr("Coming_Soon")
                        : std::to_string(current + 1) + ". " + Tr("Zone_Name/" + std::to_string(current)));
    prevButton->SetActive(current > 0);
    nextButton->SetActive(!isSoon);
    bool isOpen = !isSoon && current <= Save::User.GetNextZone();
    btns->SetActive(isOpen);
    txt->Owner().SetActive(!isOpen && !isSoon);
    txt->Set(Tr("Complete Zone To Unlock") + " " + std::to_string(current));
}

void UIMainMenu::Play() {
    uint64_t price = Tuning().EnergySystem_EnergyPerPlay;
    if (!Save::User.HasCurrency(CurrencyType::Energy, price))
        return UISceneLoader::S().LoadUI(UISceneLoader::EnergyPopupShopUI);
    Save::User.SubtractCurrency(CurrencyType::Energy, price);
    Save::User.Save();
    Save::Zone.Clear();
    Save::Zone.SetZone(current);
    Save::Zone.Save();
    Live::Zone.SetData(Save::Zone);
    MissionManager::AddPlayBattleMission();
    MenuGameScene::S()->EnterBattle();
}

bool UIMainMenu::AndroidBackClick() {
    MenuGameScene::S()->Confirm->OnShow(ConfirmType::NoYes, "Are_You_Sure_Title", "Close_Game_Confirm", true,
                                        [] { App::Quit(); }, {});
    return false;
}

COMPONENT(UIMainMenu, UIBackableView)
