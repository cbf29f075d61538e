#include "battle/fighters/Player.h"
#include "engine/Step.h"
#include "engine/base/Time.h"
#include "engine/world/World.h"
#include "framework/Events.h"
#include "tests/support/PlayedSounds.h"
#include "tests/support/Profile.h"
#include "tests/support/Templates.h"

TEST_F(Profile, OnlyHitsThatCostMuchHealthMakeTheHeroCry) {
    LoadScreens();
    World::ReplaceScene("test");
    std::vector<FileError> errors;
    Template::Load(ParseMarkup("Test/Flash UIRedFlash\n  content\n", "test.ui", errors), true, errors);
    ASSERT_TRUE(errors.empty());
    Template::Find("Test/Flash")->Instantiate(World::GetScene());
    Player& player = World::GetScene().AddChild("hero").AddComponent<Player>();
    player.MaxHp = 100;
    const PlayedSounds sounds({"hurt", "scratch"});

    const std::vector<std::string> silence, scratch{"scratch"}, cry{"hurt"};
    const struct {
        float SecondsBefore, LostHealth;
        ObjectTag Attacker;
        std::vector<std::string> Expected;
    } hits[] = {
        {1, 1, ObjectTag::Enemy, scratch},
        {.2f, 1, ObjectTag::Enemy, silence},  // too soon after the previous scratch
        {.4f, 1, ObjectTag::Enemy, scratch},
        {.1f, 2, ObjectTag::Enemy, cry},  // 5 % since the start
        {1, 1, ObjectTag::Enemy, scratch},
        {.1f, 20, ObjectTag::Enemy, cry},
        {1, 3, ObjectTag::Hero, silence},  // too weak for a flash
        {1, 3, ObjectTag::Hero, cry},
    };
    for (auto& hit : hits) {
        for (int step = 0; step < int(hit.SecondsBefore * Time::StepsPerSecond); step++) StepWorld();
        DamageData damage{.Agent = hit.Attacker, .Value = hit.LostHealth};
        damage.RealDmg = hit.LostHealth;
        On::AfterHitHero.Post({player, damage});
        EXPECT_EQ(sounds.Take(), hit.Expected) << "hit " << &hit - hits;
    }
}
