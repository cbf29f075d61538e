// Where the player can get a hero: on the shop's banner, in the pass of an event, or in a chest. The page of the
// heroes, which UISkin.h declares, shows this place, and has a button that leads there.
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

// Returns nullopt if no pass contains the hero.
std::optional<GameEvent> FindEventWithHeroInPass(int heroId) {
    for (auto& [event, spec] : EventSpec::GetAll())
        if (HasHeroInPass(spec, heroId)) return event;
    return std::nullopt;
}

struct HeroSource {
    enum Place { Banner, Pass, Chests } Place;
    std::optional<GameEvent> EventOfPass = std::nullopt;  // has a value if `Place` is `Pass`
};

// Returns the best way to get a hero now. The banner comes first, because the hero may leave it soon.
HeroSource GetBestSource(int heroId) {
    const bool isOnBanner = heroId == Save::RemoteConfig.HeroBannerS();
    if (isOnBanner) return {HeroSource::Banner};
    if (const auto event = FindEventWithHeroInPass(heroId)) return {HeroSource::Pass, *event};
    return {HeroSource::Chests};
}

// Whether the player can still get this hero in the shop. Other heroes have a price, or are gifts.
bool IsMissingShopHero(int heroId) {
    const std::optional<ReceiveData>& unlockMethod = Base::Hero[heroId].Cost;
    const bool comesFromShop = unlockMethod && unlockMethod->Type == ReceiveType::Shop;
    return comesFromShop && !Save::Skin.FindHero(heroId);
}

void OpenBattleTab() { GetPanel<UIFixMenu>().OpenTab(TabViewStatus::Battle); }

// Opens the pass of an event, or explains why the player cannot get the pass now.
void OpenPassOf(GameEvent gameEvent) {
    const EventModeItem event = EventModeItem::Create(EventModeID(gameEvent));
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
    const HeroSource source = GetBestSource(displayedId);
    const bool showsHint = source.Place == HeroSource::Chests && IsMissingShopHero(displayedId);
    ChestHint().Owner().SetActive(showsHint);
    if (showsHint) ChestHint().SetText(GetTextForHeroInChests(displayedId));
    btnShop->SetTerm(source.Place == HeroSource::Pass ? "To the pass" : "To the shop");
}

void HeroPage::GoToSource() {
    const HeroSource source = GetBestSource(displayedId);
    switch (source.Place) {
        case HeroSource::Banner:
            return OpenMenuScreen(MenuScreen::Banner);
        case HeroSource::Pass:
            return OpenPassOf(*source.EventOfPass);
        case HeroSource::Chests:
            return OpenMenuScreen(MenuScreen::Chests);
    }
}
