// Benchmarks of the menu, also for a player who has collected two years of chests and never fused any equipment.
#include "app/workshop/TestBattle.h"
#include "engine/base/Bench.h"
#include "engine/screen/Screen.h"
#include "engine/world/Scene.h"
#include "panels/SceneRoot.h"
#include "save/DatasaveManager.h"
#include "ui/progression/gear/UIElvolve.h"

namespace {
void OpenMenu() {
    Scenes::Load("Menu");
    SimulateSteps(2);  // the first step creates the scene, the second one starts it
    if (Scenes::GetCurrentSceneName() != "Menu") throw std::runtime_error("the menu does not open");
    Screens::GetVisibleUiBoxes();  // calculates the layout, which the first frame would do
}
const Benchmark openMenu("opening the menu", 300, OpenMenu, StartTestBattle);

void OpenMenuWithFullBag() {
    constexpr int pieceCount = 10'000, level = 0;
    constexpr bool isEquipped = false;
    StartTestBattle();
    for (int i = 0; i < pieceCount; i++) {
        const int pieceId = Base::Equipment[i % Base::Equipment.size()].Id;
        Save::Equipment.CreateEquipment(pieceId, RarityEquipment::Common, level, isEquipped);
    }
    OpenMenu();
}

void FuseAllEquipment() {
    auto& smith = GetPanel<UIElvolve>();
    smith.Show();
    SimulateSteps(1);
    smith.OnClickAutoFuse();
    SimulateSteps(1);
}
const Benchmark openSmith("opening the smith and fusing 10,000 pieces", 100, "ms", [] {
    OpenMenuWithFullBag();
    return MeasureCpuMilliseconds(FuseAllEquipment);
});

const Benchmark updateMenu("updating the menu after a change of records, with 10,000 pieces", 16, "ms", [] {
    OpenMenuWithFullBag();
    return MeasureCpuMilliseconds([] { On::RecordsChanged.Post(); });
});
}  // namespace
