#pragma once
#include <string>

// The failures that tests simulate with Preferences::SimulateFailure() and Preferences::SimulateCrashInWrite(). The
// preferences call these functions where the real failure would occur. Without a simulation, they do nothing.
namespace SimulatedStorage {

// Locks the profile as another instance of the game would do, if a test simulates this instance.
void LockForOtherInstance(const std::string& profilePath);
// Thrown instead of writing, from the simulated crash until the game starts again. This is no std::exception, because a
// game that has crashed reports no errors.
struct Crash {};
void ThrowIfCrashed();
// Throws if a test simulates a full disk.
void ThrowIfFull();
// Counts a write. Simulates a crash if the test has planned the crash for this write.
void CrashIfPlanned();
// Cancels a planned crash, and starts the game again after a simulated one.
void CancelCrash();

}  // namespace SimulatedStorage
