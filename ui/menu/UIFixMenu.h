#pragma once
#include "engine/screen/Button.h"
#include "engine/screen/Image.h"
#include "engine/screen/Text.h"
#include "panels/UIView.h"
#include "ui/menu/UIEnergyItemDisplay.h"

ENUM(TabViewStatus, None = -1, Battle, Hero, Shop, Arena, Event, DailyBoss)

// A currency and how much of it there is.
class UIFixItem : public Component {
public:
    Image* m_ImgIcon = nullptr;
    Text* m_TxtAmount = nullptr;
    FIELDS(m_ImgIcon, m_TxtAmount)
};

// A button that leads to one of the menu's screens; the chosen one stands out.
class UITabItem : public Component {
public:
    TabViewStatus status = TabViewStatus::None;
    Object* mask = nullptr;
    Text* txtName = nullptr;
    FIELDS(status, mask, txtName)

    void Active(bool chosen);
};

// The frame of the menu: counters above, tabs below.
class UIFixMenu : public Component {
public:
    UIFixItem *coin = nullptr, *diamond = nullptr;
    Object *top = nullptr, *bot = nullptr;
    std::vector<UITabItem*> tabItems;
    FIELDS(coin, diamond, top, bot, tabItems)
    ACTIONS(ChangeStatus)

    // Shows the screen of that tab in place of the one before.
    void ChangeStatus(TabViewStatus status);

protected:
    void OnWake() override;
    void OnStart() override;

private:
    void UpdateCurrency(CurrencyType type);
    UIBackableView* ViewOf(TabViewStatus tab) const;

    TabViewStatus status = TabViewStatus::None;
};
