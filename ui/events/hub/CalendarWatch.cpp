#include "engine/base/Time.h"
#include "framework/UnbiasedTime.h"
#include "panels/SceneRoot.h"
#include "save/RemoteConfig.h"
#include "save/events/Christmas.h"
#include "save/events/Halloween.h"
#include "save/events/NewHero.h"
#include "services/remote/RemoteConfigService.h"
#include "ui/events/pattern/EventPanel.h"
#include "ui/menu/UIBaseButtonMainMenu.h"

namespace {
constexpr double Patience = 5;  // seconds for which a new day waits for its dates
constexpr double RetryPause = 60;

// Today, and the latest day of which that is certain: a time server may answer only while the game runs.
std::pair<DateTime, DateTime> Today() { return {UnbiasedTime::UtcNow().Date(), UnbiasedTime::Certain().Date()}; }

// What the records were last brought in line with. It outlasts the menu.
std::pair<DateTime, DateTime> followedDay;
std::map<std::string, std::string> followedDates;
std::set<GameEvent> lasting;

// The game was offline when it asked for them, or did not know the time yet: no event can end by them.
bool AreDatesOld() { return Save::RemoteConfig.FetchedAt() < UnbiasedTime::Certain().Date(); }

// They note which events are on.
void FixRecords() {
    const std::initializer_list<BaseDataSave*> records = {&Save::Halloween, &Save::Christmas, &Save::NewHeroMode};
    for (BaseDataSave* record : records) {
        record->Fix();
        record->Save();
    }
}

// Opens and ends events while the game runs: when a day begins, and when their dates come later than the start. Nobody
// else ends them.
class CalendarWatch : public Component {
    void OnWake() override { Follow(); }
    void OnEnable() override { RunWhileLive(Watch(), Segment::Real); }

    Routine Watch() {
        double retry = Time::Real() + RetryPause;
        for (;;) {
            co_await Seconds(1);
            if (followedDay != Today() || (AreDatesOld() && Time::Real() >= retry)) {
                retry = Time::Real() + RetryPause;
                Task<> fetching = Game().GetService<IRemoteConfigService>()->Fetch();
                double limit = Time::Real() + Patience;
                co_await Until([fetching, limit] { return fetching.Done() || Time::Real() >= limit; });
            }
            co_await Until([] { return !IsHeld(); });
            if (!Follow()) continue;
            for (auto* button : Menu().AllBelow<UIBaseButtonMainMenu>()) button->CheckShowButton();
        }
    }

    static bool IsHeld() {
        auto holdsEnd = [](EventPanel* panel) { return panel->HoldsEnd(); };
        return std::ranges::any_of(Menu().AllBelow<EventPanel>(), holdsEnd);
    }
    static Object& Menu() { return SceneRoot::Current()->Owner(); }

    // False: nothing has changed.
    static bool Follow() {
        std::set<GameEvent> ended = Turns::Follow();
        bool isChanged = followedDay != Today() || Save::RemoteConfig.Configs != followedDates;
        if (!isChanged && ended.empty()) return false;
        followedDay = Today();
        followedDates = Save::RemoteConfig.Configs;
        FixRecords();
        // One may also be over by its dates while its record waits for newer ones.
        for (GameEvent event : std::exchange(lasting, Turns::Lasting()))
            if (!lasting.contains(event)) ended.insert(event);
        for (GameEvent event : ended) On::EventOver.Post(event);
        return true;
    }
};
COMPONENT(CalendarWatch)
}  // namespace
