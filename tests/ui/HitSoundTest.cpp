#include "battle/fighters/Player.h"
#include "engine/Step.h"
#include "engine/base/Time.h"
#include "engine/screen/Box.h"
#include "engine/world/World.h"
#include "framework/Events.h"
#include "tests/support/PlayedSounds.h"
#include "tests/support/Profile.h"
#include "tests/support/Templates.h"

namespace {
// Creates a scene with the red flash and a hero with 100 health. Returns both.
std::pair<Object&, Player&> CreateFlashAndHero() {
    World::ReplaceScene("test");
    std::vector<FileError> errors;
    Template::Load(ParseMarkup("Test/Flash UIRedFlash\n  content\n", "test.ui", errors), true, errors);
    EXPECT_TRUE(errors.empty());
    Object& flash = Template::Find("Test/Flash")->Instantiate(World::GetScene());
    Player& player = World::GetScene().AddChild("hero").AddComponent<Player>();
    player.MaxHp = player.Hp = 100;
    return {flash, player};
}
}  // namespace

TEST_F(Profile, BordersOfTheScreenFlashAtEachHit) {
    LoadScreens();
    auto [flash, player] = CreateFlashAndHero();
    const Object& borders = *flash.Children()[0];
    for (const float lostHealth : {1.f, 20.f}) {
        DamageData damage{.Agent = ObjectTag::Hero, .Value = lostHealth};
        damage.RealDmg = lostHealth;
        On::AfterHitHero.Post({player, damage});
        EXPECT_TRUE(borders.IsActive()) << lostHealth;
        EXPECT_EQ(borders.GetComponent<Box>()->Alpha, lostHealth > 10 ? 1 : .5f) << lostHealth;
        for (int step = 0; step < Time::StepsPerSecond; step++) StepWorld();
        EXPECT_FALSE(borders.IsActive()) << lostHealth;
    }
}

TEST_F(Profile, OnlyHitsThatCostMuchHealthMakeTheHeroCry) {
    LoadScreens();
    Player& player = CreateFlashAndHero().second;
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
        {.1f, 4, ObjectTag::Enemy, cry},  // 7 % since the start
        {1, 1, ObjectTag::Enemy, scratch},
        {.1f, 20, ObjectTag::Enemy, cry},
        {1, 3, ObjectTag::Hero, silence},  // too weak for a flash
        {1, 2, ObjectTag::Hero, scratch},
        {1, 2, ObjectTag::Hero, silence},
        {1, 2, ObjectTag::Hero, cry},
    };
    for (auto& hit : hits) {
        for (int step = 0; step < int(hit.SecondsBefore * Time::StepsPerSecond); step++) StepWorld();
        DamageData damage{.Agent = hit.Attacker, .Value = hit.LostHealth};
        damage.RealDmg = hit.LostHealth;
        On::AfterHitHero.Post({player, damage});
        EXPECT_EQ(sounds.Take(), hit.Expected) << "hit " << &hit - hits;
    }
}
