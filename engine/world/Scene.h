#pragma once
#include <string>

// The current scene and the next one. A scene is a template with the name "Scene/NAME".
namespace Scenes {
// Returns the name of the current scene. Empty before the first one.
const std::string& GetCurrent();
// Requests the next scene, which waits for ActivatePreloaded(). Does nothing if it is the current scene. Returns false
// if the scene does not exist or another one has been requested.
bool Preload(const std::string& name);
bool HasPreloaded();
// Returns up to .9 while a requested scene is waiting, and otherwise 1. For loading bars.
float GetProgress();
// Starts the requested scene at the end of the step, or after `delay` seconds of game time.
void ActivatePreloaded(float delay = 0);
// Replaces the current scene at the end of the step and cancels any requested one. Returns false if the scene does not
// exist.
bool Load(const std::string& name);
// Whether the current scene was created in this step. Its layout is not complete, so it must not be drawn yet.
bool HasJustStarted();
void Update();
}  // namespace Scenes
