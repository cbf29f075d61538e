// Finds the game's services, and informs them when the app pauses, continues or ends. ServiceStart.cpp starts them.
#include "framework/Architecture.h"

#include <algorithm>

#include "engine/App.h"
#include "engine/base/Log.h"

void* Architecture::FindService(std::type_index interfaceType) const {
    if (isDestroyed) {
        LogError("[Architecture] Game is already destroyed. Please check IsDestroyed before accessing instance.");
        return nullptr;
    }
    const ServiceEntry* entry = FindEntry(interfaceType);
    return entry ? entry->InterfacePointer : nullptr;
}

const ServiceEntry* Architecture::FindEntry(std::type_index interfaceType) const {
    const auto found = std::ranges::find(services, interfaceType, &ServiceEntry::Interface);
    return found == services.end() ? nullptr : &*found;
}

void Architecture::AddOrReplaceService(ServiceEntry service) {
    const auto existing = std::ranges::find(services, service.Interface, &ServiceEntry::Interface);
    if (existing == services.end()) services.push_back(service);
    else *existing = service;
}

void Architecture::Pause(bool shouldPause) {
    if (shouldPause == isPaused) return;
    isPaused = shouldPause;
    NotifyServices(isPaused ? &IService::OnPause : &IService::OnResume);
}

void Architecture::NotifyServices(void (IService::*method)()) {
    // Uses an index, because a service can register another service in the called method.
    for (size_t i = 0; i < services.size(); i++) (services[i].Service->*method)();
}

void Architecture::OnWake() {
    Listen(On::Background, &Architecture::OnBackground);
    Listen(On::Foreground, &Architecture::OnForeground);
    Listen(On::GotFocus, &Architecture::OnFocus);
    Listen(On::LostFocus, &Architecture::OnLostFocus);
    Listen(On::Quit, &Architecture::OnQuit);
}

void Architecture::Update() {
    if (!isPaused) NotifyServices(&IService::OnUpdate);
}

void Architecture::OnQuit() {
    isDestroyed = true;
    ApplicationQuitEvent.Raise();
    NotifyServices(&IService::OnTerminate);
}

// Terminates the services if the object is destroyed although the app does not quit, for example in tests.
void Architecture::OnDestroy() {
    const bool hasAlreadyQuit = isDestroyed;
    isDestroyed = true;
    if (!hasAlreadyQuit) NotifyServices(&IService::OnTerminate);
}
