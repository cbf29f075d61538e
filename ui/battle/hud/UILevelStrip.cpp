#include "ui/battle/hud/UILevelStrip.h"

#include "content/battle/Zone.h"
#include "engine/screen/Box.h"
#include "engine/screen/FillRows.h"
#include "framework/Constant.h"
#include "save/run/Zone.h"
#include "ui/battle/hud/UIMainGameNode.h"

COMPONENT(UILevelStrip);

void UILevelStrip::ShowLevels() {
    const ZoneData& run = Live::Zone;
    const auto& levels = Base::Zone[run.Zone].Level;
    const int levelCount = int(levels.size());
    const float gapCount = float(std::max(levelCount - 1, 1));
    const std::string namePrefix = Constant::IsEventZone(run.Zone) ? "" : std::to_string(run.Zone + 1) + "-";
    FillRows(*nodes, *nodePrb, std::views::iota(0, levelCount), [&](UIMainGameNode& node, int level) {
        const bool hasBoss = levels[size_t(level)].Mission.Type == MissionType::KillBoss;
        node.Set(namePrefix + std::to_string(level + 1), hasBoss);
        node.UpdateStatus(level, run.Level);
        node.GetComponent<Box>()->X = (float(level) / gapCount - .5f) * Width;
    });
    progress->SetValue(float(run.Level), gapCount);
}
