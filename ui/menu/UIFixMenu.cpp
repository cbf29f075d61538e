#include "ui/menu/UIFixMenu.h"

#include "engine/screen/Button.h"
#include "engine/screen/Image.h"
#include "engine/world/Tween.h"
#include "panels/SceneRoot.h"
#include "panels/UISceneLoader.h"
#include "panels/dialogs/ShowToast.h"
#include "panels/dialogs/UIToast.h"
#include "panels/rewards/Wallet.h"
#include "save/events/DailyBoss.h"
#include "ui/events/hub/EventModeItem.h"
#include "ui/menu/MenuGameScene.h"
#include "ui/shop/UIShop.h"

void UITabItem::SetSelected(bool isSelected) {
    mask->SetActive(isSelected);
    txtName->Owner().SetActive(isSelected);
    const float startHighlight = highlight;
    const float targetHighlight = isSelected ? 1 : 0;
    highlightAnimation.Stop();
    highlightAnimation = Animate(Owner(), {.Seconds = .2f, .Curve = Ease::OutBack, .RealTime = true},
                                 [this, startHighlight, targetHighlight](float progress) {
                                     SetHighlightStrength(Lerp(startHighlight, targetHighlight, progress));
                                 });
}

void UITabItem::SetHighlightStrength(float newStrength) {
    constexpr float selectedScale = 1.35f;  // scale of the selected tab's icon
    constexpr float selectedOffset = 24;    // pixels by which the selected tab's icon is raised
    highlight = newStrength;
    icon->Scale = Vec{1, 1} * Lerp(1, selectedScale, highlight);
    icon->GetComponent<Box>()->Y = -selectedOffset * highlight;
}

void UIFixMenu::OnStart() {
    ChangeStatus(TabViewStatus::Battle);
    const GameMode previousMode = GetMenuScene()->PreviousMode;
    const bool wasInArena = previousMode == GameMode::Tournament || previousMode == GameMode::Pvp;
    if (wasInArena) ChangeStatus(TabViewStatus::Arena);
}

// If the back key has closed the panel of the current tab, opens the Battle tab.
void UIFixMenu::Update() {
    if (!view->IsActive()) ChangeStatus(TabViewStatus::Battle);
}

UITabItem* UIFixMenu::FindTab(TabViewStatus tabStatus) const {
    const auto tab = std::ranges::find(tabItems, tabStatus, &UITabItem::status);
    return tab == tabItems.end() ? nullptr : *tab;
}

void UIFixMenu::ChangeStatus(TabViewStatus newStatus) {
    if (newStatus == status) return;
    if (UITabItem* newTab = FindTab(newStatus)) OpenTab(*newTab);
    else ShowToast("Coming soon");
}

void UIFixMenu::OpenTab(UITabItem& newTab) {
    if (view) view->Hide();
    GetPanel<UIToast>().objPower->Owner().SetActive(false);  // a toast of the previous tab, about the hero's new power
    status = newTab.status;
    view = UISceneLoader::S().FindOrCreatePanel(newTab.opens);
    view->Show();
    ShowCurrencyCounters();
    for (UITabItem* tab : tabItems) tab->Active(tab == &newTab);
}

void UIFixMenu::ShowCurrencyCounters() {
    const bool isBossHuntAvailable =
        Save::DailyBoss.DailyBossEnable && EventModeItem::Create(EventModeID::DailyBoss).IsUnlock;
    stamina->SetActive(isBossHuntAvailable);  // counts the tickets of the boss hunt
    const bool hasTabOwnCounters = status == TabViewStatus::Arena || status == TabViewStatus::Event;
    top->GetComponent<Wallet>()->IsSwitchedOff = hasTabOwnCounters;
}

void UIFixMenu::UpdateIconEvent(const std::string& iconName) {
    if (UITabItem* tab = FindTab(TabViewStatus::Event)) tab->icon->GetComponent<Image>()->SetPicture(iconName);
}

void UIFixMenu::GoToShop(ShopStatus section) {
    ChangeStatus(TabViewStatus::Shop);
    GetPanel<UIShop>().SetStatus(section);
}

void UIFixMenu::SetCurrencyBarAbovePanels(bool isAbovePanels) {
    constexpr int orderAbovePanels = 101;
    top->GetComponent<Wallet>()->DefaultOrder = isAbovePanels ? orderAbovePanels : 0;
    for (Button* button : top->FindComponentsInChildren<Button>()) button->Interactable = !isAbovePanels;
}

COMPONENT(UITabItem);
COMPONENT(UIFixMenu);
