// The buttons of the hero page and the pet page. They get, select or upgrade the viewed hero or pet.
#include "engine/screen/Motion.h"
#include "engine/screen/Scroll.h"
#include "engine/sound/Sound.h"
#include "panels/SceneRoot.h"
#include "panels/UISceneLoader.h"
#include "panels/dialogs/ShowToast.h"
#include "panels/dialogs/UIToast.h"
#include "panels/rewards/Pay.h"
#include "save/player/Hero.h"
#include "ui/menu/UIFixMenu.h"
#include "ui/progression/UIHero.h"
#include "ui/progression/heroes/UICollection.h"
#include "ui/shop/Checkout.h"

void UICollection::Choose() {
    const uint64_t previousPower = Save::Hero.Power;
    SelectDisplayedEntryForBattle();
    SaveGameAndShowPowerGain(previousPower);
    GetPanel<UIHero>().PlayUpgradeAnimation();
}

// Buys the viewed hero or pet with an in-game currency.
void UICollection::Buy() {
    const bool isPaid = Pay(GetDisplayedEntry().UnlockMethod.value().Price);
    if (!isPaid) return;
    const uint64_t previousPower = Save::Hero.Power;
    UnlockDisplayedEntry();
    SaveGameAndShowPowerGain(previousPower);
    PlayUpgradeEffect("UICommon/eff_congrat");
}

// Buys the viewed hero or pet for money.
void UICollection::Purchase() { Checkout::StartPurchase(GetDisplayedEntry().UnlockMethod.value().Product); }

void UICollection::OnPurchaseRewarded(const std::string& productId) {
    if (!IsActive()) return;
    const std::optional<ReceiveData> unlockMethod = GetDisplayedEntry().UnlockMethod;
    const bool isViewingProduct = unlockMethod && unlockMethod->Product == productId;
    if (!isViewingProduct) return;
    OnDisplayedEntryPurchased();
    content->FindComponentInParents<Scroll>()->ScrollTo(0);  // the purchased entry is now at the top
    PlayUpgradeEffect("UICommon/eff_congrat");
}

// The following buttons are visible if the player cannot get or upgrade the entry on this page.
void UICollection::Daily() { OpenPanel("UIDaily"); }
void UICollection::GoToSource() { GetPanel<UIFixMenu>().OpenTab(TabViewStatus::Shop); }
void UICollection::Max() { ShowToast("Maximum upgrade"); }

void UICollection::SaveGameAndPlayUpgradeEffects(uint64_t previousPower) {
    constexpr float levelGrowth = .5f;  // fraction of the normal size
    SaveGameAndShowPowerGain(previousPower);
    PlayUpgradeEffect("UICommon/equipment_upgrade");
    Pulse(txtLevel->Owner(), levelGrowth);
}

void UICollection::PlayUpgradeEffect(const std::string& sound) {
    Sound::Play(sound);
    effUpgrade->Play();
    GetPanel<UIHero>().PlayUpgradeAnimation();
}

void UICollection::SaveGameAndShowPowerGain(uint64_t previousPower) {
    Save::Hero.UpdatePower();
    Save::Hero.Save();
    GetPanel<UIToast>().ShowPowerGain(previousPower);
}
