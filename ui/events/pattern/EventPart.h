#pragma once
#include "engine/world/Object.h"
#include "save/DatasaveManager.h"
#include "ui/events/spec/EventSpec.h"

// Says which event its object and all below it belong to.
//
//     UITitanSeason   InEvent Event=Titan EventPanel
class InEvent : public Component {
public:
    GameEvent Event = GameEvent::BattleFood;
    FIELDS(Event)
};

// Whatever asks for that event; without one above it, the game would end there. `--check-content` names it.
class NeedsEvent {
public:
    virtual ~NeedsEvent() = default;
};

// Something on a screen that shows the event it stands in. It is redrawn when it appears and whenever that changes.
template <class Base = Component>
class EventPart : public Base, public NeedsEvent {
public:
    const EventSpec& Spec() const { return EventSpec::Of(this->Owner().template GetAbove<InEvent>()->Event); }

protected:
    virtual void Redraw() = 0;

    void OnWake() override {
        Base::OnWake();
        auto look = [this] {
            if (this->IsLive()) Redraw();
        };
        following = Spec().Changes.Listen(look);
        following.push_back(On::DayBegins.Listen(look));
    }
    void OnEnable() override {
        Base::OnEnable();
        Redraw();
    }

private:
    std::vector<Subscription> following;
};
