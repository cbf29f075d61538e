#include <SDL_mixer.h>
#include <gtest/gtest.h>

#include "battle/fight/BattleRules.h"
#include "engine/Step.h"
#include "engine/device/Task.h"
#include "engine/sound/Sound.h"
#include "engine/world/World.h"
#include "tests/support/Templates.h"

TEST(BeamSound, BeamSoundStopsDuringAPause) {
    LoadBattleTemplates();
    std::vector<FileError> errors;
    Sound::LoadSoundDefinitions("assets/sounds", errors);
    ASSERT_TRUE(errors.empty());
    setenv("SDL_AUDIODRIVER", "dummy", true);
    Sound::OpenDevice();
    World::ReplaceScene("beam");
    Template::Find("Sun/Beam")->Instantiate(World::GetScene());
    auto getVolume = [] {
        constexpr int allChannels = -1, query = -1;
        StepWorld();
        return Mix_Volume(allChannels, query);
    };
    int volume = getVolume();
    {
        ScopedHold pause = BattleRules::GetCurrent().PauseRoutines();
        EXPECT_LT(getVolume(), volume);
    }
    EXPECT_EQ(getVolume(), volume);
    World::ReplaceScene("empty");
    Tasks::WaitForWorkerThreads();
    Sound::CloseDevice();
}
