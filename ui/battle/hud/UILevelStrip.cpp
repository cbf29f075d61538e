#include "ui/battle/hud/UILevelStrip.h"

#include "content/battle/Zone.h"
#include "engine/screen/Box.h"
#include "engine/screen/FillRows.h"
#include "framework/Constant.h"
#include "save/run/Zone.h"
#include "ui/battle/hud/UIMainGameNode.h"

COMPONENT(UILevelStrip);

namespace {
// Returns a name such as "3-1", or only the number of the level in zones of events.
std::string GetLevelName(int zoneIndex, int levelIndex) {
    const std::string levelNumber = std::to_string(levelIndex + 1);
    if (Constant::IsEventZone(zoneIndex)) return levelNumber;
    return std::to_string(zoneIndex + 1) + "-" + levelNumber;
}
}  // namespace

void UILevelStrip::ShowLevels() {
    const int zoneIndex = Live::Zone.Zone, currentLevel = Live::Zone.Level;
    const auto& levels = Base::Zone[zoneIndex].Level;
    const int levelCount = int(levels.size());
    const float gapCount = float(std::max(levelCount - 1, 1));
    FillRows(*nodes, *nodePrb, std::views::iota(0, levelCount), [&](UIMainGameNode& node, int level) {
        const bool hasBoss = levels[size_t(level)].Mission.Type == MissionType::KillBoss;
        const bool isFinalBoss = hasBoss && level == levelCount - 1;
        node.Set(isFinalBoss ? "" : GetLevelName(zoneIndex, level), hasBoss);
        node.UpdateStatus(level, currentLevel);
        node.GetComponent<Box>()->X = (float(level) / gapCount - .5f) * Width;
    });
    progress->SetValue(float(currentLevel), gapCount);
}
