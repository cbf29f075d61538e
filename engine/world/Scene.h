#pragma once
#include <string>

// The current scene and the next one. A scene is a template with the name "Scene/NAME".
namespace Scenes {
// Returns the name of the current scene, or an empty string before the first scene.
const std::string& GetCurrentSceneName();
// Selects the next scene, which starts after ActivatePreloadedScene(). Does nothing if the scene is already open.
// Returns false if the scene does not exist or another scene is already preloaded.
bool PreloadScene(const std::string& sceneName);
bool HasPreloadedScene();
// Returns the progress for loading bars: at most .9 while a preloaded scene is waiting, otherwise 1.
float GetLoadingProgress();
// Starts the preloaded scene at the end of the step, or after `delay` seconds of game time.
void ActivatePreloadedScene(float delay = 0);
// Replaces the current scene at the end of the step. Drops any preloaded scene. Returns false if the scene does not
// exist.
bool Load(const std::string& sceneName);
// Whether the current scene was created in this step. Its layout is incomplete, so it must not be drawn yet.
bool HasSceneJustStarted();
void Update();
}  // namespace Scenes
