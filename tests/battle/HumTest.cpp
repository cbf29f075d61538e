#include <SDL_mixer.h>
#include <gtest/gtest.h>

#include "battle/fight/BattleRules.h"
#include "engine/Step.h"
#include "engine/device/Task.h"
#include "engine/sound/Sound.h"
#include "engine/world/World.h"
#include "tests/support/Templates.h"

TEST(Hum, ABeamIsSilentWhileCardsAreChosenAndHumsOnAfterwards) {
    LoadBattleTemplates();
    std::vector<FileError> faults;
    Sound::Load("assets/sounds", faults);
    ASSERT_TRUE(faults.empty());
    setenv("SDL_AUDIODRIVER", "dummy", true);
    Sound::Open();
    World::ReplaceScene("beam");
    Template::Find("Sun/Beam")->Instantiate(World::GetScene());
    auto loudness = [] {
        constexpr int allChannels = -1, ask = -1;
        StepWorld();
        return Mix_Volume(allChannels, ask);
    };
    int hums = loudness();
    {
        Hold still = BattleRules::S().PauseRoutines();
        EXPECT_LT(loudness(), hums);
    }
    EXPECT_EQ(loudness(), hums);
    World::ReplaceScene("empty");
    Tasks::WaitForWorkers();
    Sound::Close();
}
