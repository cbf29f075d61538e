// The life of the app: start, main loop, background and end.
#include "engine/App.h"

#include <filesystem>

#include "engine/Step.h"
#include "engine/Window.h"
#include "engine/base/Time.h"
#include "engine/device/Preferences.h"
#include "engine/pictures/Renderer.h"
#include "engine/screen/Input.h"
#include "engine/screen/Screen.h"
#include "engine/sound/Sound.h"
#include "engine/view/DrawWorld.h"
#include "engine/world/Scene.h"
#include "engine/world/World.h"

namespace {
bool running = false, hasFocus = true;
bool inBackground = false;  // whether the world stands still, because the player uses another app
bool minimised = false;     // whether the window is hidden; a minimised app is always in the background
double lastStepTime = 0;    // device uptime at the last step, in seconds
std::string dataFolder;

void AdvanceWorldAndClocks() {
    StepWorld();
    lastStepTime = Clock::GetDeviceUptime();
}

// Lets time pass in a test script, which simulates the device's clocks. Does nothing if the clocks are real.
void AdvanceOnlyClocks() { Clock::AdvanceSimulatedClocks(Time::Step); }
}  // namespace

namespace App {
bool IsRunning() { return running; }

bool OpenPreferencesFile() {
    std::error_code ignoredError;
    std::filesystem::create_directories(dataFolder, ignoredError);
    return Preferences::Open(dataFolder + "/preferences.db");
}

bool Start(const std::string& profileFolder, const std::string& firstScene) {
    dataFolder = profileFolder;
    OpenPreferencesFile();  // if this fails, the game runs without saving, and tells the player
    running = Scenes::Load(firstScene);
    return running;
}

bool RunMainLoopStep() {
    if (Window::IsOpen()) Window::WaitForNextStepAndProcessInput();
    Sound::Update();
    const bool isWorldPaused = !running || inBackground;
    if (isWorldPaused) AdvanceOnlyClocks();
    else AdvanceWorldAndClocks();
    const bool isLayoutComplete = !Scenes::HasSceneJustStarted();
    const bool canDraw = Renderer::HasVisibleWindow() && isLayoutComplete;
    if (canDraw && Window::ShouldDrawFrame()) DrawFrame();
    return running;
}

bool DrawFrame(const std::string& screenshotPath) {
    Renderer::BeginFrame();
    DrawWorld();
    Screens::DrawAllScreens();
    const bool hasFailed = !screenshotPath.empty() && !Renderer::SaveScreenshot(screenshotPath);
    Renderer::EndFrame();
    return !hasFailed;
}

void SetFocus(bool isFocused) {
    hasFocus = isFocused;
    if (isFocused) {
        On::GotFocus.Post();
    } else {
        Input::ReleaseFingersAndKeys();
        On::LostFocus.Post();
    }
}

bool HasFocus() { return hasFocus; }

void MoveToBackground() {
    if (!running || inBackground) return;
    inBackground = true;
    Input::ReleaseFingersAndKeys();
    Sound::SetPaused(true);
    On::Background.Post();
}

void MoveToForeground() {
    minimised = false;
    if (!running || !inBackground) return;
    inBackground = false;
    Sound::SetPaused(false);
    On::Foreground.Post();
}

void Minimise() {
    minimised = true;
    MoveToBackground();
}

// While the device slept, nobody could tell the game that the player was away. So it catches up on the events now.
void HandleDeviceWakeUp() {
    if (inBackground) return;
    Minimise();
    MoveToForeground();
}

bool IsMinimised() { return minimised; }

double GetSecondsSinceLastUpdate() { return Clock::GetDeviceUptime() - lastStepTime; }

void Quit() {
    if (!running) return;
    running = false;
    On::Quit.Post();
    Preferences::Close();
}

}  // namespace App
