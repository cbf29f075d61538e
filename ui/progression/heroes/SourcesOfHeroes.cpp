// Where the player can get a hero: on the shop's banner, in the pass of an event, or in a chest.
#include "content/battle/Hero.h"
#include "engine/device/Language.h"
#include "panels/SceneRoot.h"
#include "panels/UISceneLoader.h"
#include "panels/dialogs/UIToast.h"
#include "save/RemoteConfig.h"
#include "save/Search.h"
#include "save/player/Skins.h"
#include "ui/events/hub/EventModeItem.h"
#include "ui/menu/Destination.h"
#include "ui/menu/UIFixMenu.h"
#include "ui/progression/heroes/UISkin.h"

namespace {
bool HasHeroInPass(const EventSpec& event, int heroId) {
    if (!event.Track) return false;
    const LootData heroReward(LootType::Hero, heroId);
    for (int step = 0; step < event.Track->GetStepCount(); step++) {
        const std::vector<LootData>& premiumRewards = event.Track->GetStep(step).Premium;
        if (Contains(premiumRewards, heroReward)) return true;
    }
    return false;
}

bool IsOnBanner(int heroId) { return heroId == Save::RemoteConfig.HeroBannerS(); }

// Returns the event whose pass contains the hero. Returns nullopt if there is none, or if the hero is featured on the
// shop's banner.
std::optional<EventModeItem> FindPassEvent(int heroId) {
    if (IsOnBanner(heroId)) return std::nullopt;
    for (auto& [event, spec] : EventSpec::GetAll())
        if (HasHeroInPass(spec, heroId)) return EventModeItem::Create(EventModeID(event));
    return std::nullopt;
}

void OpenBattleTab() { GetPanel<UIFixMenu>().OpenTab(TabViewStatus::Battle); }

// Opens the pass of an event, or explains why the player cannot get the pass now.
void OpenPass(const EventModeItem& event) {
    const EventTimeWindow& eventTimes = event.GetSpec().Window;
    const bool isPassForSale = eventTimes.IsShopOpen();
    if (!event.IsUnlock) {
        GetPanel<UIToast>().ShowRefusal(event.GetUnlockRequirementText());
    } else if (!isPassForSale) {
        GetPanel<UIToast>().ShowRefusal(eventTimes.GetNextEventStartMessage());
    } else {
        OpenBattleTab();
        OpenPanel(event.GetSpec().PassPanelPath);
    }
}

// Whether the player can get the hero only from chests. Returns false if the hero is in a pass or on the shop's banner.
bool IsOnlyInChest(const HeroEntity& hero) {
    const bool isInShop = hero.Cost && hero.Cost->Type == ReceiveType::Shop;
    return isInShop && !IsOnBanner(hero.Id) && !FindPassEvent(hero.Id);
}

// Returns a text that says where to get the hero: on the shop's banner if its date is known, and in a chest otherwise.
std::string GetSourceText(int heroId) {
    const std::optional<DateTime> bannerStart = Save::RemoteConfig.FindHeroBannerStart(heroId);
    if (!bannerStart) return Tr("Hero/In_Chest");
    const std::string month = Tr("Month/" + std::to_string(bannerStart->Month()));
    return Tr("Hero/Comes_On", bannerStart->Day(), month);
}
}  // namespace

void UISkin::ShowWhereToGetHero() {
    const bool isOwned = Save::Skin.FindHero(displayedId) != nullptr;
    btnComingSoon->Owner().SetActive(!isOwned && IsOnlyInChest(Base::Hero[displayedId]));
    btnComingSoon->SetText(GetSourceText(displayedId));
    btnShop->SetTerm(FindPassEvent(displayedId) ? "To the pass" : "To the shop");
}

void UISkin::Shop() {
    const std::optional<EventModeItem> passEvent = FindPassEvent(displayedId);
    if (passEvent) OpenPass(*passEvent);
    else OpenMenuScreen(IsOnBanner(displayedId) ? MenuScreen::Banner : MenuScreen::Chests);
}
