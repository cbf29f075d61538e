#include "ui/menu/UIFixMenu.h"

#include "engine/Format.h"
#include "engine/Pool.h"
#include "engine/Sound.h"
#include "framework/Texts.h"
#include "ui/menu/MenuGameScene.h"
#include "ui/menu/UIDummy.h"

void UITabItem::Active(bool chosen) {
    mask->SetActive(chosen);
    Get<Box>()->Grow = chosen ? 1.677f : 1;
}

void UIFixMenu::OnWake() { Listen(On::ChangeCurrency, &UIFixMenu::UpdateCurrency); }

void UIFixMenu::OnStart() {
    for (CurrencyType type : AllOf<CurrencyType>()) UpdateCurrency(type);
    // A tab without a screen stays out of sight, and so does a bar with a single one.
    int there = 0;
    for (UITabItem* tab : tabItems) {
        tab->Owner().SetActive(ViewOf(tab->status));
        there += tab->Owner().IsOn();
    }
    bot->SetActive(there > 1);
    ChangeStatus(TabViewStatus::Battle);
}

UIBackableView* UIFixMenu::ViewOf(TabViewStatus tab) const {
    return tab == TabViewStatus::Battle ? MenuGameScene::S()->Main : nullptr;
}

void UIFixMenu::ChangeStatus(TabViewStatus to) {
    if (to == status || !ViewOf(to)) return;
    if (auto* before = ViewOf(status)) before->Hide();
    status = to;
    ViewOf(to)->Show();
    top->SetActive(to != TabViewStatus::Arena && to != TabViewStatus::Event);
    for (UITabItem* tab : tabItems) tab->Active(tab->status == to);
}

void UIFixMenu::UpdateCurrency(CurrencyType type) {
    auto* item = type == CurrencyType::Coin ? coin : type == CurrencyType::Diamond ? diamond : nullptr;
    if (item) item->m_TxtAmount->Set(MathExtension::Show(double(Save::User.Currency[type])));
}

Object* UIFixMenu::CounterOf(CurrencyType type) const {
    switch (type) {
        case CurrencyType::Coin:
            return &coin->Owner();
        case CurrencyType::Diamond:
            return &diamond->Owner();
        case CurrencyType::Energy:
            return &energy->Owner();
        default:
            return nullptr;
    }
}

void UIFixMenu::Fly(CurrencyType type) {
    Object* counter = CounterOf(type);
    if (!counter) return;
    for (int i = 0; i < 10; i++) {
        auto* icon = Pool::Spawn<UIDummy>(*dummyPrb, Owner());
        icon->Set(type);
        icon->Loot(Owner(), *counter, [i] { Sound::Play(Format("UICommon/CoinEff/Coins_Single_{0:00}", i)); });
    }
}

COMPONENT(UIFixItem)
COMPONENT(UITabItem)
COMPONENT(UIFixMenu)
