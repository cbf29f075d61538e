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
bool running = false, inBackground = false, minimised = false, hasFocus = true;
double lastStepTime = 0;  // device uptime at the last step, in seconds
std::string dataFolder;
}  // namespace

namespace App {
bool IsRunning() { return running; }

bool OpenPreferences() {
    std::error_code ignoredError;
    std::filesystem::create_directories(dataFolder, ignoredError);
    return Preferences::Open(dataFolder + "/preferences.db");
}

bool Start(const std::string& profileFolder, const std::string& firstScene) {
    dataFolder = profileFolder;
    OpenPreferences();
    running = Scenes::Load(firstScene);
    return running;
}

bool RunMainLoopStep() {
    if (Window::IsOpen()) Window::ProcessInputAndWaitForNextStep();
    Sound::Update();
    if (running && !inBackground) {
        StepWorld();
        lastStepTime = Clock::GetDeviceUptime();
    } else {
        Clock::AdvanceSimulatedClocks(Time::Step);
    }
    if (Renderer::HasVisibleWindow() && !Scenes::HasSceneJustStarted() && Window::ShouldDrawFrame()) DrawFrame();
    return running;
}

bool DrawFrame(const std::string& screenshotPath) {
    Renderer::BeginFrame();
    DrawWorld();
    Screens::DrawAllScreens();
    bool saved = screenshotPath.empty() || Renderer::SaveScreenshot(screenshotPath);
    Renderer::EndFrame();
    return saved;
}

void SetFocus(bool on) {
    hasFocus = on;
    if (on) return On::GotFocus.Post();
    Input::ReleaseFingersAndKeys();
    On::LostFocus.Post();
}

bool HasFocus() { return hasFocus; }

void Minimise() {
    minimised = true;
    SetInBackground(true);
}

void HandleDeviceWakeUp() {
    if (inBackground) return;
    Minimise();
    SetInBackground(false);
}

bool IsMinimised() { return minimised; }

double GetSecondsSinceLastStep() { return Clock::GetDeviceUptime() - lastStepTime; }

void SetInBackground(bool on) {
    if (!on) minimised = false;
    if (!running || inBackground == on) return;
    inBackground = on;
    if (on) Input::ReleaseFingersAndKeys();
    Sound::SetPaused(on);
    if (on) On::Background.Post();
    else On::Foreground.Post();
}

void Quit() {
    if (!std::exchange(running, false)) return;
    On::Quit.Post();
    Preferences::Close();
}
}  // namespace App
