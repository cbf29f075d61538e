#pragma once
#include "panels/RecordView.h"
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

// Something on a screen that shows the event it stands in.
template <class Base = Component>
class EventPart : public RecordView<Base>, public NeedsEvent {
public:
    const EventSpec& GetSpec() const { return EventSpec::Get(this->Owner().template FindInParents<InEvent>()->Event); }
};
