#include "engine/sound/Sound.h"

#include <SDL_mixer.h>
#include <SDL_timer.h>
#include <gtest/gtest.h>

#include <algorithm>
#include <cmath>
#include <filesystem>

#include "battle/fight/ResultFanfare.h"
#include "engine/Step.h"
#include "engine/base/Files.h"
#include "engine/base/Time.h"
#include "engine/device/Task.h"
#include "engine/sound/Score.h"
#include "engine/world/World.h"

namespace {
Samples RenderRecipe(const std::string& recipe, std::vector<FileError>& errors) {
    auto lines = ParseMarkup(recipe, "a.txt", errors);
    return Score::ParseRecipe(lines.at(0), errors).Render();
}
// Returns the pitch in hertz, which is the number of rising zero crossings per second in the left channel.
double Pitch(const Samples& s, double from, double to) {
    int crossings = 0;
    for (size_t i = size_t(from * Samples::Rate) + 1; i < size_t(to * Samples::Rate); i++)
        crossings += s.Left.at(i - 1) < 0 && s.Left.at(i) >= 0;
    return crossings / (to - from);
}
// Returns the recipes of all tunes. Variations are complete.
std::map<std::string, MarkupLine> LoadTunes(const std::string& file = "assets/sounds/music.txt") {
    std::vector<FileError> errors;
    std::map<std::string, MarkupLine> tunes;
    for (auto& line : LoadMarkup(file, errors)) {
        const std::string* like = line.FindArgument("like");
        tunes[line.Name] = like ? MakeRecipeVariation(tunes.at(*like), line) : line;
    }
    for (auto& error : errors) ADD_FAILURE() << error.ToText();
    return tunes;
}
const MarkupLine& GetChild(const MarkupLine& line, const std::string& name) {
    return *std::ranges::find(line.Children, name, &MarkupLine::Name);
}
// Returns the level in decibels above 300 hertz, which is what players hear on a phone.
double MeasureLevelOnPhone(const Samples& sound) {
    constexpr double cutOffFrequency = 300, twoPi = 6.2832;
    const double coefficient = std::exp(-twoPi * cutOffFrequency / Samples::Rate);
    double energy = 0;
    for (auto* channel : {&sound.Left, &sound.Right}) {
        double input[2] = {}, output[2] = {};  // of two high-pass filters
        for (double sample : *channel) {
            for (int stage : {0, 1}) {
                output[stage] = coefficient * (output[stage] + sample - input[stage]);
                input[stage] = sample;
                sample = output[stage];
            }
            energy += sample * sample;
        }
    }
    return 10 * std::log10(energy / double(2 * sound.Left.size()));
}
// Opens the audio device with SDL's dummy driver, which also works without speakers.
void OpenSilently() {
    setenv("SDL_AUDIODRIVER", "dummy", true);
    Sound::OpenDevice();
}
}  // namespace

TEST(Sound, RendersPitchesAndDurations) {
    std::vector<FileError> errors;
    Samples coin = RenderRecipe("coin square 600 1 hop=.5,1.5 fall=0", errors);
    EXPECT_NEAR(Pitch(coin, .05, .45), 600, 5);
    EXPECT_NEAR(Pitch(coin, .55, .95), 900, 5);

    Samples tune =
        RenderRecipe("tune tune bpm=240 order=ABA\n  a sine fall=0\n    A 'A4 . A5 -'\n    B 'A3|A4'", errors);
    EXPECT_NEAR(tune.GetDurationSeconds(), 4, .001);
    EXPECT_NEAR(Pitch(tune, .05, .45), 440, 5);
    EXPECT_NEAR(Pitch(tune, .55, .7), 880, 10);
    EXPECT_EQ(tune.Left.at(size_t(.9 * Samples::Rate)), 0);
    EXPECT_NEAR(Pitch(tune, 1.05, 1.95), 220, 5);
    EXPECT_NEAR(Pitch(tune, 3.05, 3.45), 440, 5);
    EXPECT_TRUE(errors.empty());

    RenderRecipe("bad sine 440 .1 vlo=2 loud=1\n  x bell 2", errors);
    RenderRecipe("tune tune\n  a sine\n    A 'A4 .|. A4'", errors);
    ASSERT_EQ(errors.size(), 3u);
    EXPECT_EQ(errors[0].ToText(), "a.txt:1: no tone has vlo=2");
    EXPECT_EQ(errors[1].ToText(), "a.txt:2: a tone is a wave, a pitch and a length, not bell");
    EXPECT_EQ(errors[2].ToText(), "a.txt:2: a bar cannot start with \".\"");
}

