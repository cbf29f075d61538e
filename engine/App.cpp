#include "engine/App.h"

#include <filesystem>

#include "engine/Step.h"
#include "engine/Window.h"
#include "engine/base/Time.h"
#include "engine/device/Preferences.h"
#include "engine/pictures/Draw.h"
#include "engine/screen/Input.h"
#include "engine/screen/Screen.h"
#include "engine/sound/Sound.h"
#include "engine/view/DrawWorld.h"
#include "engine/world/Scene.h"
#include "engine/world/World.h"

namespace {
bool running = false, inBackground = false, minimised = false, hasFocus = true;
double steppedAt = 0;  // by the device's uptime
std::string home;
}  // namespace

namespace App {
bool IsRunning() { return running; }

bool OpenPreferences() {
    std::error_code saidByOpen;
    std::filesystem::create_directories(home, saidByOpen);
    return Preferences::Open(home + "/preferences.db");
}

bool Begin(const std::string& folder, const std::string& scene) {
    home = folder;
    OpenPreferences();
    running = Scenes::Load(scene);
    return running;
}

bool Step() {
    if (Window::IsOpen()) Window::Step();
    Sound::Step();
    if (running && !inBackground) {
        StepWorld();
        steppedAt = Clock::Uptime();
    } else {
        Clock::Pass(Time::Step);
    }
    if (Draw::IsWatched() && !Scenes::HasJustBegun() && Window::HasPicture()) Draw();
    return running;
}

bool Draw(const std::string& saveTo) {
    Draw::Begin();
    DrawWorld();
    Screens::Draw();
    bool saved = saveTo.empty() || Draw::Save(saveTo);
    Draw::End();
    return saved;
}

void SetFocus(bool on) {
    hasFocus = on;
    if (on) return On::GotFocus.Post();
    Input::LetGo();
    On::LostFocus.Post();
}

bool HasFocus() { return hasFocus; }

void Minimise() {
    minimised = true;
    SetBackground(true);
}

void WakeUp() {
    if (inBackground) return;
    Minimise();
    SetBackground(false);
}

bool IsMinimised() { return minimised; }

double SecondsAway() { return Clock::Uptime() - steppedAt; }

void SetBackground(bool on) {
    if (!on) minimised = false;
    if (!running || std::exchange(inBackground, on) == on) return;
    if (on) Input::LetGo();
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
