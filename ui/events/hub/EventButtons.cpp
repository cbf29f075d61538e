// The buttons of the Battle tab that open events.
#include "engine/base/Log.h"
#include "engine/device/Language.h"
#include "engine/screen/Image.h"
#include "framework/Texts.h"
#include "panels/SceneRoot.h"
#include "panels/dialogs/ShowToast.h"
#include "save/events/DailyBoss.h"
#include "save/events/NewHero.h"
#include "ui/events/hub/EventModeItem.h"
#include "ui/events/pattern/EventPart.h"
#include "ui/menu/UIBaseButtonMainMenu.h"
#include "ui/menu/UIFixMenu.h"

namespace {
// A button for an event. Shows the remaining time, and disappears when the event is over.
class ButtonEvent : public UIBaseButtonMainMenu, public NeedsEvent {
public:
    // Whether the button stays visible after the last battle, as long as the event's shop is open.
    bool staysForShops = true;
    FIELDS_AFTER(UIBaseButtonMainMenu, staysForShops)

    void OnClicked() override {
        if (IsEnable()) Open();
        else ShowToast("End_Event");
    }

protected:
    virtual void Open() { UIBaseButtonMainMenu::OnClicked(); }
    GameEvent Event() const { return GetComponent<InEvent>()->Event; }
    const EventTimeWindow& Window() const { return EventSpec::Get(Event()).Window; }

    bool IsEnable() const override {
        const auto eventInCalendar = EventModeID(Event());  // both enumerations have the same numbers
        auto* row = Base::EventMode.Find(eventInCalendar);
        if (row && !EventModeItem::Create(row->Id).IsUnlock) return false;
        return staysForShops ? Window().IsInSeason() : Window().IsActive();
    }
    std::optional<TimeSpan> GetRemainingTime() const override { return Window().GetTimeLeft(); }
    std::string FormatRemainingTime(TimeSpan remainingTime) const override {
        return Window().IsActive() ? MathExtension::Show(remainingTime) : Tr("End_Event");
    }
};
COMPONENT(ButtonEvent, UIBaseButtonMainMenu);

// Also logs when the button opens its panel, for test scripts.
class ButtonEventPizza : public ButtonEvent {
    void Open() override {
        Log("set ui");
        ButtonEvent::Open();
    }
};
COMPONENT(ButtonEventPizza, ButtonEvent);

// Shows the hero who is featured on the shop's banner.
class UIButtonNewHeroMainMenu : public ButtonEvent {
public:
    Image* icon = nullptr;
    FIELDS_AFTER(ButtonEvent, icon)

    // Opens the hero's event in the Events tab, which explains itself if the event has just ended.
    void OnClicked() override {
        GetPanel<UIFixMenu>().ChangeStatus(TabViewStatus::Event);
        On::RequestChangeToEvent.Post(EventModeID::NewHero);
    }

private:
    void OnWake() override { Listen(On::BannerHeroChanged, &UIButtonNewHeroMainMenu::ShowHero); }
    void OnEnable() override {
        ButtonEvent::OnEnable();
        ShowHero();
    }
    void ShowHero() { icon->SetPicture(EventSpec::Get(Event()).GetTokenIcon()); }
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
