// Keeps the calendar up to date while the game runs. Every second, it checks whether something is due:
// 1. Each day, the game fetches the dates of events from the server.
// 2. New event periods open, also during a battle.
// 3. In the menu, the daily reset renews quests, limits and gifts. Until then, the results of a battle count for the
//    previous day.
// 4. If anything has changed, the menu shows it.
#include "battle/fighters/Player.h"
#include "engine/world/World.h"
#include "save/DatasaveManager.h"
#include "save/RemoteConfig.h"
#include "save/events/Christmas.h"
#include "save/events/EventModeUtils.h"
#include "save/events/Halloween.h"
#include "save/events/NewHero.h"
#include "save/player/Banners.h"
#include "save/player/Vip.h"
#include "save/store/EventPeriodChange.h"
#include "services/ads/AdsManager.h"
#include "ui/events/hub/EventDatesFetch.h"
#include "ui/menu/UIBaseButtonMainMenu.h"

using EventModeUtils::GetToday;

namespace {
class CalendarWatch : public Component {
    void OnEnable() override {
        shownHero = Utils::GetBannerHeroWeek();  // only later changes are news
        RunWhileActive(WatchCalendar(), Segment::Real);
    }

    Routine WatchCalendar() {
        while (true) {
            if (datesFetch.IsDue()) co_await datesFetch.Start();
            const bool isInMenu = !GetPlayer();
            const bool wasDailyResetDone = isInMenu && RunDailyResetIfPossible();
            const bool werePeriodsSwitched = EventPeriods::SwitchPeriodsIfDue();
            const bool isMenuOutdated = wasDailyResetDone || werePeriodsSwitched || HasNewDates();
            if (isInMenu && isMenuOutdated) {
                UpdateDatedRecords();
                ShowChangesInMenu();
            }
            co_await Seconds(1);
        }
    }

    // Runs the daily reset if it is due, and returns whether it was. During an ad, the reset has to wait, because the
    // reward of the ad still counts for the previous day.
    static bool RunDailyResetIfPossible() {
        if (AdsManager::IsAdRequestPending()) return false;
        return DatasaveManager::RunDailyResetIfDue();
    }

    // Updates the active events, the hero on the banner, and expired monthly cards.
    static void UpdateDatedRecords() {
        BaseDataSave* const datedRecords[] = {&Save::Halloween, &Save::Christmas, &Save::NewHeroMode, &Save::SBanner,
                                              &Save::NewVipMember};
        for (BaseDataSave* record : datedRecords) record->BringUpToDate();
        Save::MarkRecordsChanged();
    }

    bool HasNewDates() const { return shownDay != GetToday() || shownEventDates != Save::RemoteConfig.Configs; }

    void ShowChangesInMenu() {
        shownDay = GetToday();
        shownEventDates = Save::RemoteConfig.Configs;
        const HeroType bannerHero = Utils::GetBannerHeroWeek();
        const bool hasHeroChanged = bannerHero != shownHero;
        shownHero = bannerHero;
        if (hasHeroChanged) On::BannerHeroChanged.Post();
        for (auto* button : World::GetScene().FindComponentsInChildren<UIBaseButtonMainMenu>())
            button->CheckShowButton();
    }

    EventDatesFetch datesFetch;
    // What the menu shows.
    DateTime shownDay;
    std::map<std::string, std::string> shownEventDates;
    HeroType shownHero = HeroType::Max;
};
COMPONENT(CalendarWatch);
}  // namespace
