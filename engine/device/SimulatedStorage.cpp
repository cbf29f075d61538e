/*
 * Holds the failure and the crash countdown set by a test in shared variables, which the other
 * functions check when called. A crash lasts until CancelCrash() resets it.
 */
#include "engine/device/SimulatedStorage.h"

#include <stdexcept>

#include "engine/device/Preferences.h"
#include "engine/device/ProfileLock.h"

namespace {
using Preferences::SimulatedFailure;

SimulatedFailure currentFailure = SimulatedFailure::None;
ScopedHold otherInstanceLock;

int writesUntilCrash = 0;  // 0 = no crash is planned
std::function<void()> crashCallback;
bool hasCrashed = false;
}  // namespace

void Preferences::SimulateFailure(SimulatedFailure failure) {
    currentFailure = failure;
    // Ends a simulated lock even if the new failure is Locked again; the next
    // LockForOtherInstance() then takes it anew.
    otherInstanceLock.Release();
}

void Preferences::SimulateCrashInWrite(int writeNumber, std::function<void()> onCrash) {
    writesUntilCrash = writeNumber;
    crashCallback = std::move(onCrash);
}

bool Preferences::HasSimulatedCrashOccurred() { return hasCrashed; }

void SimulatedStorage::LockForOtherInstance(const std::string& profilePath) {
    const bool isSimulated = currentFailure == SimulatedFailure::Locked;
    if (isSimulated && !otherInstanceLock) otherInstanceLock = LockProfile(profilePath);
}

void SimulatedStorage::ThrowIfFull() {
    if (currentFailure == SimulatedFailure::Full) throw std::runtime_error("the disk is full");
}

void SimulatedStorage::CrashIfPlanned() {
    // Also returns after the crash, when the count is 0 again, so only ThrowIfCrashed() stops
    // later writes.
    if (writesUntilCrash == 0) return;
    writesUntilCrash--;
    // Planned as 3, the count goes 2, 1, 0: the third call crashes.
    hasCrashed = writesUntilCrash == 0;
    if (hasCrashed) crashCallback();
    ThrowIfCrashed();
}

void SimulatedStorage::ThrowIfCrashed() {
    if (hasCrashed) throw Crash();
}

void SimulatedStorage::CancelCrash() {
    writesUntilCrash = 0;
    hasCrashed = false;
}
