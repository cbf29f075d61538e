#pragma once
#include "panels/SceneRoot.h"
#include "panels/UIConfirm.h"
#include "panels/UILoading.h"
#include "panels/UIReward.h"
#include "panels/UIToast.h"
#include "panels/UIWaitting.h"
#include "ui/menu/UIFixMenu.h"
#include "ui/menu/UIMainMenu.h"
#include "ui/progression/UIElvolve.h"
#include "ui/progression/UIHero.h"
#include "ui/progression/UIInforEquipment.h"
#include "ui/progression/UIInforHero.h"
#include "ui/progression/UIRevert.h"
#include "ui/shop/UIChest.h"
#include "ui/shop/UIShop.h"

// The menu between battles, with all its screens.
class MenuGameScene : public SceneRoot {
public:
    UIMainMenu* Main = nullptr;
    UIHero* Hero = nullptr;
    UIInforEquipment* InforEquipment = nullptr;
    UIResetEquipment* ResetEquipment = nullptr;
    UIRevertPet* RevertPet = nullptr;
    UIInforStatHero* StatHero = nullptr;
    UISuccessElvolve* SuccessElvolve = nullptr;
    UIShop* Shop = nullptr;
    UIChest* Chest = nullptr;
    UIFixMenu* Fix = nullptr;
    UIConfirm* Confirm = nullptr;
    UIToast* Toast = nullptr;
    UIReward* Reward = nullptr;
    UIWaitting* Waitting = nullptr;
    UILoading* Loading = nullptr;
    FIELDS(Main, Hero, InforEquipment, ResetEquipment, RevertPet, StatHero, SuccessElvolve, Shop, Chest, Fix, Confirm,
           Toast, Reward, Waitting, Loading)

    // The live menu; nothing in battles.
    static MenuGameScene* S();
    // Gives the player rewards and shows them. They are his even if the menu has gone while he watched an ad.
    static void Give(const std::vector<LootData>& rewards, const std::string& source);
    // Says something in passing.
    static void Tell(const std::string& term);
    // Shows an ad for something, which happens once the ad has been watched, whether the menu is still there or not.
    static void WatchFor(std::function<void()> earned, const std::string& placement = "");
    // Goes to where a run stands, behind the loading panel.
    void EnterBattle();
    // Offers to go on with a run that was left in the middle, if there is one.
    void AskToContinue();

protected:
    void OnWake() override;
    void OnStart() override;
};
