#include "battle/campaign/Zone.h"

#include "battle/campaign/MainGameManager.h"
#include "battle/fight/Factory.h"
#include "battle/fight/Places.h"
#include "battle/fighters/Player.h"
#include "battle/map/Drops.h"
#include "engine/sound/Sound.h"
#include "engine/world/Pool.h"
#include "engine/world/Scene.h"
#include "framework/Constant.h"
#include "framework/Draws.h"
#include "framework/TimingTag.h"
#include "save/MissionManager.h"
#include "save/Tuning.h"
#include "save/player/General.h"
#include "save/player/User.h"
#include "save/quests/Achievement.h"
#include "save/quests/Quest.h"
#include "save/run/Level.h"
#include "save/run/Zone.h"

namespace {
Ref<Zone> current;
}  // namespace

Zone* Zone::S() { return current; }

void Zone::OnWake() {
    current = this;
    waves = Get<WaveSpawner>();
    Listen(On::RunGame, &Zone::OnRunGame);
    Listen(On::DieEnemy, &Zone::OnDieEnemy);
    Listen(On::AcceptAbility, &Zone::OnAcceptAbility);
    Listen(On::WinGame, &Zone::OnWinGame);
}

void Zone::OnStart() { Sound::PlayMusic(Level().Mission.Type == MissionType::KillBoss ? "BossMusic" : "Main"); }

const LevelEntity& Zone::Level() const { return Base::Zone[Live::Zone.Zone].Level[Live::Zone.Level]; }
bool Zone::IsLastLevel() const { return Live::Zone.Level + 1 >= int(Base::Zone[Live::Zone.Zone].Level.size()); }

// ---- a level -----------------------------------------------------------------------------------------------

void Zone::OnRunGame() {
    End();
    Live::Level.Clear();
    clockEnded = bossDied = false;
    const LevelEntity& level = Level();
    waves->Start(level);
    if (level.Mission.Type == MissionType::Time) clock = Run(CountDown(level.Mission.Data), TimingTag::Zone);
    if (level.Mission.Type != MissionType::KillBoss) boxing = Run(SpawnBoxes(), TimingTag::SpawnBox, Segment::Slow);
    Save::General.SetLastTimePlay();
    Save::General.Save();

    if (Live::Zone.Level == 0)  // something to pick up from the first step on
        for (int i = 0; i < 10; i++)
            Drops::Spawn(LootData(LootType::Exp1),
                         Player::S()->Position() + Direction::FromDegrees(float(i) * 36) * Constant::InitDropExpRadius);
}

Routine Zone::CountDown(int seconds) {
    for (waves->Clock = 0; waves->Clock < seconds;) {
        waves->Clock++;
        On::ZoneSpawnTime.Post(seconds - waves->Clock);
        co_await Seconds(1);
    }
    clockEnded = true;
    if (int elites = Factory::S()->CountLiving(MonsterRarity::Elite)) {
        Factory::S()->ClearEnemy(MonsterRarity::Normal);
        On::KillElite.Post(elites);
    }
    CheckMission();
}

Routine Zone::SpawnBoxes() {
    for (;;) {
        if (boxes && !boxPrbs.empty() && int(boxes->Children().size()) < Tuning().MaxBox)
            Pool::Spawn(*MathExtension::Random(boxPrbs), *boxes)
                .SetWorldPosition(FreePlaceAround(Player::S()->Position(), Tuning().DistanceBoxSpawnToPlayer));
        co_await Seconds(Tuning().CooldownSpawnBox);
    }
}

void Zone::OnDieEnemy(const EnemyDieData& death) {
    On::KillEnemy.Post(death);
    MissionManager::StackEnemyKilled();
    Live::Level.IncreaseKill(1);
    bossDied |= death.Id == Level().Mission.Data;
    if (death.Rarity == MonsterRarity::Elite) On::KillElite.Post(Factory::S()->CountLiving(MonsterRarity::Elite));
    CheckMission();
}

void Zone::CheckMission() {
    const MissionEntity& mission = Level().Mission;
    bool done = false;
    switch (mission.Type) {
        case MissionType::Kill:
            done = Live::Level.Kill >= mission.Data;
            break;
        case MissionType::KillBoss:
            done = bossDied;
            break;
        default:
            done = clockEnded && Factory::S()->CountLiving(MonsterRarity::Elite) == 0;
            break;
    }
    if (done && !finishing.IsRunning()) finishing = Run(Finish(), TimingTag::Zone);
}

// There is time to pick up what an elite has left, and the cards of earned levels come first.
Routine Zone::Finish() {
    bool hadElite = waves->HasElite();
    waves->Stop();
    clock.Kill();
    boxing.Kill();
    if (hadElite && !IsLastLevel()) {
        Factory::S()->Clear();
        co_await Seconds(Tuning().ClearWave_WaitForLuckySpineInEliteWave);
    }
    co_await Until([] { return Player::S()->GetRemainingLevelUp() == 0; });
    bool isBossLevel = Level().Mission.Type == MissionType::KillBoss;
    if (!IsLastLevel()) {
        On::ClearWave.Post();
    } else if (!isBossLevel) {
        On::WinGame.Post();
    } else if (Constant::IsEventZone(Live::Zone.Zone)) {
        On::OpenTeleport.Post(true);
    } else {
        On::BonusStage.Post(true);
    }
}

void Zone::End() {
    for (RoutineHandle handle : {clock, boxing, finishing}) handle.Kill();
    waves->Stop();
}

// ---- from level to level -----------------------------------------------------------------------------------

// Moves the run on. Whether the next level lies on another map.
bool Zone::Advance() {
    int map = Level().Map;
    Live::Zone.NextLevel();
    Save::Zone.SetData(Live::Zone);
    Save::Zone.Save();
    bool elsewhere = Level().Map != map;
    On::NextLevel.Post(elsewhere);
    return elsewhere;
}

void Zone::NextSpawn() {
    if (!Advance()) return;
    Scenes::Preload(std::to_string(Level().Map));
    Scenes::Activate(1);
}

void Zone::OnAcceptAbility(ShowAbilityType why) {
    if (why == ShowAbilityType::Starting) On::StartingAbility.Post();
    if (why == ShowAbilityType::ClearWave && !IsLastLevel() && Advance()) Scenes::Activate();
}

// The portal may stand open behind a hero who has fallen for good.
void Zone::OnWinGame() {
    if (MainGameManager::S()->IsOver()) return;
    End();
    int zone = Live::Zone.Zone;
    On::ShowWinGame.Post(Live::Zone.Clone());
    Save::User.CompleteZone(zone);
    if (!Constant::IsEventZone(zone)) {
        Save::Quest.DicQuestValue[QuestType::PassChapter] = Save::User.LastComplete() + 1;
        Save::Achievement.Add(AchievementType::Win);
    }
    if (zone < Constant::MaxZone - 1) Live::Zone.NextZone();
    Save::Zone.SetData(Live::Zone);
    Save::Zone.Save();
    Save::User.Save();
    Save::Quest.Save();
    Save::Achievement.Save();
}

COMPONENT(Zone)
