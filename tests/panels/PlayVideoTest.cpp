#include "engine/Step.h"
#include "engine/screen/Screen.h"
#include "engine/view/Puppet.h"
#include "engine/world/World.h"
#include "panels/video/PlayVideo.h"
#include "tests/support/Templates.h"

namespace {
class PlayVideoTest : public testing::Test {
protected:
    PlayVideoTest() {
        LoadScreens();
        World::ReplaceScene("test");
        Object& box = World::GetScene().AddChild("player");
        box.AddComponent<Box>();
        player = &box.AddComponent<PlayVideo>();
    }
    ~PlayVideoTest() { World::ReplaceScene("test"); }

    // Runs the game for `seconds` and returns how often a dummy was hit.
    int RunAndCountHits(double seconds) {
        int hits = 0;
        for (int step = 0; step < int(seconds * 60); step++) {
            StepWorld();
            for (Puppet* figure : player->Owner().FindComponentsInChildren<Puppet>()) {
                if (figure->GetAnimationName() != "Hit") continue;
                figure->Stop();
                hits++;
            }
        }
        return hits;
    }

    PlayVideo* player;
};
}  // namespace

TEST_F(PlayVideoTest, EachClipHitsThreeDummiesAndReturnsToStart) {
    for (const Template* scene : Template::GetAll()) {
        if (!scene->Name.starts_with("Clip/")) continue;
        player->Play(scene->Name.substr(5), false);
        EXPECT_EQ(RunAndCountHits(6), 3) << scene->Name;
        EXPECT_FALSE(player->IsPlaying());
        EXPECT_EQ(player->GetTime(), 0);
        EXPECT_EQ(player->Owner().Children().size(), 1u) << "the previous clip must be removed";
    }
    EXPECT_TRUE(player->Owner().Find("actor"));
}

TEST_F(PlayVideoTest, ClipLoopsUntilPausedOrStopped) {
    player->Play("SBanner_7", true);
    EXPECT_EQ(RunAndCountHits(6), 6);
    player->Pause();
    float time = player->GetTime();
    EXPECT_EQ(RunAndCountHits(2), 0);
    EXPECT_EQ(player->GetTime(), time);
    player->Resume();
    EXPECT_EQ(RunAndCountHits(1), 1);
    player->Stop();
    player->Resume();
    RunAndCountHits(.5);
    EXPECT_NEAR(player->GetTime(), .5, .02);
}

TEST_F(PlayVideoTest, PlaysTemplateClipWhenActivatedAndIgnoresMissingClip) {
    player->clip = "OfferBattlePass";
    player->Owner().SetActive(false);
    player->Owner().SetActive(true);
    EXPECT_EQ(RunAndCountHits(1), 1);
    player->Play("Nothing", true);
    EXPECT_EQ(RunAndCountHits(1), 0);
    EXPECT_FALSE(player->IsPlaying());
}
