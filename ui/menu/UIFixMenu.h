#pragma once
#include "engine/screen/Text.h"
#include "engine/world/Tween.h"
#include "panels/UIView.h"
#include "ui/shop/UIShop.h"

ENUM(TabViewStatus, None = -1, Battle, Hero, Shop, Arena, Event, DailyBoss)

// A tab of the menu. Example of a line in a screen template:
//
//     tabShop   UITabItem status=Shop opens=UIShop pic=Tab/shop "Shop"
class UITabItem : public Component {
public:
    TabViewStatus status = TabViewStatus::None;
    std::string opens;  // panel that the tab opens
    Object *mask = nullptr, *icon = nullptr;
    Text* txtName = nullptr;
    FIELDS(status, opens, mask, icon, txtName)

    void SetSelected(bool isSelected);
    void Active(bool isSelected) { SetSelected(isSelected); }

private:
    void SetHighlightStrength(float newStrength);

    float highlight = 0;  // 0 = not selected, 1 = selected
    Tween highlightAnimation;
};

// The frame of the menu, with counters at the top and tabs at the bottom.
class UIFixMenu : public Component {
public:
    Object* top = nullptr;
    Object* stamina = nullptr;         // ticket counter of the boss hunt; visible while the hunt is available
    std::vector<UITabItem*> tabItems;  // always in the same order, so that the player can find the tabs without looking
    FIELDS(top, stamina, tabItems)
    ACTIONS(ChangeStatus, GoToShop)

    // Closes the current tab and opens another tab. Shows a toast if the menu does not contain the new tab.
    void OpenTab(TabViewStatus tab);
    void ChangeStatus(TabViewStatus tab) { OpenTab(tab); }
    // Sets the picture of the Events tab.
    void SetEventsTabIcon(const std::string& iconName);
    void UpdateIconEvent(const std::string& iconName) { SetEventsTabIcon(iconName); }
    // Opens a section of the shop.
    void GoToShop(ShopStatus section);
    void ChangeToBannerS() { GoToShop(ShopStatus::BannerS); }
    // Draws the currency counters above open panels, or below them as usual. Above a panel, the buttons of the counters
    // are disabled.
    void SetCurrencyCountersAbovePanels(bool isAbovePanels);
    void AddRaycasterTop() { SetCurrencyCountersAbovePanels(true); }
    void RemoveRaycasterTop() { SetCurrencyCountersAbovePanels(false); }

protected:
    void OnStart() override;
    void Update() override;

private:
    Object& CurrencyCounters() const { return *top; }
    Object& BossHuntTicketCounter() const { return *stamina; }
    // Returns nullptr if the menu does not contain the tab.
    UITabItem* FindTab(TabViewStatus tabStatus) const;
    void OpenPanelOf(UITabItem& newTab);
    // Shows the counters that the current tab needs.
    void UpdateCurrencyCounters();

    TabViewStatus currentTab = TabViewStatus::None;
    UIBackableView* currentPanel = nullptr;  // the panel of the current tab
};
