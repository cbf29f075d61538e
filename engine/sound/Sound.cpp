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
constexpr int FirstSourceChannel = 2, FirstEffectChannel = 10, ChannelCount = 40;

// The shortest interval, in seconds, in which the same effect can be played again.
constexpr double MinRepeatInterval = .04;
// After this interval in seconds, an effect is played at full volume again. Earlier repeats are quieter, so that many
// hits do not drown out the music.
constexpr double FullVolumeInterval = .5;
// After this interval in seconds, an effect with several pitches starts with the first one again.
constexpr double PitchResetInterval = 1;

// Fade times in seconds.
constexpr float MusicFadeTime = .6f, SourceFadeTime = .06f;
// Distance from the visible area at which sounds become silent, in world units.
constexpr float HearingDistance = 6;

using PcmData = std::vector<int16_t>;  // left and right samples alternate

// The samples of a rendered sound, and when it was last played.
struct Clip {
    std::vector<PcmData> Variants;  // one for each pitch of the recipe
    size_t NextVariant = 0;
    double LastPlayed = -PitchResetInterval;  // time of the last playback by Time::NowIncludingPauses()
    float LastVolume = 0;
};
// Worker threads read the score, so it never changes. Only the main thread uses the rendered clip.
struct Recipe {
    const Score Notes;
    std::shared_ptr<Clip> Rendered;  // null until it is rendered
};
// Each rendering task holds its recipes, because Load() can replace all recipes before the task ends.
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
Channel channels[ChannelCount];
float volumes[2] = {1, 1};  // volume of each group
Rect listenerArea;          // the visible part of the world; empty if no world is shown

std::string currentTune;  // name of the current music, or empty
// Identifies the latest PlayMusic() call, because a worker thread can finish an older request later.
int tuneRequests = 0;
int musicChannel = 0;
// A rendered tune takes about 10 MB, so only the most recent ones stay in memory.
constexpr size_t MaxCachedTunes = 3;
std::vector<RecipePtr> cachedTunes;

void CacheTune(const RecipePtr& recipe) {
    std::erase(cachedTunes, recipe);
    cachedTunes.push_back(recipe);
    if (cachedTunes.size() <= MaxCachedTunes) return;
    cachedTunes.front()->Rendered = nullptr;
    cachedTunes.erase(cachedTunes.begin());
}

RecipePtr Find(const std::string& name) {
    auto found = recipesByName.find(name);
    if (found != recipesByName.end()) return found->second;
    if (reportedNames.insert(name).second && !recipes.empty()) LogError("there is no sound " + name);
    return nullptr;
}

PcmData ToPcm(const Samples& samples) {
    PcmData data;
    data.reserve(2 * samples.Left.size());
    for (size_t i = 0; i < samples.Left.size(); i++)
        for (float sample : {samples.Left[i], samples.Right[i]}) data.push_back(int16_t(sample * 32767));
    return data;
}

std::shared_ptr<Clip> RenderClip(const Score& notes, int semitones = 0) {
    auto clip = std::make_shared<Clip>();
    for (int pitch : notes.Transpositions) clip->Variants.push_back(ToPcm(notes.Render(semitones + pitch)));
    return clip;
}

std::shared_ptr<Clip> GetClip(Recipe& recipe) {
    if (!recipe.Rendered) recipe.Rendered = RenderClip(recipe.Notes);
    return recipe.Rendered;
}

// Passes a channel's volume to the mixer. Ends a sound that has faded out.
void UpdateVolume(int number) {
    Channel& channel = channels[number];
    auto group = number < FirstSourceChannel ? Sound::Group::Music : Sound::Group::Effects;
    float volume = channel.Volume * channel.Fade * volumes[int(group)];
    Mix_Volume(number, int(MIX_MAX_VOLUME * volume));
    if (channel.FadeSpeed < 0 && volume <= 0) Mix_HaltChannel(number);
}

void Start(int number, std::shared_ptr<Clip> clip, bool loop, float volume, float fadeIn = 0) {
    static Mix_Chunk chunks[ChannelCount];  // must outlive the playback
    Mix_HaltChannel(number);
    PcmData& data = clip->Variants[clip->NextVariant++ % clip->Variants.size()];
    chunks[number] = {0, reinterpret_cast<Uint8*>(data.data()), Uint32(data.size() * 2), MIX_MAX_VOLUME};
    Channel& channel = channels[number];
    channel = {.Playing = std::move(clip), .Volume = volume, .PlayCount = channel.PlayCount + 1};
    if (fadeIn > 0) {
        channel.Fade = 0;
        channel.FadeSpeed = 1 / fadeIn;
    }
    UpdateVolume(number);
    Mix_PlayChannel(number, &chunks[number], loop ? -1 : 0);
}

void FadeOut(int number, float seconds) {
    channels[number].FadeSpeed = -1 / seconds;
    UpdateVolume(number);
}

// Returns a free channel from `first` to `end` - 1, or -1 if all of them are in use.
int FindFreeChannel(int first, int end) {
    for (int channel = first; channel < end; channel++)
        if (!Mix_Playing(channel)) return channel;
    return -1;
}
}  // namespace

