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

void UITabItem::Active(bool isSelected) {
    constexpr float selectedScale = 1.35f;  // scale of the selected tab's icon
    constexpr float selectedOffset = 24;    // pixels
    mask->SetActive(isSelected);
    txtName->Owner().SetActive(isSelected);
    highlightAnimation.Stop();
    highlightAnimation = Animate(Owner(), {.Seconds = .2f, .Curve = Ease::OutBack, .RealTime = true},
                                 [this, from = highlight, to = isSelected ? 1.f : 0.f](float t) {
                                     highlight = Lerp(from, to, t);
                                     icon->Scale = Vec{1, 1} * Lerp(1, selectedScale, highlight);
                                     icon->GetComponent<Box>()->Y = -selectedOffset * highlight;
                                 });
}

void UIFixMenu::OnStart() {
    ChangeStatus(TabViewStatus::Battle);
    const GameMode from = MenuGameScene::S()->PreviousMode;
    bool wasInArena = from == GameMode::Tournament || from == GameMode::Pvp;
    if (wasInArena) ChangeStatus(TabViewStatus::Arena);
}

// Opens the Battle tab after the back key has closed the panel of another tab.
void UIFixMenu::Update() {
    if (!view->IsActive()) ChangeStatus(TabViewStatus::Battle);
}

void UIFixMenu::ChangeStatus(TabViewStatus to) {
    if (to == status) return;
    auto tab = std::ranges::find(tabItems, to, &UITabItem::status);
    if (tab == tabItems.end()) return ShowToast("Coming soon");
    if (view) view->Hide();
    GetPanel<UIToast>().objPower->Owner().SetActive(false);  // hides the power that the previous tab displayed
    status = to;
    view = UISceneLoader::S().FindOrCreatePanel((*tab)->opens);
    view->Show();
    stamina->SetActive(Save::DailyBoss.DailyBossEnable && EventModeItem::Create(EventModeID::DailyBoss).IsUnlock);
    top->GetComponent<Wallet>()->IsHiddenByPage = to == TabViewStatus::Arena || to == TabViewStatus::Event;
    for (UITabItem* other : tabItems) other->Active(other == *tab);
}

void UIFixMenu::UpdateIconEvent(const std::string& iconName) {
    UITabItem* tab = *std::ranges::find(tabItems, TabViewStatus::Event, &UITabItem::status);
    tab->icon->GetComponent<Image>()->SetPicture(iconName);
}

void UIFixMenu::GoToShop(ShopStatus section) {
    ChangeStatus(TabViewStatus::Shop);
    GetPanel<UIShop>().SetStatus(section);
}

void UIFixMenu::SetCurrencyBarAbovePanels(bool isAbovePanels) {
    constexpr int overPanels = 101;
    top->GetComponent<Wallet>()->DefaultOrder = isAbovePanels ? overPanels : 0;
    for (Button* button : top->FindComponentsInChildren<Button>()) button->Interactable = !isAbovePanels;
}

COMPONENT(UITabItem)
COMPONENT(UIFixMenu)
