// Event buttons that differ from the others. ButtonEvent.cpp contains what all of them do.
#include "content/seasonal/EventMode.h"
#include "engine/base/Log.h"
#include "engine/screen/Image.h"
#include "framework/Texts.h"
#include "panels/SceneRoot.h"
#include "save/events/DailyBoss.h"
#include "save/events/NewHero.h"
#include "ui/events/hub/ButtonEvent.h"
#include "ui/menu/UIFixMenu.h"

namespace {
// Logs when the panel opens.
class ButtonEventPizza : public ButtonEvent {
    void Open() override {
        Log("set ui");
        ButtonEvent::Open();
    }
};
COMPONENT(ButtonEventPizza, ButtonEvent);

// Shows the new hero, whom the shop's banner features.
class UIButtonNewHeroMainMenu : public ButtonEvent {
public:
    Image* icon = nullptr;
    FIELDS_AFTER(ButtonEvent, icon)

    // Opens the hero's event in the Events tab, which explains itself if the event has just ended.
    void OnClicked() override {
        GetPanel<UIFixMenu>().OpenTab(TabViewStatus::Event);
        On::RequestChangeToEvent.Post(EventModeID::NewHero);
    }

private:
    void OnWake() override { Listen(On::BannerHeroChanged, &UIButtonNewHeroMainMenu::ShowHero); }
    void OnEnable() override {
        ButtonEvent::OnEnable();
        ShowHero();
    }
    void ShowHero() { icon->SetPicture(GetSpec().GetTokenIcon()); }
};
COMPONENT(UIButtonNewHeroMainMenu, ButtonEvent);

// Shows the time until midnight in the device's time zone.
class UIIconDailyBoss : public ButtonEvent {
    std::optional<TimeSpan> GetRemainingTime() const override {
        return TimeSpan::FromSeconds(DailyBossUtils::GetCooldownTimeToEndDay());
    }
    std::string FormatRemainingTime(TimeSpan remainingTime) const override {
        return MathHelper::FormatHoursMinutesAndSeconds(int(remainingTime.TotalSeconds()));
    }
};
COMPONENT(UIIconDailyBoss, ButtonEvent);
}  // namespace