TEST(Sound, VariationsChangeOnlyTheGivenValues) {
    std::vector<FileError> errors;
    auto lines = ParseMarkup(
        "tune tune bpm=240 order=A\n  a sine fall=0\n    A 'A4 . A5 -'\n  b sine 440 .1 vol=.5\n    A 'x'\n"
        "higher bpm=120 key=12\n  b vol=0\n"
        "merry sharp=A\n  a\n    A 'A4'\n  b vol=0",
        "a.txt", errors);
    Samples higher = Score::ParseRecipe(MakeRecipeVariation(lines.at(0), lines.at(1)), errors).Render();
    EXPECT_NEAR(higher.GetDurationSeconds(), 2, .001);
    EXPECT_NEAR(Pitch(higher, .1, .9), 880, 5);
    EXPECT_NEAR(Pitch(higher, 1.05, 1.45), 1760, 10);
    Samples merry = Score::ParseRecipe(MakeRecipeVariation(lines.at(0), lines.at(2)), errors).Render();
    EXPECT_NEAR(merry.GetDurationSeconds(), 1, .001);
    EXPECT_NEAR(Pitch(merry, .1, .9), 466, 5);
    EXPECT_TRUE(errors.empty());
}

TEST(Sound, EachLandHasItsOwnBattleMusic) {
    std::vector<FileError> errors;
    Sound::LoadSoundDefinitions("assets/sounds", errors);
    int lands = 0;
    for (auto& scene : LoadMarkup("assets/scenes/maps.txt", errors)) {
        const std::string* land = scene.FindArgument("Land");
        if (!land) continue;
        lands++;
        EXPECT_TRUE(Sound::HasSound("Main/" + *land)) << *land;
    }
    EXPECT_EQ(lands, 10);
}

TEST(Sound, EachLandHasItsOwnMelodies) {
    std::map<std::string, std::string> tunesByMelody;
    for (auto& [name, tune] : LoadTunes())
        for (auto& part : GetChild(tune, "lead").Children) {
            const bool isRefrain = part.Name != "B" && part.Name != "E";  // several lands may share the other parts
            if (isRefrain) continue;
            auto [entry, isNew] = tunesByMelody.emplace(part.Words.at(0).Text, name);
            EXPECT_TRUE(isNew) << "part " << part.Name << " of " << name << " is also in " << entry->second;
        }
}

// The parameter is the file of the tunes.
class AllTunes : public testing::TestWithParam<const char*> {};

TEST_P(AllTunes, AreEquallyLoudOnAPhone) {
    constexpr double maxDifference = 3;  // decibels
    std::map<double, std::string> tunesByLevel;
    std::vector<FileError> errors;
    for (auto& [name, tune] : LoadTunes(GetParam()))
        tunesByLevel[MeasureLevelOnPhone(Score::ParseRecipe(tune, errors).Render())] = name;
    auto& [lowestLevel, quietestTune] = *tunesByLevel.begin();
    auto& [highestLevel, loudestTune] = *tunesByLevel.rbegin();
    EXPECT_LT(highestLevel - lowestLevel, maxDifference) << quietestTune << " is quieter than " << loudestTune;
}

INSTANTIATE_TEST_SUITE_P(Long, AllTunes, testing::Values("assets/sounds/music.txt"));

TEST(Sound, AllRecipesAreValid) {
    std::vector<FileError> errors;
    Sound::LoadSoundDefinitions("assets/sounds", errors);
    for (auto& error : errors) ADD_FAILURE() << error.ToText();
}

