#pragma once
#include "panels/RecordView.h"
#include "ui/events/spec/EventSpec.h"

// Sets the event to which its object and all child objects belong. Example of a line in a screen template:
//
//     UITitanSeason   InEvent Event=Titan EventPanel
class InEvent : public Component {
public:
    GameEvent Event = GameEvent::BattleFood;
    FIELDS(Event)
};

// Base class for components that need an InEvent component on their own object or a parent. The command-line option
// --check-content reports objects without one.
class NeedsEvent {
public:
    virtual ~NeedsEvent() = default;
};

// Base class for components that display data of the event to which they belong, see InEvent.
template <class Base = Component>
class EventPart : public RecordView<Base>, public NeedsEvent {
public:
    const EventSpec& GetSpec() const {
        return EventSpec::Get(this->Owner().template FindComponentInParents<InEvent>()->Event);
    }
};
