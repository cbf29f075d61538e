#pragma once
#include <string>

// The scene that plays, and the next one that is held back until it may begin. A scene is the template "Scene/" + name.
namespace Scenes {
// The name of the current scene; empty before the first.
const std::string& GetCurrent();
// Gets a scene ready behind the current one, unless it is that. False: there is no such scene, or another one is on its
// way already.
bool Preload(const std::string& name);
bool HasPreloaded();
// 0 to 0.9 while a held scene gets ready, 1 when it plays.
float GetProgress();
// Lets the held scene in at the end of the step, or after some game seconds.
void ActivatePreloaded(float delay = 0);
// Drops the held scene and begins this one at the end of the step. False: there is no such scene.
bool Load(const std::string& name);
// The current scene came in with this step. It has started, but nothing has its place yet, so it is not to be seen.
bool HasJustStarted();
void Update();
}  // namespace Scenes
