#include "framework/UnbiasedTime.h"
#include "panels/SceneRoot.h"
#include "save/RemoteConfig.h"
#include "save/events/Bingo.h"
#include "save/events/Christmas.h"
#include "save/events/Halloween.h"
#include "save/events/Pizza.h"
#include "save/events/Wheel.h"
#include "save/quests/BattlePass.h"
#include "services/remote/RemoteConfigService.h"
#include "ui/events/pattern/EventPanel.h"
#include "ui/menu/UIBaseButtonMainMenu.h"

namespace {
// What the records were last brought in line with. It outlasts the menu.
DateTime followedDay;
std::map<std::string, std::string> followedDates;

void FixRecords() {
    const std::initializer_list<BaseDataSave*> records = {&Save::Halloween,
                                                          &Save::Christmas,
                                                          &Save::BattleFood,
                                                          &Save::Bingo,
                                                          &Save::MissionBingoSave,
                                                          &Save::WheelOfFortuneSave,
                                                          &Save::WheelOfFortuneMissionSave,
                                                          &Save::BattlePassVaruziv,
                                                          &Save::BattlePassCharacterCollectionSave};
    for (BaseDataSave* record : records) {
        record->Fix();
        record->Save();
    }
}

// Opens and closes events while the game runs: when a day begins, and when their dates come later than the start.
class CalendarWatch : public Component {
    void OnWake() override { Follow(); }
    void OnEnable() override { RunWhileLive(Watch(), Segment::Real); }

    Routine Watch() {
        for (;;) {
            co_await Seconds(1);
            Object& menu = SceneRoot::Current()->Owner();
            auto isBusy = [](EventPanel* panel) { return bool(panel->Busy); };
            if (std::ranges::any_of(menu.AllBelow<EventPanel>(), isBusy) || !Follow()) continue;
            for (auto* button : menu.AllBelow<UIBaseButtonMainMenu>()) button->CheckShowButton();
        }
    }

    // False: nothing has changed.
    static bool Follow() {
        DateTime today = UnbiasedTime::UtcNow().Date();
        if (today == followedDay && Save::RemoteConfig.Configs == followedDates) return false;
        bool isNextDay = followedDay != DateTime() && today != followedDay;
        if (isNextDay) Game().GetService<IRemoteConfigService>()->Fetch();
        followedDay = today;
        followedDates = Save::RemoteConfig.Configs;
        FixRecords();
        return true;
    }
};
COMPONENT(CalendarWatch)
}  // namespace