TEST(Sound, RepeatedEffectsAreQuieterAndChangeTheirPitch) {
    std::vector<FileError> errors;
    std::string folder = testing::TempDir() + "repeats";
    WriteFile(folder + "/a.txt", "hit sine 440 9 pitches=0,12");
    Sound::LoadSoundDefinitions(folder, errors);
    OpenSilently();
    constexpr int firstChannel = 10, ask = -1;
    struct {
        int StepsBefore, Pitch;
        bool IsLoud;
    } cases[] = {{100, 440, true}, {6, 880, false}, {6, 440, false}, {90, 880, true}, {100, 440, true}};
    int channel = firstChannel;
    for (auto& [steps, pitch, isLoud] : cases) {
        for (int i = 0; i < steps; i++) StepWorld();
        Sound::Play("hit");
        Sound::Play("hit");  // skipped, because the same sound has just started
        auto* samples = reinterpret_cast<int16_t*>(Mix_GetChunk(channel)->abuf);
        int cycles = 0;  // number of cycles in the left channel within one second
        for (int i = 1; i < Samples::Rate; i++) cycles += samples[2 * i - 2] < 0 && samples[2 * i] >= 0;
        EXPECT_NEAR(cycles, pitch, 2) << channel;
        EXPECT_EQ(Mix_Volume(channel, ask) == MIX_MAX_VOLUME, isLoud) << channel;
        channel++;
    }
    EXPECT_FALSE(Mix_Playing(channel));
    Sound::CloseDevice();
    Tasks::WaitForWorkerThreads();
    std::filesystem::remove_all(folder);
}

TEST(Sound, RecipesCanBeReplacedWhileWorkersRenderThem) {
    std::string folder = testing::TempDir() + "replaced";
    std::string recipes;
    for (int i = 0; i < 50; i++) recipes += "sound" + std::to_string(i) + " sine 440 1\n";
    WriteFile(folder + "/a.txt", recipes + "Menu tune bpm=240\n  a sine\n    A 'A4 . A5 -'\n");
    std::vector<FileError> errors;
    Sound::LoadSoundDefinitions(folder, errors);
    OpenSilently();
    Sound::PlayMusic("Menu");
    Sound::LoadSoundDefinitions(folder, errors);
    Tasks::WaitForWorkerThreads();
    Tasks::Update();
    Sound::CloseDevice();
    EXPECT_TRUE(errors.empty());
    std::filesystem::remove_all(folder);
}

// Loads two tunes and opens the audio device.
class Tunes : public testing::Test {
protected:
    Tunes() {
        WriteFile(folder + "/a.txt",
                  "win 'Win game' sine 440 9\nlose 'Lose' sine 440 9\n"
                  "Menu tune bpm=240 order=A\n  a sine\n    A 'A4 . A5 -'\n"
                  "Boss tune bpm=240 order=A\n  a sine\n    A 'A3 . A4 -'");
        std::vector<FileError> errors;
        Sound::LoadSoundDefinitions(folder, errors);
        for (auto& error : errors) ADD_FAILURE() << error.ToText();
        OpenSilently();
    }
    ~Tunes() override {
        Sound::CloseDevice();
        std::filesystem::remove_all(folder);
    }

    static void Begin(const std::string& tune) {
        Sound::PlayMusic(tune);
        Tasks::WaitForWorkerThreads();
        Tasks::Update();
    }
    // Waits until all music has faded in or out.
    static void WaitForFades() {
        for (int i = 0; i < Time::StepsPerSecond; i++) Sound::Update();
    }
    static int CountPlayingTunes() { return Mix_Playing(0) + Mix_Playing(1); }
    // Returns the volume of the louder of the two tunes.
    static int GetVolume() {
        constexpr int ask = -1;
        return std::max(Mix_Volume(0, ask) * Mix_Playing(0), Mix_Volume(1, ask) * Mix_Playing(1));
    }

    std::string folder = testing::TempDir() + "tunes";
};

TEST_F(Tunes, PlaysOnlyTheLastRequestedTune) {
    for (auto tune : {"Menu", "Boss", "Menu"}) Sound::PlayMusic(tune);
    Tasks::WaitForWorkerThreads();
    Tasks::Update();
    EXPECT_EQ(CountPlayingTunes(), 1);
}

TEST_F(Tunes, PlaysOneTuneAtTheCurrentVolume) {
    Begin("Menu");
    for (int i = 0; i < 5; i++) Sound::Update();
    Sound::SetVolume(Sound::Group::Music, 0);
    WaitForFades();
    EXPECT_EQ(GetVolume(), 0) << "switched off during the fade-in";

    Begin("Boss");
    Sound::SetVolume(Sound::Group::Music, 1);
    EXPECT_EQ(CountPlayingTunes(), 1) << "the first tune ended while the music was off";
    WaitForFades();
    EXPECT_EQ(GetVolume(), MIX_MAX_VOLUME);

    Sound::PlayMusic("");
    WaitForFades();
    EXPECT_EQ(CountPlayingTunes(), 0);
}

