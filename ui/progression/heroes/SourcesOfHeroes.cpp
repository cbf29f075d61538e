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

// The best way to get a hero now.
struct HeroSource {
    enum Kind { Banner, Pass, Chests };
    Kind Place = Chests;
    std::optional<EventModeItem> PassEvent;  // the event with the pass; only for `Pass`
};

HeroSource GetSource(int heroId) {
    // The banner comes first, because the hero may leave it soon.
    if (heroId == Save::RemoteConfig.HeroBannerS()) return {.Place = HeroSource::Banner};
    for (auto& [event, spec] : EventSpec::GetAll())
        if (HasHeroInPass(spec, heroId))
            return {.Place = HeroSource::Pass, .PassEvent = EventModeItem::Create(EventModeID(event))};
    return {.Place = HeroSource::Chests};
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

// Returns a text for a hero who is now available only in chests. If the hero will be on the banner soon, the text says
// when.
std::string GetTextForHeroInChests(int heroId) {
    const std::optional<DateTime> bannerStart = Save::RemoteConfig.FindHeroBannerStart(heroId);
    if (!bannerStart) return Tr("Hero/In_Chest");
    const std::string month = Tr("Month/" + std::to_string(bannerStart->Month()));
    return Tr("Hero/Comes_On", bannerStart->Day(), month);
}
}  // namespace

void HeroPage::ShowWhereToGetHero() {
    const HeroSource::Kind place = GetSource(displayedId).Place;
    const std::optional<ReceiveData>& unlockMethod = Base::Hero[displayedId].Cost;
    const bool comesFromShop = unlockMethod && unlockMethod->Type == ReceiveType::Shop;
    const bool isOwned = Save::Skin.FindHero(displayedId) != nullptr;
    const bool isOnlyInChests = !isOwned && comesFromShop && place == HeroSource::Chests;
    ChestHint().Owner().SetActive(isOnlyInChests);
    if (isOnlyInChests) ChestHint().SetText(GetTextForHeroInChests(displayedId));
    btnShop->SetTerm(place == HeroSource::Pass ? "To the pass" : "To the shop");
}

void HeroPage::GoToSource() {
    const HeroSource source = GetSource(displayedId);
    switch (source.Place) {
        case HeroSource::Banner:
            return OpenMenuScreen(MenuScreen::Banner);
        case HeroSource::Pass:
            return OpenPass(*source.PassEvent);
        case HeroSource::Chests:
            return OpenMenuScreen(MenuScreen::Chests);
    }
}
