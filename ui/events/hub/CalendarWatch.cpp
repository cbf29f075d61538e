// Keeps the calendar up to date while the game runs, in all scenes. Every second, it checks whether something is due:
// 1. Each day, the game fetches the dates of events from the server.
// 2. The daily reset renews quests, limits and gifts, and new event periods open.
// 3. If anything has changed, the menu shows it.
#include "battle/fighters/Player.h"
#include "engine/base/Time.h"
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
#include "services/remote/RemoteConfigService.h"
#include "ui/menu/UIBaseButtonMainMenu.h"

using EventModeUtils::GetToday;

namespace {
class CalendarWatch : public Component {
    void OnEnable() override {
        shownHero = Utils::GetBannerHeroWeek();
        RunWhileActive(WatchCalendar(), Segment::Real);
    }

    Routine WatchCalendar() {
        while (true) {
            if (IsFetchDue()) co_await FetchEventDates();
            ApplyCalendar();
            co_await Seconds(1);
        }
    }

    // Whether to fetch the dates: at the start of each day, and after a failure once per minute.
    bool IsFetchDue() const {
        const bool hasDatesOfToday = Save::RemoteConfig.GetLastFetchTime().Date() == GetToday();
        const bool hasTriedToday = lastFetchDay == GetToday();
        return !hasDatesOfToday && (!hasTriedToday || Time::RealTimeNow() >= nextRetry);
    }

    Routine FetchEventDates() {
        constexpr double timeout = 5, retryInterval = 60;  // seconds
        const double startTime = Time::RealTimeNow();
        lastFetchDay = GetToday();
        nextRetry = startTime + retryInterval;
        Task<> fetching = Game().GetService<IRemoteConfigService>()->Fetch();
        co_await Until([=] { return fetching.IsDone() || Time::RealTimeNow() >= startTime + timeout; });
    }

    void ApplyCalendar() {
        const bool isInBattle = GetPlayer();
        // The result of a battle or an ad still counts for the previous day, so the daily reset waits for it.
        const bool canReset = !isInBattle && !AdsManager::IsAdRequestPending();
        const bool hasReset = canReset && DatasaveManager::RunDailyResetIfDue();
        const bool hasPeriodChanged = EventPeriods::SwitchPeriodsIfDue();
        const bool hasDateChanged = shownDay != GetToday() || shownEventDates != Save::RemoteConfig.Configs;
        const bool isMenuOutdated = hasReset || hasPeriodChanged || hasDateChanged;
        if (!isMenuOutdated || isInBattle) return;
        UpdateDatedRecords();
        UpdateMenu();
    }

    // Updates the active events, the hero on the banner, and expired monthly cards.
    static void UpdateDatedRecords() {
        BaseDataSave* const datedRecords[] = {&Save::Halloween, &Save::Christmas, &Save::NewHeroMode, &Save::SBanner,
                                              &Save::NewVipMember};
        for (BaseDataSave* record : datedRecords) record->Fix();  // compares the record with the current dates
        Save::MarkRecordsChanged();
    }

    void UpdateMenu() {
        shownDay = GetToday();
        shownEventDates = Save::RemoteConfig.Configs;
        const HeroType bannerHero = Utils::GetBannerHeroWeek();
        const bool hasHeroChanged = std::exchange(shownHero, bannerHero) != bannerHero;
        if (hasHeroChanged) On::BannerHeroChanged.Post();
        for (auto* button : World::GetScene().FindComponentsInChildren<UIBaseButtonMainMenu>())
            button->CheckShowButton();
    }

    DateTime lastFetchDay;  // day of the last attempt to fetch the dates
    double nextRetry = 0;   // real time
    // What the menu shows.
    DateTime shownDay;
    std::map<std::string, std::string> shownEventDates;
    HeroType shownHero = HeroType::Max;
};
COMPONENT(CalendarWatch);
}  // namespace
