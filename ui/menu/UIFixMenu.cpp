// The fixed parts of the menu: the currency counters at the top, and the tabs at the bottom. Each tab opens a panel
// between them. Exactly one tab is open at a time.
#include "ui/menu/UIFixMenu.h"

#include "engine/screen/Button.h"
#include "engine/screen/Image.h"
#include "panels/SceneRoot.h"
#include "panels/UISceneLoader.h"
#include "panels/dialogs/ShowToast.h"
#include "panels/dialogs/UIToast.h"
#include "panels/rewards/Wallet.h"
#include "save/events/DailyBoss.h"
#include "ui/events/hub/EventModeItem.h"
#include "ui/menu/MenuGameScene.h"
#include "ui/shop/UIShop.h"

namespace {
bool IsBossHuntAvailable() {
    return Save::DailyBoss.DailyBossEnable && EventModeItem::Create(EventModeID::DailyBoss).IsUnlock;
}
}  // namespace

// After a battle in the arena, the menu opens the Arena tab. All other times, it opens the Battle tab.
void UIFixMenu::OnStart() {
    const GameMode previousMode = GetMenuScene()->PreviousMode;
    const bool wasInArena = previousMode == GameMode::Tournament || previousMode == GameMode::Pvp;
    OpenTab(TabViewStatus::Battle);  // always, because this creates the panel UIMainMenu, which the tutorials use
    if (wasInArena) OpenTab(TabViewStatus::Arena);
}

// If the panel of the current tab has closed itself, for example after the back key, opens the Battle tab. The panel of
// the Battle tab never closes itself, because the back key asks there whether to leave the game.
void UIFixMenu::Update() {
    if (!currentPanel->IsActive()) OpenTab(TabViewStatus::Battle);
}

UITabItem* UIFixMenu::FindTab(TabViewStatus tabStatus) const {
    const auto tab = std::ranges::find(tabItems, tabStatus, &UITabItem::status);
    return tab == tabItems.end() ? nullptr : *tab;
}

void UIFixMenu::OpenTab(TabViewStatus tabStatus) {
    if (tabStatus == currentTab) return;
    if (UITabItem* tab = FindTab(tabStatus)) OpenPanelOf(*tab);
    else ShowToast("Coming soon");
}

void UIFixMenu::OpenPanelOf(UITabItem& newTab) {
    if (currentPanel) currentPanel->Hide();
    GetPanel<UIToast>().HidePower();  // only the Hero tab shows changes of the hero's power
    currentTab = newTab.status;
    currentPanel = UISceneLoader::S().FindOrCreatePanel(newTab.opens);
    currentPanel->Show();
    UpdateCurrencyCounters();
    for (UITabItem* tab : tabItems) tab->SetSelected(tab == &newTab);
}

void UIFixMenu::UpdateCurrencyCounters() {
    BossHuntTicketCounter().SetActive(IsBossHuntAvailable());
    const bool hasTabOwnCounters = currentTab == TabViewStatus::Arena || currentTab == TabViewStatus::Event;
    CurrencyCounters().GetComponent<Wallet>()->IsSwitchedOff = hasTabOwnCounters;
}

void UIFixMenu::SetEventsTabIcon(const std::string& iconName) {
    if (UITabItem* tab = FindTab(TabViewStatus::Event)) tab->icon->GetComponent<Image>()->SetPicture(iconName);
}

void UIFixMenu::GoToShop(ShopStatus section) {
    OpenTab(TabViewStatus::Shop);
    GetPanel<UIShop>().SetStatus(section);
}

// While the counters cover a panel, their buttons are disabled, so that the player cannot open a second panel.
void UIFixMenu::SetCurrencyCountersAbovePanels(bool isAbovePanels) {
    constexpr int orderAbovePanels = 101;  // the screens of events have the order 100
    CurrencyCounters().GetComponent<Wallet>()->DefaultOrder = isAbovePanels ? orderAbovePanels : 0;
    for (Button* button : CurrencyCounters().FindComponentsInChildren<Button>()) button->Interactable = !isAbovePanels;
}

COMPONENT(UIFixMenu);
