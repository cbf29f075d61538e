#include "battle/fighters/Player.h"
#include "engine/base/Time.h"
#include "engine/world/World.h"
#include "save/DatasaveManager.h"
#include "save/RemoteConfig.h"
#include "save/events/Christmas.h"
#include "save/events/EventModeUtils.h"
#include "save/events/Halloween.h"
#include "save/events/NewHero.h"
#include "save/player/Chests.h"
#include "save/player/General.h"
#include "save/player/Vip.h"
#include "save/store/EventPeriodChange.h"
#include "services/ads/AdsManager.h"
#include "services/remote/RemoteConfigService.h"
#include "ui/menu/UIBaseButtonMainMenu.h"

using EventModeUtils::GetToday;

namespace {
constexpr double Patience = 5;  // seconds for which a new day waits for its dates
constexpr double RetryPause = 60;

// Outlasts every scene: fetches the dates of each day as it begins, and tells the menu what comes and goes with them.
class CalendarWatch : public Component {
    void OnEnable() override {
        shownHero = Utils::GetBannerHeroWeek();
        RunWhileActive(Watch(), Segment::Real);
    }

    Routine Watch() {
        for (;; co_await Seconds(1)) {
            bool hasOldDates = Save::RemoteConfig.GetFetchTime().Date() != GetToday();
            bool isNewDay = std::exchange(watchedDay, GetToday()) != GetToday();
            if (hasOldDates && (isNewDay || Time::RealNow() >= nextFetch)) {
                nextFetch = Time::RealNow() + RetryPause;
                Task<> fetching = Game().GetService<IRemoteConfigService>()->Fetch();
                double limit = Time::RealNow() + Patience;
                co_await Until([fetching, limit] { return fetching.IsDone() || Time::RealNow() >= limit; });
            }
            bool isInBattle = Player::S();  // which goes on as it began
            // What he does in a battle, or for an ad, counts on the day on which that began.
            const DateTime lastDay = Save::General.LastTimeOut;
            if (!isInBattle && !AdsManager::IsWaitingForResult()) DatasaveManager::StartNewDayIfDue();
            bool hasTurned =
                EventPeriods::OpenDuePeriods() || lastDay != Save::General.LastTimeOut;  // events end with a day
            bool isChanged = hasTurned || shownDay != GetToday() || shownDates != Save::RemoteConfig.Configs;
            if (isChanged && !isInBattle) Renew();
        }
    }

    void Renew() {
        shownDay = GetToday();
        shownDates = Save::RemoteConfig.Configs;
        // They note whether their events are on, who is on the banner until when, and whether a month card has ended.
        for (BaseDataSave* record : std::initializer_list<BaseDataSave*>{
                 &Save::Halloween, &Save::Christmas, &Save::NewHeroMode, &Save::SBanner, &Save::NewVipMember})
            record->Fix();
        Save::MarkChanged();
        HeroType hero = Utils::GetBannerHeroWeek();
        if (std::exchange(shownHero, hero) != hero) On::BannerHeroChanged.Post();
        for (auto* button : World::GetScene().FindAllInChildren<UIBaseButtonMainMenu>()) button->CheckShowButton();
    }

    double nextFetch = 0;
    DateTime watchedDay;
    DateTime shownDay;
    std::map<std::string, std::string> shownDates;
    HeroType shownHero = HeroType::Max;
};
COMPONENT(CalendarWatch)
}  // namespace
