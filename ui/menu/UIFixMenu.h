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
    UIEnergyItemDisplay* energy = nullptr;
    Object *top = nullptr, *bot = nullptr;
    std::vector<UITabItem*> tabItems;
    const Template* dummyPrb = nullptr;  // what flies into the counters
    FIELDS(coin, diamond, energy, top, bot, tabItems, dummyPrb)
    ACTIONS(ChangeStatus)

    // Shows the screen of that tab in place of the one before.
    void ChangeStatus(TabViewStatus status);
    // Lets icons of what the player has been given fly into its counter; nothing if it has none.
    void Fly(CurrencyType type);

protected:
    void OnWake() override;
    void OnStart() override;

private:
    void UpdateCurrency(CurrencyType type);
    Object* CounterOf(CurrencyType type) const;
    UIBackableView* ViewOf(TabViewStatus tab) const;

    TabViewStatus status = TabViewStatus::None;
};
