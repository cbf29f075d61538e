// The life of the app: start, main loop, background and end. While the player uses another app, the game is in the
// background and its world stands still.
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
enum class State {
    Ended,
    Foreground,
    Background,  // the player uses another app, or the device sleeps
};
State state = State::Ended;
bool isMinimised = false;  // whether the game is in the background because its window is minimised
bool hasFocus = true;
double lastStepTime = 0;  // device uptime at the last step, in seconds
std::string dataFolder;   // set by Start()

void AdvanceWorldAndClocks() {
    StepWorld();
    lastStepTime = Clock::GetDeviceUptime();
}

// Lets time pass in a test script, which simulates the device's clocks. Does nothing if the clocks are real.
void AdvanceOnlyClocks() { Clock::AdvanceSimulatedClocks(Time::Step); }
}  // namespace

namespace App {
bool IsRunning() { return state != State::Ended; }

bool OpenPreferencesFile() {
    std::error_code ignoredError;
    std::filesystem::create_directories(dataFolder, ignoredError);
    return Preferences::Open(dataFolder + "/preferences.db");
}

bool Start(const std::string& profileFolder, const std::string& firstScene) {
    dataFolder = profileFolder;
    OpenPreferencesFile();  // if this fails, the game runs without saving, and tells the player
    state = Scenes::Load(firstScene) ? State::Foreground : State::Ended;
    return IsRunning();
}

bool RunMainLoopStep() {
    if (Window::IsOpen()) Window::WaitForNextStepAndProcessInput();
    Sound::Update();
    if (state == State::Foreground) AdvanceWorldAndClocks();
    else AdvanceOnlyClocks();
    if (Scenes::HasSceneJustStarted()) Renderer::ClearOldTextures();
    const bool isLayoutComplete = !Scenes::HasSceneJustStarted();
    const bool canDraw = Renderer::HasVisibleWindow() && isLayoutComplete;
    if (canDraw && Window::ShouldDrawFrame()) DrawFrame();
    return IsRunning();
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
    if (state != State::Foreground) return;
    state = State::Background;
    Input::ReleaseFingersAndKeys();
    Sound::SetPaused(true);
    On::Background.Post();
}

void Minimise() {
    if (!IsRunning()) return;
    isMinimised = true;  // set first, because listeners of On::Background call IsMinimised()
    MoveToBackground();
}

void MoveToForeground() {
    if (state != State::Background) return;
    state = State::Foreground;
    isMinimised = false;
    Sound::SetPaused(false);
    On::Foreground.Post();
}

// While the device slept, no event told the game that the player was away. So the game catches up on these events now.
// It counts as minimised, because players who leave the game in another way can lose a duel.
void HandleDeviceWakeUp() {
    if (state != State::Foreground) return;
    Minimise();
    MoveToForeground();
}

bool IsMinimised() { return isMinimised; }

double GetSecondsSinceLastUpdate() { return Clock::GetDeviceUptime() - lastStepTime; }

void Quit() {
    if (!IsRunning()) return;
    state = State::Ended;
    isMinimised = false;
    On::Quit.Post();
    Preferences::Close();
}

}  // namespace App