namespace Sound {

void LoadRecipes(const std::string& folder, std::vector<FileError>& errors) {
    recipesByName.clear();
    cachedTunes.clear();
    recipes.clear();
    std::map<std::string, MarkupLine> lines;
    for (auto& file : ListFiles(folder, ".txt")) {
        for (auto& line : LoadMarkup(file, errors)) {
            const std::string* baseName = line.FindArgument("like");
            if (baseName && !lines.contains(*baseName))
                errors.push_back(line.MakeError("no recipe above has the name " + *baseName));
            MarkupLine& recipeLine = lines[line.Name];
            recipeLine = baseName ? ApplyVariation(lines[*baseName], line) : line;
            recipes.push_back(std::make_shared<Recipe>(Score::Parse(recipeLine, errors)));
            recipesByName[line.Name] = recipes.back();
            for (auto& word : line.Words)
                if (word.Kind == MarkupWord::PlaceholderText) recipesByName[word.Text] = recipes.back();
        }
    }
}

bool HasSound(const std::string& name) { return recipesByName.contains(name); }

void OpenDevice() {
    if (isDeviceOpen) return;
    constexpr int noChanges = 0;  // SDL converts the samples if the device needs another format
    isDeviceOpen = Mix_OpenAudioDevice(Samples::Rate, AUDIO_S16SYS, 2, 1024, nullptr, noChanges) == 0;
    if (!isDeviceOpen) return Log(std::string("no sound: ") + Mix_GetError());
    Mix_AllocateChannels(ChannelCount);

    auto clips = std::make_shared<std::map<RecipePtr, std::shared_ptr<Clip>>>();
    auto renderEffects = [clips, all = recipes] {
        for (auto& recipe : all)
            if (recipe->Notes.LoopLength == 0) (*clips)[recipe] = RenderClip(recipe->Notes);
    };
    Tasks::RunOnWorkerThread(renderEffects, [clips] {
        for (auto& [recipe, clip] : *clips)
            if (!recipe->Rendered) recipe->Rendered = clip;
    });
}

void CloseDevice() {
    if (isDeviceOpen) Mix_CloseAudio();
    isDeviceOpen = false;
    currentTune.clear();
    tuneRequests++;  // discards the tune that a worker thread is rendering
}

void Update() {
    if (!isDeviceOpen) return;
    for (int number = 0; number < ChannelCount; number++) {
        Channel& channel = channels[number];
        if (channel.FadeSpeed == 0) continue;
        channel.Fade = std::clamp(channel.Fade + channel.FadeSpeed * Time::Step, 0.f, 1.f);
        UpdateVolume(number);
        if (channel.Fade == 0 || channel.Fade == 1) channel.FadeSpeed = 0;
    }
}

void SetPaused(bool paused) {
    if (!isDeviceOpen) return;
    constexpr int all = -1;
    if (paused) Mix_Pause(all);
    else Mix_Resume(all);
}

void Play(const std::string& effectName, float volume) {
    auto recipe = Find(effectName);
    if (!recipe || !isDeviceOpen || volume <= 0) return;
    auto clip = GetClip(*recipe);
    double interval = Time::NowIncludingPauses() - clip->LastPlayed;
    int channel = FindFreeChannel(FirstEffectChannel, ChannelCount);
    // Play louder repeats immediately, because they can come from a nearer object.
    bool isTooSoon = interval < MinRepeatInterval && volume <= clip->LastVolume;
    if (channel < 0 || isTooSoon) return;
    if (interval >= PitchResetInterval) clip->NextVariant = 0;
    clip->LastPlayed = Time::NowIncludingPauses();
    clip->LastVolume = volume;
    constexpr float minRepeatVolume = .4f;
    float repeatVolume = std::clamp(float(interval / FullVolumeInterval), minRepeatVolume, 1.f);
    Start(channel, std::move(clip), false, volume * repeatVolume);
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

void PlayMusic(const std::string& tuneName) {
    auto recipe = tuneName.empty() ? nullptr : Find(tuneName);
    if (!isDeviceOpen || currentTune == tuneName) return;
    currentTune = tuneName;
    int request = ++tuneRequests;
    FadeOut(musicChannel, MusicFadeTime);
    if (!recipe) return;
    struct Result {
        std::shared_ptr<Clip> Tune;
        std::map<RecipePtr, std::shared_ptr<Clip>> InKey;  // effects that are transposed to the key of the tune
    };
    auto result = std::make_shared<Result>(recipe->Rendered);
    auto render = [result, recipe, all = recipes] {
        if (!result->Tune) result->Tune = RenderClip(recipe->Notes);
        for (auto& effect : all)
            if (effect->Notes.IsInKeyOfTune)
                result->InKey[effect] = RenderClip(effect->Notes, recipe->Notes.EstimateMusicalKey());
    };
    Tasks::RunOnWorkerThread(render, [result, recipe, request] {
        recipe->Rendered = result->Tune;
        if (request != tuneRequests) return;
        for (auto& [effect, clip] : result->InKey) effect->Rendered = clip;
        musicChannel = 1 - musicChannel;
        Start(musicChannel, result->Tune, true, 1, MusicFadeTime);
        CacheTune(recipe);
    });
}

void SetVolume(Group group, float volume) {
    volumes[int(group)] = volume;
    if (!isDeviceOpen) return;
    for (int channel = 0; channel < ChannelCount; channel++) UpdateVolume(channel);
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
    auto recipe = Find(effectName);
    channel = recipe && isDeviceOpen ? FindFreeChannel(FirstSourceChannel, FirstEffectChannel) : -1;
    if (channel < 0) return;
    ::Start(channel, GetClip(*recipe), loop, volume);
    playCount = channels[channel].PlayCount;
}

bool AudioSource::IsPlaying() const {
    return isDeviceOpen && channel >= 0 && channels[channel].PlayCount == playCount && Mix_Playing(channel);
}

void AudioSource::Update() {
    if (!IsPlaying()) return;
    if (Time::IsPaused()) Mix_Pause(channel);
    else Mix_Resume(channel);
}

void AudioSource::Stop() {
    delayed.Kill();
    if (IsPlaying()) FadeOut(channel, SourceFadeTime);
    channel = -1;
}

void AudioSource::SetVolume(float volume) {
    if (!IsPlaying()) return;
    channels[channel].Volume = volume;
    UpdateVolume(channel);
}

COMPONENT(AudioSource)
