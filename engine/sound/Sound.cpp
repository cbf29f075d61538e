#include "engine/sound/Sound.h"

#include <SDL_mixer.h>

#include <set>

#include "engine/base/Files.h"
#include "engine/base/Log.h"
#include "engine/base/Time.h"
#include "engine/device/Task.h"
#include "engine/sound/Score.h"

namespace {
// The mixer's channels. The first two play music, so that tunes can cross-fade. The next eight belong to AudioSource
// components, and the others play effects.
constexpr int FirstSourceChannel = 2, FirstEffectChannel = 10, MixerChannelCount = 40;

// Minimum time in seconds between two playbacks of the same effect. Earlier repeats are skipped, unless they are
// louder.
constexpr double MinRepeatInterval = .04;
// If an effect is repeated within this time in seconds, the repeat is quieter, so that many hits do not drown out the
// music.
constexpr double FullVolumeInterval = .5;
// Each playback of an effect with several pitches uses the next pitch. After a break of this duration in seconds, the
// effect starts with the first pitch again. Most weapons attack more often.
constexpr double PitchResetInterval = 1.6;

// Durations in seconds.
constexpr float MusicFadeDuration = .6f, SourceFadeDuration = .06f;
// Distance from the visible area at which sounds become silent, in world units.
constexpr float HearingDistance = 6;

using PcmData = std::vector<int16_t>;  // left and right samples alternate

// The samples of a rendered sound, and the time and volume of its last playback.
struct Clip {
    std::vector<PcmData> SamplesPerPitch;     // a sound with several pitches plays them in turn
    size_t NextPitch = 0;                     // index of the pitch for the next playback, modulo the number of pitches
    double LastPlayed = -PitchResetInterval;  // time of the last playback by Time::RealTimeNow()
    float LastVolume = 0;
};
// Worker threads read the score, so it never changes. Only the main thread uses the rendered clip.
struct Recipe {
    const ::Score Score;
    std::shared_ptr<Clip> RenderedClip;  // null until the sound is rendered
};
// Each rendering task holds its recipes, because LoadSoundDefinitions() can replace all recipes before the task ends.
using RecipePtr = std::shared_ptr<Recipe>;

std::vector<RecipePtr> recipes;
std::map<std::string, RecipePtr> recipesByName;
std::set<std::string> reportedNames;  // names of missing sounds that were already logged
bool isDeviceOpen = false;

// The state of a mixer channel. Call UpdateVolume() after changing `Volume` or `Fade`.
struct Channel {
    std::shared_ptr<Clip> Playing;  // keeps the samples alive
    float Volume = 1;
    float Fade = 1;       // a factor of the volume, from 0 to 1
    float FadeSpeed = 0;  // per second; negative while the sound fades out
    int PlayCount = 0;    // how many sounds this channel has played
};
Channel channels[MixerChannelCount];
float volumes[2] = {1, 1};  // volume of each group
Rect listenerArea;          // the visible part of the world; empty if no world is shown

std::string currentTune;  // name of the current tune; empty = no music
// ID of the latest PlayMusic() call. When a worker thread has rendered the tune of an older call, this tune is not
// played.
int latestMusicRequest = 0;
int musicChannel = 0;
// A rendered tune takes about 10 MB, so only the most recent ones stay in memory.
constexpr size_t MaxCachedTunes = 3;
std::vector<RecipePtr> cachedTunes;

void CacheTune(const RecipePtr& tune, std::shared_ptr<Clip> clip) {
    tune->RenderedClip = std::move(clip);
    std::erase(cachedTunes, tune);
    cachedTunes.push_back(tune);
    if (cachedTunes.size() <= MaxCachedTunes) return;
    cachedTunes.front()->RenderedClip = nullptr;
    cachedTunes.erase(cachedTunes.begin());
}

// Returns nullptr if the sound does not exist, and logs each missing name once.
RecipePtr FindRecipe(const std::string& name) {
    auto found = recipesByName.find(name);
    if (found != recipesByName.end()) return found->second;
    bool isNewError = reportedNames.insert(name).second;
    if (isNewError && !recipes.empty()) LogError("there is no sound " + name);
    return nullptr;
}

PcmData ToPcm(const Samples& samples) {
    PcmData data;
    data.reserve(2 * samples.Left.size());
    for (size_t i = 0; i < samples.Left.size(); i++)
        for (float sample : {samples.Left[i], samples.Right[i]}) data.push_back(int16_t(sample * 32767));
    return data;
}

std::shared_ptr<Clip> RenderClip(const Score& score, int transposeSemitones = 0) {
    auto clip = std::make_shared<Clip>();
    for (int pitch : score.Transpositions)
        clip->SamplesPerPitch.push_back(ToPcm(score.Render(transposeSemitones + pitch)));
    return clip;
}

std::shared_ptr<Clip> GetClip(Recipe& recipe) {
    if (!recipe.RenderedClip) recipe.RenderedClip = RenderClip(recipe.Score);
    return recipe.RenderedClip;
}

// Passes a channel's volume to the mixer. Ends a sound that has faded out.
void UpdateVolume(int channelIndex) {
    const Channel& channel = channels[channelIndex];
    auto group = channelIndex < FirstSourceChannel ? Sound::Group::Music : Sound::Group::Effects;
    float volume = channel.Volume * channel.Fade * volumes[int(group)];
    Mix_Volume(channelIndex, int(MIX_MAX_VOLUME * volume));
    bool hasFadedOut = channel.FadeSpeed < 0 && volume <= 0;
    if (hasFadedOut) Mix_HaltChannel(channelIndex);
}

// Returns the samples of the next pitch. A sound with several pitches plays them in turn.
PcmData& TakeSamplesOfNextPitch(Clip& clip) {
    PcmData& samples = clip.SamplesPerPitch[clip.NextPitch % clip.SamplesPerPitch.size()];
    clip.NextPitch++;
    return samples;
}

struct PlaybackOptions {
    bool IsLooping = false;
    float Volume = 1;
    float FadeInDuration = 0;  // seconds
};

// The chunk refers to `samples`, which must exist until the end of the playback.
Mix_Chunk MakeChunk(PcmData& samples) {
    return {.allocated = 0,
            .abuf = reinterpret_cast<Uint8*>(samples.data()),
            .alen = Uint32(samples.size() * sizeof samples[0]),
            .volume = MIX_MAX_VOLUME};
}

void StartClip(int channelIndex, std::shared_ptr<Clip> clip, const PlaybackOptions& options) {
    static Mix_Chunk chunks[MixerChannelCount];  // must outlive the playback
    Mix_HaltChannel(channelIndex);
    chunks[channelIndex] = MakeChunk(TakeSamplesOfNextPitch(*clip));

    Channel& channel = channels[channelIndex];
    channel = {.Playing = std::move(clip), .Volume = options.Volume, .PlayCount = channel.PlayCount + 1};
    const bool fadesIn = options.FadeInDuration > 0;
    if (fadesIn) {
        channel.Fade = 0;
        channel.FadeSpeed = 1 / options.FadeInDuration;
    }
    UpdateVolume(channelIndex);
    const int repeats = options.IsLooping ? -1 : 0;  // -1 = endless
    Mix_PlayChannel(channelIndex, &chunks[channelIndex], repeats);
}

void FadeOut(int channelIndex, float duration) {
    channels[channelIndex].FadeSpeed = -1 / duration;
    UpdateVolume(channelIndex);
}

// Returns a free channel from `first` to `end` - 1, or nullopt if all of them are in use.
std::optional<int> FindFreeChannel(int first, int end) {
    for (int channelIndex = first; channelIndex < end; channelIndex++)
        if (!Mix_Playing(channelIndex)) return channelIndex;
    return std::nullopt;
}

// If the line contains `like=NAME`, returns a copy of the recipe NAME with the changes in this line. Otherwise, returns
// the line itself. `recipesAbove` contains all recipes above this line.
MarkupLine InheritFromBaseRecipe(const MarkupLine& line, const std::map<std::string, MarkupLine>& recipesAbove,
                                 std::vector<FileError>& errors) {
    const std::string* baseName = line.FindArgument("like");
    if (!baseName) return line;
    auto baseRecipe = recipesAbove.find(*baseName);
    if (baseRecipe == recipesAbove.end()) {
        errors.push_back(line.MakeError("no recipe above has the name " + *baseName));
        return line;
    }
    return MakeRecipeVariation(baseRecipe->second, line);
}

// Returns the names of the sound that a line defines: the name of the line, and all strings in single quotes. A
// variation does not inherit the names of its base recipe.
std::vector<std::string> GetOwnNames(const MarkupLine& line) {
    std::vector<std::string> names{line.Name};
    for (auto& word : line.Words) {
        const bool isInSingleQuotes = word.Kind == MarkupWord::SampleText;
        if (isInSingleQuotes) names.push_back(word.Text);
    }
    return names;
}

// Renders the effects on a worker thread, so that the game can already start. Tunes are rendered when they are played.
void RenderAllEffects() {
    auto clips = std::make_shared<std::map<RecipePtr, std::shared_ptr<Clip>>>();
    auto renderEffects = [clips, allRecipes = recipes] {
        for (auto& recipe : allRecipes)
            if (!recipe->Score.IsLoopingTune()) (*clips)[recipe] = RenderClip(recipe->Score);
    };
    Tasks::RunOnWorkerThread(renderEffects, [clips] {
        for (auto& [recipe, clip] : *clips) {
            const bool wasRenderedMeanwhile = recipe->RenderedClip != nullptr;
            if (!wasRenderedMeanwhile) recipe->RenderedClip = clip;
        }
    });
}

void UpdateFade(int channelIndex) {
    Channel& channel = channels[channelIndex];
    if (channel.FadeSpeed == 0) return;
    channel.Fade = std::clamp(channel.Fade + channel.FadeSpeed * Time::Step, 0.f, 1.f);
    UpdateVolume(channelIndex);
    bool hasEnded = channel.Fade == 0 || channel.Fade == 1;
    if (hasEnded) channel.FadeSpeed = 0;
}

// A rendered tune, and the effects that are transposed to its key.
struct RenderedMusic {
    std::shared_ptr<Clip> TuneClip;
    std::map<RecipePtr, std::shared_ptr<Clip>> EffectsInKey;
};

// Renders the tune, and all effects that have to be in the key of the current tune. Keeps `music.TuneClip` if it is
// already rendered. Called on a worker thread.
void RenderMusic(RenderedMusic& music, const Score& tune, const std::vector<RecipePtr>& allRecipes) {
    if (!music.TuneClip) music.TuneClip = RenderClip(tune);
    const int key = tune.EstimateKeyInSemitones();
    for (auto& recipe : allRecipes)
        if (recipe->Score.IsInKeyOfTune) music.EffectsInKey[recipe] = RenderClip(recipe->Score, key);
}

std::shared_ptr<RenderedMusic> nextMusic;  // waits for `nextMusicTime`; null if no rendered tune waits
double nextMusicTime = 0;                  // real time at which the latest requested tune starts

void FadeInMusic(const RenderedMusic& music) {
    for (auto& [recipe, clip] : music.EffectsInKey) recipe->RenderedClip = clip;
    musicChannel = musicChannel == 0 ? 1 : 0;
    StartClip(musicChannel, music.TuneClip, {.IsLooping = true, .FadeInDuration = MusicFadeDuration});
}

void FadeInNextMusicIfDue() {
    if (!nextMusic || Time::RealTimeNow() < nextMusicTime) return;
    FadeInMusic(*nextMusic);
    nextMusic = nullptr;
}

// Renders a tune on a worker thread and fades it in when it is due, unless another tune was requested in the meantime.
void StartMusic(const RecipePtr& recipe) {
    const std::shared_ptr<Clip> cachedClip = recipe->RenderedClip;
    auto music = std::make_shared<RenderedMusic>(RenderedMusic{.TuneClip = cachedClip});
    auto render = [music, recipe, allRecipes = recipes] { RenderMusic(*music, recipe->Score, allRecipes); };
    auto cacheAndFadeIn = [music, recipe, request = latestMusicRequest] {
        CacheTune(recipe, music->TuneClip);
        const bool isLatestRequest = request == latestMusicRequest;
        if (!isLatestRequest) return;
        nextMusic = music;
        FadeInNextMusicIfDue();
    };
    Tasks::RunOnWorkerThread(render, cacheAndFadeIn);
}

// Returns the volume factor of an effect, which is lower if the effect was played shortly before.
float GetVolumeFactor(double secondsSinceLastPlayback) {
    constexpr float minFactor = .4f;
    return std::clamp(float(secondsSinceLastPlayback / FullVolumeInterval), minFactor, 1.f);
}
}  // namespace

