#include "ui/battle/hud/UILevelStrip.h"

#include "content/battle/Zone.h"
#include "engine/screen/Box.h"
#include "engine/screen/FillRows.h"
#include "framework/Constant.h"
#include "save/run/Zone.h"
#include "ui/battle/hud/UIMainGameNode.h"

COMPONENT(UILevelStrip)

void UILevelStrip::ShowLevels() {
    const ZoneData& run = Live::Zone;
    const auto& levels = Base::Zone[run.Zone].Level;
    std::string namePrefix = Constant::IsEventZone(run.Zone) ? "" : std::to_string(run.Zone + 1) + "-";
    float gapCount = float(std::max<size_t>(levels.size() - 1, 1));
    int level = 0;
    FillRows(*nodes, *nodePrb, levels, [&](UIMainGameNode& node, const LevelEntity& levelEntity) {
        node.Set(namePrefix + std::to_string(level + 1), levelEntity.Mission.Type == MissionType::KillBoss);
        node.UpdateStatus(level, run.Level);
        node.GetComponent<Box>()->X = (float(level) / gapCount - .5f) * Width;
        level++;
    });
    progress->SetValue(float(run.Level), gapCount);
}