TEST_F(Tunes, TheResultEndsTheTuneOfTheBattle) {
    auto run = [](int seconds) {
        for (int step = 0; step < seconds * Time::StepsPerSecond; step++) {
            Sound::Update();
            StepWorld();
        }
    };
    for (auto playFanfare : {PlayVictoryFanfare, PlayDefeatFanfare}) {
        Begin("Boss");
        WaitForFades();
        EXPECT_EQ(CountPlayingTunes(), 1);
        playFanfare();
        Tasks::WaitForWorkerThreads();
        run(1);
        EXPECT_EQ(CountPlayingTunes(), 0) << "only the fanfare";
        run(3);
        EXPECT_EQ(CountPlayingTunes(), 1) << "the tune of the menu";
    }
}

TEST(Sound, FanfaresAreInTheKeyOfEachTune) {
    std::vector<FileError> errors;
    for (auto& [name, recipe] : LoadTunes()) {
        Score tune = Score::ParseRecipe(recipe, errors);
        for (int note : {0, 4, 7}) {
            float pitch = 261.63f * std::exp2(float(tune.EstimateKeyInSemitones() + note) / 12);
            double sounds = 0;
            for (auto& one : tune.Notes) {
                double octaves = std::log2(one.Pitch / pitch);
                if (std::abs(octaves - std::round(octaves)) < .02) sounds += one.Length;
            }
            EXPECT_GT(sounds, tune.LoopLength / 4) << name << " hardly has the note " << note << " of the fanfares";
        }
    }
}

TEST(Sound, SoundsGetQuieterWithTheirDistanceFromTheView) {
    Sound::SetListenerArea({-5, -9, 10, 18});
    EXPECT_EQ(Sound::GetLoudnessAt({4, -8}), 1);
    EXPECT_LT(Sound::GetLoudnessAt({7, 0}), .6f);
    EXPECT_GT(Sound::GetLoudnessAt({7, 0}), Sound::GetLoudnessAt({9, 0}));
    EXPECT_EQ(Sound::GetLoudnessAt({17, 0}), 0);
    Sound::SetListenerArea({});
    EXPECT_EQ(Sound::GetLoudnessAt({17, 0}), 1) << "there is no visible world";
}

TEST(Sound, LoopsPauseWithTheGameAndEndWithTheirObject) {
    std::vector<FileError> errors;
    std::string folder = testing::TempDir() + "sounds";
    WriteFile(folder + "/a.txt", "siren 'Còi' sine 440 1\nheal 'Hồi sinh' sine 660 1");
    Sound::LoadSoundDefinitions(folder, errors);
    OpenSilently();
    Object& siren = World::GetScene().AddChild("siren");
    auto& source = siren.AddComponent<AudioSource>();
    source.Play("Còi", true);
    EXPECT_TRUE(source.IsPlaying());

    constexpr int AllChannels = -1;
    SDL_Delay(2);  // SDL_mixer ignores a pause at the time 0 ms
    Sound::SetPaused(true);
    EXPECT_GT(Mix_Paused(AllChannels), 0);
    Sound::SetPaused(false);
    EXPECT_EQ(Mix_Paused(AllChannels), 0);
    {
        ScopedHold still = Time::Pause();
        StepWorld();
        EXPECT_GT(Mix_Paused(AllChannels), 0);
    }
    StepWorld();
    EXPECT_EQ(Mix_Paused(AllChannels), 0);

    source.Play("Hồi sinh", false, 1, .05f);
    EXPECT_FALSE(source.IsPlaying()) << "a new sound stops the previous one";
    for (int i = 0; i < 5; i++) StepWorld();
    EXPECT_TRUE(source.IsPlaying());
    siren.SetActive(false);
    EXPECT_FALSE(source.IsPlaying());
    siren.Destroy();
    StepWorld();
    Tasks::WaitForWorkerThreads();
    Sound::CloseDevice();
    std::filesystem::remove_all(folder);
}
