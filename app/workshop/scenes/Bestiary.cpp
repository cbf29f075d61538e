// A test scene in which any enemy fights against a training dummy. assets/scenes/bestiary.txt contains its objects.
#include "app/workshop/scenes/TrainingDummy.h"
#include "content/Content.h"
#include "engine/script/Script.h"
#include "framework/Events.h"
#include "save/Tuning.h"

namespace {
// Prepares the scene, because it starts without the loading screen and without the announcements of a real battle.
class Bestiary : public Component {
    void OnWake() override {
        LoadContent("assets/tables");
        LoadTuning(AbTestVariant::B);  // of most players
        Listen(On::ShowAlert, &Bestiary::SkipBossAnnouncement);
    }
    // A boss waits until its announcement ends.
    void SkipBossAnnouncement(Enemy& boss) { On::HideAlert.Post(boss); }
};
COMPONENT(Bestiary);

// The following objects add commands and conditions to the language of test scripts.

void SetStrength(ScriptWords& words) {
    TrainingDummy& dummy = TrainingDummy::GetCurrent();
    dummy.Dmg.Base = float(words.ReadNextNumber());
    dummy.Reach = words.HasMoreWords() ? float(words.ReadNextNumber()) : TrainingDummy::DefaultReach;
}
const ScriptCommand strengthCommand("strength DAMAGE [RANGE]",
                                    "sets the damage and the range with which the training dummy strikes back",
                                    SetStrength);

ScriptResult CompareHitCount(ScriptWords& words) {
    const auto comparison = words.ReadComparison();
    return comparison.Check(double(TrainingDummy::GetCurrent().Hits.size()));
}
const ScriptCondition blowsCondition("blows NUMBER", "the number of hits that the training dummy has taken",
                                     CompareHitCount);
}  // namespace