namespace Sound {

void LoadSoundDefinitions(const std::string& folder, std::vector<FileError>& errors) {
    recipesByName.clear();
    cachedTunes.clear();
    recipes.clear();
    std::map<std::string, MarkupLine> fullRecipes;
    for (auto& file : ListFiles(folder, ".txt"))
        for (auto& line : LoadMarkup(file, errors)) {
            const MarkupLine fullRecipe = InheritFromBaseRecipe(line, fullRecipes, errors);
            fullRecipes[line.Name] = fullRecipe;
            const auto recipe = std::make_shared<Recipe>(Score::ParseRecipe(fullRecipe, errors));
            recipes.push_back(recipe);
            for (const std::string& name : GetOwnNames(line)) recipesByName[name] = recipe;
        }
}

bool HasSound(const std::string& name) { return recipesByName.contains(name); }

void OpenDevice() {
    if (isDeviceOpen) return;
    constexpr int speakerCount = 2, samplesPerSpeaker = 1024;  // stereo; size of the buffer
    constexpr int noChanges = 0;  // SDL converts the samples if the device needs another format
    constexpr const char* defaultDevice = nullptr;
    int error =
        Mix_OpenAudioDevice(Samples::Rate, AUDIO_S16SYS, speakerCount, samplesPerSpeaker, defaultDevice, noChanges);
    isDeviceOpen = error == 0;
    if (!isDeviceOpen) {
        Log(std::string("no sound: ") + Mix_GetError());
        return;
    }
    Mix_AllocateChannels(MixerChannelCount);
    RenderAllEffects();
}

void CloseDevice() {
    if (isDeviceOpen) Mix_CloseAudio();
    isDeviceOpen = false;
    currentTune.clear();
    latestMusicRequest++;  // discards the tune that a worker thread is rendering
    nextMusic = nullptr;
}

void Update() {
    if (!isDeviceOpen) return;
    for (int channelIndex = 0; channelIndex < MixerChannelCount; channelIndex++) UpdateFade(channelIndex);
    FadeInNextMusicIfDue();
}

void SetPaused(bool paused) {
    if (!isDeviceOpen) return;
    constexpr int allChannels = -1;
    if (paused) Mix_Pause(allChannels);
    else Mix_Resume(allChannels);
}

void Play(const std::string& effectName, float volume) {
    RecipePtr recipe = FindRecipe(effectName);
    if (!recipe || !isDeviceOpen || volume <= 0) return;
    std::shared_ptr<Clip> clip = GetClip(*recipe);
    const double secondsSinceLastPlayback = Time::RealTimeNow() - clip->LastPlayed;
    // A louder repeat is always played, because its source can be nearer.
    const bool isNeedlessRepeat = secondsSinceLastPlayback < MinRepeatInterval && volume <= clip->LastVolume;
    const std::optional<int> channelIndex = FindFreeChannel(FirstEffectChannel, MixerChannelCount);
    if (isNeedlessRepeat || !channelIndex) return;

    const bool restartsWithFirstPitch = secondsSinceLastPlayback >= PitchResetInterval;
    if (restartsWithFirstPitch) clip->NextPitch = 0;
    clip->LastPlayed = Time::RealTimeNow();
    clip->LastVolume = volume;
    StartClip(*channelIndex, std::move(clip), {.Volume = volume * GetVolumeFactor(secondsSinceLastPlayback)});
}

void Play(const std::string& effectName, const Object& source, float volume) {
    Play(effectName, volume * GetLoudnessAt(source.WorldPosition()));
}

void SetListenerArea(Rect visibleArea) { listenerArea = visibleArea; }

float GetLoudnessAt(Point position) {
    if (listenerArea.IsEmpty()) return 1;
    float distance = Distance(position, listenerArea.ClosestPoint(position));
    float nearness = std::max(0.f, 1 - distance / HearingDistance);
    return nearness * nearness;
}

void PlayMusic(const std::string& tuneName, float delay) {
    RecipePtr tune = tuneName.empty() ? nullptr : FindRecipe(tuneName);
    if (!isDeviceOpen || currentTune == tuneName) return;
    currentTune = tuneName;
    latestMusicRequest++;
    nextMusic = nullptr;
    nextMusicTime = Time::RealTimeNow() + delay;
    FadeOut(musicChannel, MusicFadeDuration);
    if (tune) StartMusic(tune);
}

void SetVolume(Group group, float volume) {
    volumes[int(group)] = volume;
    if (!isDeviceOpen) return;
    for (int channelIndex = 0; channelIndex < MixerChannelCount; channelIndex++) UpdateVolume(channelIndex);
}

}  // namespace Sound

