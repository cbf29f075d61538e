#include "content/battle/Ability.h"
#include "content/battle/AbilityChoice.h"
#include "content/battle/Drop.h"
#include "content/battle/Hero.h"
#include "content/battle/Zone.h"
#include "content/check/Fit.h"
#include "framework/Constant.h"

namespace {
void FitWave(Fit& fit, const WaveEntity& wave, const std::string& where) {
    fit.Need(!wave.IdEnemy.empty() && wave.AmountSpawn.size() == wave.IdEnemy.size(), "Zone",
             where + "needs an AmountSpawn for each IdEnemy");
    fit.Need(!wave.MaxAmount.empty(), "Zone", where + "needs a MaxAmount");
    fit.Need(!wave.WaveTime.empty(), "Zone", where + "needs a WaveTime");
    fit.Need(wave.IntervalSpawn > 0, "Zone", where + "needs an IntervalSpawn");
}

void FitLevel(Fit& fit, const LevelEntity& level, const std::string& where) {
    fit.Need(Base::Exp.Find(level.Id), "Exp", "needs a row for level " + std::to_string(level.Id));
    bool hasBoss = false;
    for (int i = 0; i < level.Wave.size(); i++) {
        auto* wave = level.Wave.Find(i);
        fit.Need(wave, "Zone", where + "has no wave " + std::to_string(i));
        if (!wave) continue;
        FitWave(fit, *wave, where + "wave " + std::to_string(i) + " ");
        for (int enemy : wave->IdEnemy) hasBoss |= enemy == level.Mission.Boss;
    }
    MissionType type = level.Mission.Type;
    fit.Need(type == MissionType::Kill || type == MissionType::KillBoss || type == MissionType::Time, "Zone",
             where + "cannot be won");
    fit.Need(type != MissionType::KillBoss || hasBoss, "Zone", where + "never sends its boss");
    fit.Need(type != MissionType::Time || level.Mission.Seconds > 0, "Zone", where + "takes no time");
}

// Any hero can fight in any mode. It may balance an ability anew, but that stays the campaign's ability.
void FitMode(Fit& fit, const AbilityTable& mode, const char* table) {
    for (auto& hero : Base::Hero) {
        int signature = Constant::HeroAbilityMin + hero.Id;
        fit.Need(mode.Find(signature), table, "needs the hero's ability " + std::to_string(signature));
    }
    for (auto& ability : mode) {
        auto* campaign = Base::Ability.Find(ability.Index);
        fit.Need(campaign && campaign->Type == ability.Type, table,
                 "ability " + std::to_string(ability.Index) + " is another one in Ability");
    }
}
}  // namespace

void FitBattle(Fit& fit) {
    for (auto& zone : Base::Zone) {
        std::string where = "zone " + std::to_string(zone.Id) + " ";
        fit.Need(zone.LimitDrop.size() == zone.RateDrop.size(), "Zone", where + "needs a RateDrop for each LimitDrop");
        for (int i = 0; i < zone.Level.size(); i++) {
            auto* level = zone.Level.Find(i);
            fit.Need(level, "Zone", where + "has no level " + std::to_string(i));
            if (level) FitLevel(fit, *level, where + "level " + std::to_string(i) + " ");
        }
    }
    FitMode(fit, Base::Ability, "Ability");
    FitMode(fit, Base::AbilityTournament, "AbilityTournament");
    FitMode(fit, Base::AbilityTitan, "TitanAbility");
    FitMode(fit, Base::AbilityDailyBoss, "AbilityDailyBoss");
    FitMode(fit, Base::AbilityPvp, "AbilityPvp");
    FitMode(fit, Base::AbilityBattleFood, "AbilityBattleFood");
    for (auto& ability : Base::Ability) {
        if (!ability.IsFiller()) continue;
        for (int zone : ability.Show)
            fit.Need(Base::AbilityExtraConfigTable.Find(zone), "AbilityExtraConfig",
                     "needs a row for zone " + std::to_string(zone));
    }
    for (auto& drop : Base::DropGGE)
        fit.Need(drop.CoinDropChance + drop.DiamondDropChance + drop.EquipmentDropChance + drop.RuneDropChance <= 1,
                 "DropGGE", "the chances of zone " + std::to_string(drop.Zone) + " are more than 1");
}
