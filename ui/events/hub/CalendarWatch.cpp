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
constexpr double FetchTimeout = 5;  // seconds to wait for the event dates of a new day
constexpr double RetryInterval = 60;

// Fetches the event dates of each new day, and updates the menu when events begin or end. Exists in all scenes.
class CalendarWatch : public Component {
    void OnEnable() override {
        shownHero = Utils::GetBannerHeroWeek();
        RunWhileActive(WatchCalendar(), Segment::Real);
    }

    Routine WatchCalendar() {
        while (true) {
            const DateTime today = GetToday();
            const bool isNewDay = today != currentDay;
            currentDay = today;
            if (IsFetchDue(isNewDay)) co_await FetchEventDates();
            ApplyCalendar();
            co_await Seconds(1);
        }
    }

    bool IsFetchDue(bool isNewDay) const {
        const bool hasDatesOfToday = Save::RemoteConfig.GetLastFetchTime().Date() == currentDay;
        return !hasDatesOfToday && (isNewDay || Time::RealTimeNow() >= nextFetch);
    }

    // Waits until the dates have been fetched, but not longer than `FetchTimeout`.
    Routine FetchEventDates() {
        nextFetch = Time::RealTimeNow() + RetryInterval;
        Task<> fetching = Game().GetService<IRemoteConfigService>()->Fetch();
        const double deadline = Time::RealTimeNow() + FetchTimeout;
        co_await Until([fetching, deadline] { return fetching.IsDone() || Time::RealTimeNow() >= deadline; });
    }

    // Runs the daily reset and opens new event periods if they are due. Updates the menu if anything has changed.
    void ApplyCalendar() {
        const bool isInBattle = GetPlayer();
        // During a battle or an ad, the reset has to wait, because their results still count for the previous day.
        const bool canReset = !isInBattle && !AdsManager::IsAdRequestPending();
        const bool hasReset = canReset && DatasaveManager::RunDailyResetIfDue();
        const bool hasPeriodChanged = EventPeriods::SwitchPeriodsIfDue();
        const bool showsOldDates = shownDay != GetToday() || shownDates != Save::RemoteConfig.Configs;
        const bool isMenuOutdated = hasReset || hasPeriodChanged || showsOldDates;
        if (isMenuOutdated && !isInBattle) UpdateMenu();
    }

    void UpdateMenu() {
        shownDay = GetToday();
        shownDates = Save::RemoteConfig.Configs;
        UpdateDatedRecords();
        UpdateBannerHero();
        for (auto* button : World::GetScene().FindComponentsInChildren<UIBaseButtonMainMenu>())
            button->CheckShowButton();
    }

    // Updates the active events, the hero on the banner, and expired monthly cards.
    static void UpdateDatedRecords() {
        BaseDataSave* const datedRecords[] = {&Save::Halloween, &Save::Christmas, &Save::NewHeroMode, &Save::SBanner,
                                              &Save::NewVipMember};
        for (BaseDataSave* record : datedRecords) record->Fix();  // compares the record with the current dates
        Save::MarkRecordsChanged();
    }

    void UpdateBannerHero() {
        const HeroType bannerHero = Utils::GetBannerHeroWeek();
        if (bannerHero == shownHero) return;
        shownHero = bannerHero;
        On::BannerHeroChanged.Post();
    }

    double nextFetch = 0;
    DateTime currentDay;
    DateTime shownDay;
    std::map<std::string, std::string> shownDates;
    HeroType shownHero = HeroType::Max;
};
COMPONENT(CalendarWatch);
}  // namespace
