#include "engine/App.h"

#include "engine/Scene.h"
#include "engine/Time.h"
#include "engine/World.h"

namespace {
bool running = false, inBackground = false;
}  // namespace

namespace App {
bool IsRunning() { return running; }

bool Begin(const std::string& scene) { return running = Scenes::Load(scene); }

bool Step() {
    if (running && !inBackground) World::Step();
    else Clock::Pass(Time::Step);
    return running;
}

void SetBackground(bool on) {
    if (!running || std::exchange(inBackground, on) == on) return;
    on ? On::Background.Post() : On::Foreground.Post();
}

void Quit() {
    if (std::exchange(running, false)) On::Quit.Post();
}
}  // namespace App
