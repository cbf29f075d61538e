#include "ui/events/spec/EventSpec.h"

namespace {
std::map<GameEvent, EventSpec (*)()>& Descriptions() {
    static std::map<GameEvent, EventSpec (*)()> known;
    return known;
}

std::map<GameEvent, EventSpec> DescribeAll() {
    std::map<GameEvent, EventSpec> all;
    for (auto& [event, describe] : Descriptions()) all.emplace(event, describe());
    return all;
}
}  // namespace

EventDescription::EventDescription(GameEvent event, EventSpec (*describe)()) { Descriptions()[event] = describe; }

const std::map<GameEvent, EventSpec>& EventSpec::GetAll() {
    static const std::map<GameEvent, EventSpec> all = DescribeAll();
    return all;
}

bool EventSpec::Exists(GameEvent event) { return Descriptions().contains(event); }

const EventSpec& EventSpec::Get(GameEvent event) { return GetAll().at(event); }
