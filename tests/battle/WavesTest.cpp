#include "battle/campaign/ZoneLevels.h"
#include "save/run/Zone.h"
#include "tests/battle/enemies/Sparring.h"

namespace {
constexpr int walker = 0, elite = 104, seconds = 6;

// A level whose waves last as long as its clock.
class Waves : public Sparring {
protected:
    Waves() {
        Base::Zone.Amend([](ZoneEntity& zone) {
            zone.Level.Amend([](LevelEntity& level) {
                level.Mission = {.Type = MissionType::Time, .Seconds = seconds};
                level.Wave = {};
                for (int kind : {elite, walker})
                    level.Wave.Add(kind, {.IdEnemy = {kind}, .MaxAmount = {1}, .WaveTime = {0, seconds}});
            });
        });
        Live::Zone.SetLevel(1);
        Object& map = World::Scene().AddChild("map");
        map.SetActive(false);
        map.Add<WaveSpawner>().posBoss = &map;
        levels = &map.Add<ZoneLevels>();
        levels->boxes = &map.AddChild("boxes");
        levels->boxPrbs = Template::Find("Prefabs/Box");
        map.SetActive(true);
        On::RunGame.Post();
    }
    ~Waves() override {
        Live::Zone.Clear();
        Base::Zone.Amend([](ZoneEntity&) {});
    }
    int Count(MonsterRarity rarity) { return factory->CountLiving(rarity); }

    ZoneLevels* levels;
};
}  // namespace

TEST_F(Waves, NobodyComesOnceTheClockHasRunOutThoughAnEliteLives) {
    ASSERT_TRUE(Within(1, [&] { return Count(MonsterRarity::Elite) == 1; }));
    On::StopNuclear.Post();  // a blast has made room for others beside him
    ASSERT_TRUE(Within(seconds - 2, [&] { return Count(MonsterRarity::Normal) == 1; }));
    Pass(seconds);
    EXPECT_FALSE(levels->IsMissionDone());
    EXPECT_FALSE(Within(5, [&] { return Count(MonsterRarity::Normal) > 0; }));

    factory->Living().front()->Die(nullptr);
    EXPECT_TRUE(levels->IsMissionDone());
}
