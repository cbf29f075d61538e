#pragma once
#include "engine/screen/Text.h"
#include "engine/world/Tween.h"
#include "panels/UIView.h"
#include "ui/shop/UIShop.h"

ENUM(TabViewStatus, None = -1, Battle, Hero, Shop, Arena, Event, DailyBoss)

// A tab of the menu.
//
//     tabShop   UITabItem status=Shop opens=UIShop pic=Tab/shop "Shop"
class UITabItem : public Component {
public:
    TabViewStatus status = TabViewStatus::None;
    std::string opens;  // the panel
    Object *mask = nullptr, *icon = nullptr;
    Text* txtName = nullptr;
    FIELDS(status, opens, mask, icon, txtName)

    // The chosen one stands out. Each keeps its place, so that a finger finds it without looking.
    void Active(bool selected);

private:
    float grown = 0;
    Tween growing;
};

// The frame of the menu: counters above, tabs below.
class UIFixMenu : public Component {
public:
    Object* top = nullptr;
    Object* stamina = nullptr;  // the counter of boss hunts, there while there is a hunt
    std::vector<UITabItem*> tabItems;
    FIELDS(top, stamina, tabItems)
    ACTIONS(ChangeStatus, GoToShop)

    // Shows the panel of that tab in place of the one before. One that is not in the bar is announced.
    void ChangeStatus(TabViewStatus status);
    // Lets the Events tab show that picture.
    void UpdateIconEvent(const std::string& picture);
    // To a section of the shop.
    void GoToShop(ShopStatus section);
    void ChangeToBannerS() { GoToShop(ShopStatus::BannerS); }
    // Lifts the counters above an open panel, where they can only be read, and back.
    void AddRaycasterTop() { ShowTopAbovePanels(true); }
    void RemoveRaycasterTop() { ShowTopAbovePanels(false); }

protected:
    void OnStart() override;
    void Update() override;

private:
    void ShowTopAbovePanels(bool enabled);

    TabViewStatus status = TabViewStatus::None;
    UIBackableView* view = nullptr;
};
