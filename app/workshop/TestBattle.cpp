// Starts a battle for measurements and benchmarks. CrowdedTestBattle.cpp adds many enemies to it.
#include "app/workshop/TestBattle.h"

#include "app/Assets.h"
#include "battle/campaign/ZoneLevels.h"
#include "battle/fight/Factory.h"
#include "battle/fighters/Player.h"
#include "engine/App.h"
#include "engine/Step.h"
#include "engine/base/Files.h"
#include "engine/world/Scene.h"
#include "framework/Events.h"

namespace {
// Starts the game if it is not running, and waits until everything is loaded.
void StartGame() {
    if (App::IsRunning()) return;
    LoadAssets();
    App::Start(GetSessionTemporaryFolder(), "Splash");
    while (On::LoadSuccess.PostCount == 0) StepWorld();
}

void OpenFirstMap() {
    Scenes::Load("0");
    constexpr int stepsUntilReady = 10;
    SimulateSteps(stepsUntilReady);
}

void RemoveEnemies() {
    ZoneLevels::GetCurrent()->EndLevel();  // stops the waves
    Factory::GetCurrent()->Clear();
}

// Protects the player until the next test battle.
void MakePlayerImmune() {
    static ScopedHold immunity;
    immunity = GetPlayer()->Immune.SetTemporarily();
}
}  // namespace

void StartTestBattle() {
    StartGame();
    OpenFirstMap();
    On::RunGame.Post();
    RemoveEnemies();
    MakePlayerImmune();
}

void LoadTables() { StartTestBattle(); }  // the start of the game loads them

void SimulateSteps(int count) {
    for (int i = 0; i < count; i++) StepWorld();
}
