/*
 * Keeps one describe function per event and turns them into specs only when a spec is first
 * requested, so Exists() works without building any.
 */
#include "ui/events/spec/EventSpec.h"

namespace {
std::map<GameEvent, EventSpec (*)()>& GetRegistry() {
    // A local static is created on first use, so EventDescription objects in other files can
    // register during static initialization in any order.
    static std::map<GameEvent, EventSpec (*)()> registry;
    return registry;
}

std::map<GameEvent, EventSpec> CreateAllSpecs() {
    std::map<GameEvent, EventSpec> specs;
    for (auto& [event, describe] : GetRegistry()) specs.emplace(event, describe());
    return specs;
}
}  // namespace

EventDescription::EventDescription(GameEvent event, EventSpec (*describe)()) { GetRegistry()[event] = describe; }

const std::map<GameEvent, EventSpec>& EventSpec::GetAll() {
    // Built once: an event registered after the first call is missing here, and at() in Get()
    // throws for it.
    static const std::map<GameEvent, EventSpec> specs = CreateAllSpecs();
    return specs;
}

bool EventSpec::Exists(GameEvent event) { return GetRegistry().contains(event); }

const EventSpec& EventSpec::Get(GameEvent event) { return GetAll().at(event); }
