#include "ui/battle/hud/UILevelStrip.h"

#include "content/battle/Zone.h"
#include "engine/screen/Box.h"
#include "engine/screen/FillRows.h"
#include "framework/Constant.h"
#include "save/run/Zone.h"
#include "ui/battle/hud/UIMainGameNode.h"

COMPONENT(UILevelStrip)

void UILevelStrip::Show() {
    const ZoneData& run = Live::Zone;
    const auto& levels = Base::Zone[run.Zone].Level;
    std::string zone = Constant::IsEventZone(run.Zone) ? "" : std::to_string(run.Zone + 1) + "-";
    float gaps = float(std::max<size_t>(levels.size() - 1, 1));
    int level = 0;
    FillRows(*nodes, *nodePrb, levels, [&](UIMainGameNode& node, const LevelEntity& plan) {
        node.Set(zone + std::to_string(level + 1), plan.Mission.Type == MissionType::KillBoss);
        node.UpdateStatus(level, run.Level);
        node.Get<Box>()->X = (float(level) / gaps - .5f) * Width;
        level++;
    });
    progress->SetValue(float(run.Level), gaps);
}