void AudioSource::Play(std::string effectName, bool loop, float volume, float delay) {
    Stop();
    if (delay > 0) Run(delayed, PlayDelayed(std::move(effectName), loop, volume, delay));
    else StartEffect(effectName, loop, volume);
}

Routine AudioSource::PlayDelayed(std::string effectName, bool loop, float volume, float delay) {
    co_await Seconds(delay);
    StartEffect(effectName, loop, volume);
}

void AudioSource::StartEffect(const std::string& effectName, bool loop, float volume) {
    channelIndex.reset();
    RecipePtr recipe = FindRecipe(effectName);
    if (!recipe || !isDeviceOpen) return;
    channelIndex = FindFreeChannel(FirstSourceChannel, FirstEffectChannel);
    if (!channelIndex) return;
    StartClip(*channelIndex, GetClip(*recipe), {.IsLooping = loop, .Volume = volume});
    playCount = channels[*channelIndex].PlayCount;
}

bool AudioSource::IsPlaying() const {
    if (!isDeviceOpen || !channelIndex) return false;
    bool isChannelReused = channels[*channelIndex].PlayCount != playCount;
    return !isChannelReused && Mix_Playing(*channelIndex);
}

void AudioSource::Update() {
    if (!IsPlaying()) return;
    if (Time::IsPaused()) Mix_Pause(*channelIndex);
    else Mix_Resume(*channelIndex);
}

void AudioSource::Stop() {
    delayed.Kill();
    if (IsPlaying()) FadeOut(*channelIndex, SourceFadeDuration);
    channelIndex.reset();
}

void AudioSource::SetVolume(float volume) {
    if (!IsPlaying()) return;
    channels[*channelIndex].Volume = volume;
    UpdateVolume(*channelIndex);
}

COMPONENT(AudioSource);
