#include "engine/sound/Score.h"

#include <cmath>

#include "engine/base/Split.h"

namespace {
// The loudness that all sounds are scaled to, as measured by MeasureLoudness().
constexpr float TargetLoudness = .16f;

// Returns the frequency ratio of two notes that are this many semitones apart.
float GetFrequencyRatio(int semitones) { return std::exp2(float(semitones) / 12); }

// Returns the frequency in hertz of a note such as "A4", "A#4" or "Ab4". Returns nullopt if `text` is not a note.
std::optional<float> ParseNote(const std::string& text) {
    constexpr float frequencyOfA4 = 440;
    static const std::map<char, int> semitonesAboveC{{'C', 0}, {'D', 2}, {'E', 4}, {'F', 5},
                                                     {'G', 7}, {'A', 9}, {'B', 11}};
    const bool isSharp = text.size() == 3 && text[1] == '#';
    const bool isFlat = text.size() == 3 && text[1] == 'b';
    const bool hasValidLength = text.size() == 2 || isSharp || isFlat;
    if (!hasValidLength || !semitonesAboveC.contains(text[0]) || !isdigit(text.back())) return std::nullopt;

    const int semitonesAboveA = semitonesAboveC.at(text[0]) - semitonesAboveC.at('A') + isSharp - isFlat;
    const int octavesAboveA4 = text.back() - '4';
    return frequencyOfA4 * GetFrequencyRatio(semitonesAboveA + 12 * octavesAboveA4);
}

std::optional<float> ParseNumber(const std::string& text) {
    const std::optional<double> number = Value(text).ToNumber();
    return number ? std::optional(float(*number)) : std::nullopt;
}

// Returns the frequency in hertz of a note such as "A4", or of a number such as "440". Returns nullopt if `text` is
// neither.
std::optional<float> ParsePitch(const std::string& text) {
    const std::optional<float> frequency = ParseNumber(text);
    return frequency ? frequency : ParseNote(text);
}

std::optional<Wave> ParseWave(const std::string& name) {
    const std::optional<int> wave = NamesOfWave.ParseMember(name);
    if (!wave || !NamesOfWave.ContainsValue(*wave)) return std::nullopt;
    return Wave(*wave);
}

// Returns false and keeps the current value of `target` if `newValue` is empty.
template <class T>
bool AssignIfValid(T& target, const std::optional<T>& newValue) {
    if (newValue) target = *newValue;
    return newValue.has_value();
}

double GetNumberArgument(const MarkupLine& line, std::string_view name, double defaultValue) {
    const std::string* text = line.FindArgument(name);
    return text ? Value(*text).ToNumber().value_or(defaultValue) : defaultValue;
}

std::string GetTextArgument(const MarkupLine& line, std::string_view name, std::string defaultValue) {
    const std::string* text = line.FindArgument(name);
    return text ? *text : defaultValue;
}

// Parses a list of integers such as "0,-2,1".
std::vector<int> ParseTranspositions(const std::string& text) {
    std::vector<int> semitones;
    for (auto& number : Split(text, ',')) semitones.push_back(std::atoi(number.c_str()));
    return semitones;
}

// Adds the tones and notes of a recipe to a score.
class ScoreBuilder {
public:
    ScoreBuilder(Score& score, std::vector<FileError>& errors) : score(score), errors(errors) {}

    // Adds the tones of an effect. The line itself can contain a tone, and so can each indented line.
    void AddEffect(const MarkupLine& effect) {
        AddToneIfDefined(effect);
        for (auto& toneLine : effect.Children) AddToneIfDefined(toneLine);
    }

    void AddTune(const MarkupLine& tune) {
        constexpr double beatsPerBar = 4, secondsPerMinute = 60, defaultBeatsPerMinute = 120;
        barLength = beatsPerBar * secondsPerMinute / GetNumberArgument(tune, "bpm", defaultBeatsPerMinute);
        pitchFactor = GetFrequencyRatio(int(GetNumberArgument(tune, "key", 0)));
        sharpenedNotes = GetTextArgument(tune, "sharp", "");
        partOrder = GetTextArgument(tune, "order", "A");
        CountBarsOfParts(tune);
        for (auto& voice : tune.Children) AddVoice(voice);
    }

private:
    using Bar = std::vector<std::string>;  // the notes of a bar, which have equal lengths

    static bool IsUnnamedValue(const MarkupWord& word) { return word.Kind == MarkupWord::Plain && !word.Text.empty(); }

    // Each part of a tune has a letter as its name.
    static char GetPartLetter(const MarkupLine& part) { return part.Name[0]; }

    static std::vector<Bar> ParseBars(const MarkupLine& part) {
        std::vector<Bar> bars;
        for (auto& word : part.Words)
            for (auto& bar : Split(word.Text, '\n')) bars.push_back(Split(bar, ' '));
        return bars;
    }

    void AddToneIfDefined(const MarkupLine& line) {
        const bool definesTone = std::ranges::any_of(line.Words, IsUnnamedValue);
        if (!definesTone) return;
        Tone tone = ParseTone(line);
        score.Notes.push_back({score.Voices.size(), tone.at, tone.pitch, tone.length});
        score.Voices.push_back(tone);
    }

    // Stores the number of bars of each part. If the voices have different numbers of bars in a part, the highest
    // number counts.
    void CountBarsOfParts(const MarkupLine& tune) {
        for (auto& voice : tune.Children)
            for (auto& part : voice.Children) {
                size_t& barCount = barCounts[GetPartLetter(part)];
                barCount = std::max(barCount, ParseBars(part).size());
            }
    }

    // Adds a voice with all its notes.
    void AddVoice(const MarkupLine& voice) {
        score.Voices.push_back(ParseTone(voice));
        double time = 0;
        for (const Bar& bar : GetBarsInPlayingOrder(voice)) {
            AddBar(voice, bar, time);
            time += barLength;
        }
        score.LoopLength = time;  // the same for all voices
    }

    std::vector<Bar> GetBarsInPlayingOrder(const MarkupLine& voice) {
        std::map<char, std::vector<Bar>> parts;
        for (auto& part : voice.Children) parts[GetPartLetter(part)] = ParseBars(part);
        const Bar silentBar;
        std::vector<Bar> playedBars;
        for (char partLetter : partOrder) {
            const std::vector<Bar>& bars = parts[partLetter];
            for (size_t i = 0; i < barCounts[partLetter]; i++)
                playedBars.push_back(bars.empty() ? silentBar : bars[i % bars.size()]);
        }
        return playedBars;
    }

    Tone ParseTone(const MarkupLine& line) {
        Tone tone;
        int valueIndex = 0;  // number of unnamed values before this word
        for (auto& word : line.Words) {
            SetNamedValues(tone, word, line);
            if (!IsUnnamedValue(word)) continue;
            bool isValid = SetUnnamedValue(tone, valueIndex, word.Text);
            if (!isValid) errors.push_back(line.MakeError("a tone is a wave, a pitch and a length, not " + word.Text));
            valueIndex++;
        }
        return tone;
    }

    void SetNamedValues(Tone& tone, const MarkupWord& word, const MarkupLine& line) {
        for (auto& [name, value] : word.Arguments) {
            bool belongsToWholeSound = name == "loud" || name == "key" || name == "pitches" || name == "like";
            if (belongsToWholeSound) continue;
            std::optional<Field> field = FindField(tone, name);
            bool isValid = field && field->SetValue(Value(value));
            if (!isValid) errors.push_back(line.MakeError("no tone has " + name + "=" + value));
        }
    }

    // Sets the wave, the pitch or the length, which recipes contain in this order. Returns false if `text` is invalid.
    static bool SetUnnamedValue(Tone& tone, int valueIndex, const std::string& text) {
        enum ValueIndex { WaveIndex, PitchIndex, LengthIndex };
        if (valueIndex == WaveIndex) return AssignIfValid(tone.wave, ParseWave(text));
        if (valueIndex == PitchIndex) return AssignIfValid(tone.pitch, ParsePitch(text));
        if (valueIndex == LengthIndex) return AssignIfValid(tone.length, ParseNumber(text));
        return false;
    }

    // Adds the notes of one bar to the last voice. `voice` is the line for error messages.
    void AddBar(const MarkupLine& voice, const Bar& notes, double barStart) {
        const bool holdsNothing = !notes.empty() && notes[0] == ".";
        if (holdsNothing) errors.push_back(voice.MakeError("a bar cannot start with \".\""));
        const double stepLength = barLength / double(notes.size());
        double time = barStart;
        for (size_t i = 0; i < notes.size(); i++) {
            const bool startsChord = notes[i] != "." && notes[i] != "-";
            if (startsChord) AddChord(voice, notes[i], time, double(CountSteps(notes, i)) * stepLength);
            time += stepLength;
        }
    }

    // Returns the length of the note at `start` in steps: one step, and another step for each "." after the note.
    static size_t CountSteps(const Bar& notes, size_t start) {
        size_t end = start + 1;
        while (end < notes.size() && notes[end] == ".") end++;
        return end - start;
    }

    // Adds notes that sound together, such as "C3+E3", to the last voice.
    void AddChord(const MarkupLine& voice, const std::string& chord, double startTime, double chordLength) {
        const Tone& tone = score.Voices.back();
        for (auto& note : Split(chord, '+')) {
            const bool usesPitchAndLengthOfVoice = note == "x";
            const std::optional<float> pitch = ParseTransposedPitch(note);
            if (usesPitchAndLengthOfVoice) AddNote(startTime, tone.pitch, tone.length);
            else if (pitch) AddNote(startTime, *pitch, float(chordLength) + tone.tail);
            else errors.push_back(voice.MakeError("there is no note " + note));
        }
    }

    // Adds a note to the last voice.
    void AddNote(double startTime, float pitch, float length) {
        const size_t voiceIndex = score.Voices.size() - 1;
        score.Notes.push_back({voiceIndex, startTime, pitch, length});
    }

    // Returns the pitch of a note in the key of the tune, or nullopt if the note is invalid.
    std::optional<float> ParseTransposedPitch(const std::string& note) const {
        const std::optional<float> pitch = ParsePitch(note);
        if (!pitch) return std::nullopt;
        const bool hasAccidental = note.size() != 2;
        const bool isSharpened = !hasAccidental && sharpenedNotes.find(note[0]) != sharpenedNotes.npos;
        return *pitch * (isSharpened ? pitchFactor * GetFrequencyRatio(1) : pitchFactor);
    }

    Score& score;
    std::vector<FileError>& errors;
    // Properties of a tune.
    double barLength = 0;              // seconds
    float pitchFactor = 1;             // transposes all notes
    std::string sharpenedNotes;        // letters of the notes that are raised by a semitone, such as "CF"
    std::string partOrder;             // letters of the parts in playing order, such as "ABA"
    std::map<char, size_t> barCounts;  // number of bars of each part
};

// Returns nullptr if the line has no argument with this name.
std::string* FindArgumentValue(MarkupLine& line, const std::string& name) {
    for (auto& word : line.Words)
        for (auto& [argumentName, value] : word.Arguments)
            if (argumentName == name) return &value;
    return nullptr;
}

void SetArgument(MarkupLine& line, const std::string& name, const std::string& value) {
    if (std::string* existingValue = FindArgumentValue(line, name)) {
        *existingValue = value;
        return;
    }
    if (line.Words.empty()) line.Words.emplace_back();
    line.Words.back().Arguments.emplace_back(name, value);
}

// Mixes the notes of a sound.
class Mixer {
public:
    explicit Mixer(double loopLength) : isLoop(loopLength > 0) {
        Mix.Left.resize(size_t(loopLength * Samples::Rate));
        Mix.Right = Mix.Left;
    }

    // Adds a rendered note of this voice with all its echoes.
    void AddNote(const Samples& note, const Tone& voice, double startTime) {
        AddSound(note, startTime, voice.pan);
        const bool hasEcho = voice.echo.size() == 2;
        if (!hasEcho) return;

        constexpr float maxEchoFactor = .95f, minEchoLoudness = .05f;
        const float echoDelay = voice.echo[0], echoFactor = std::min(voice.echo[1], maxEchoFactor);
        double time = startTime + echoDelay;
        for (float loudness = echoFactor; loudness > minEchoLoudness; loudness *= echoFactor) {
            AddSound(note, time, voice.pan, loudness);
            time += echoDelay;
        }
    }

    Samples Mix;

private:
    // `pan` is the position from -1 (left) to 1 (right).
    void AddSound(const Samples& sound, double startTime, float pan, float loudness = 1) {
        AddToChannel(Mix.Left, sound.Left, startTime, loudness * std::min(1.f, 1 - pan));
        AddToChannel(Mix.Right, sound.Right, startTime, loudness * std::min(1.f, 1 + pan));
    }

    // If the sound extends beyond the end of a loop, the rest is mixed into the start of the loop.
    void AddToChannel(std::vector<float>& channel, const std::vector<float>& sound, double startTime,
                      float loudness) const {
        auto index = size_t(startTime * Samples::Rate);
        if (isLoop) index %= channel.size();
        else channel.resize(std::max(channel.size(), index + sound.size()));
        for (float sample : sound) {
            channel[index] += sample * loudness;
            index++;
            const bool isEndOfLoop = index == channel.size();
            if (isEndOfLoop) index = 0;
        }
    }

    const bool isLoop;
};

// Returns the level of the loudest tenth of a second. Low frequencies count less, because the ear is less sensitive to
// them.
float MeasureLoudness(const Samples& samples) {
    constexpr size_t samplesPerWindow = Samples::Rate / 10;
    constexpr float bassFilterCoefficient = .03f;  // cut-off frequency of about 200 hertz
    float maxEnergy = 0, windowEnergy = 0, bass = 0;
    for (size_t i = 0; i < samples.Left.size(); i++) {
        const float sample = (samples.Left[i] + samples.Right[i]) / 2;
        bass += (sample - bass) * bassFilterCoefficient;
        const float sampleWithoutBass = sample - bass;
        windowEnergy += sampleWithoutBass * sampleWithoutBass;
        const bool isWindowEnd = (i + 1) % samplesPerWindow == 0 || i + 1 == samples.Left.size();
        if (isWindowEnd) {
            maxEnergy = std::max(maxEnergy, windowEnergy);
            windowEnergy = 0;
        }
    }
    return std::sqrt(maxEnergy / float(samplesPerWindow));
}

// Scales all samples to this loudness. Limits peaks without hard clipping.
void SetLoudness(Samples& samples, float loudness) {
    constexpr float minMeasuredLoudness = 1e-4f;  // avoids a division by zero
    float gain = loudness / std::max(MeasureLoudness(samples), minMeasuredLoudness);
    for (float& sample : samples.Left) sample = std::tanh(sample * gain);
    for (float& sample : samples.Right) sample = std::tanh(sample * gain);
}

// Replaces the first words of a recipe with the words of a variation. A word in quotes replaces the next word in
// quotes. A word without quotes replaces the next word without quotes. For example, the variation `sine 'D3'` changes
// the recipe `square 440 'C3'` to `sine 440 'D3'`.
void ReplaceWordsOfSameKind(MarkupLine& recipe, const MarkupLine& variation) {
    auto searchStart = recipe.Words.begin();
    for (const MarkupWord& newWord : variation.Words) {
        const bool hasOnlyArguments = newWord.Text.empty();
        if (hasOnlyArguments) continue;
        const auto oldWord = std::ranges::find(searchStart, recipe.Words.end(), newWord.Kind, &MarkupWord::Kind);
        const bool hasWordToReplace = oldWord != recipe.Words.end();
        if (!hasWordToReplace) return;
        oldWord->Text = newWord.Text;
        searchStart = oldWord + 1;
    }
}
}  // namespace

MarkupLine MakeRecipeVariation(MarkupLine baseRecipe, const MarkupLine& changes) {
    ReplaceWordsOfSameKind(baseRecipe, changes);
    for (auto& word : changes.Words)
        for (auto& [name, value] : word.Arguments) SetArgument(baseRecipe, name, value);
    for (auto& changedChild : changes.Children) {
        auto child = std::ranges::find(baseRecipe.Children, changedChild.Name, &MarkupLine::Name);
        if (child == baseRecipe.Children.end()) baseRecipe.Children.push_back(changedChild);
        else *child = MakeRecipeVariation(*child, changedChild);
    }
    return baseRecipe;
}

Score Score::ParseRecipe(const MarkupLine& recipe, std::vector<FileError>& errors) {
    Score score;
    score.Loudness = float(GetNumberArgument(recipe, "loud", 1));
    score.IsInKeyOfTune = GetTextArgument(recipe, "key", "") == "tune";
    if (auto* pitches = recipe.FindArgument("pitches")) score.Transpositions = ParseTranspositions(*pitches);

    ScoreBuilder builder(score, errors);
    const bool isTune = std::ranges::find(recipe.Words, "tune", &MarkupWord::Text) != recipe.Words.end();
    if (isTune) builder.AddTune(recipe);
    else builder.AddEffect(recipe);
    return score;
}

int Score::EstimateKeyInSemitones() const {
    constexpr float frequencyOfC4 = 261.63f;
    constexpr int octave = 12, third = 4, fifth = 7;  // semitones
    float totalDurations[octave] = {};                // of C, C sharp and so on, in seconds
    for (auto& note : Notes) {
        const int semitonesAboveC4 = int(std::lround(octave * std::log2(note.Pitch / frequencyOfC4)));
        const int semitonesAboveC = (semitonesAboveC4 % octave + octave) % octave;
        totalDurations[semitonesAboveC] += note.Length;
    }
    auto getMajorChordDuration = [&](int root) {
        return totalDurations[root] + totalDurations[(root + third) % octave] + totalDurations[(root + fifth) % octave];
    };
    int bestRoot = 0;
    for (int root = 1; root < octave; root++)
        if (getMajorChordDuration(root) > getMajorChordDuration(bestRoot)) bestRoot = root;
    const bool isCloserToNextC = bestRoot > octave / 2;
    return isCloserToNextC ? bestRoot - octave : bestRoot;
}

Samples Score::Render(int transposeSemitones) const {
    const float transposition = GetFrequencyRatio(transposeSemitones);
    Mixer mixer(LoopLength);
    // Tunes repeat many notes, so each different note is rendered only once.
    std::map<std::tuple<size_t, float, float>, Samples> renderedNotes;
    for (const auto& [voiceIndex, startTime, pitch, length] : Notes) {
        const Tone& voice = Voices[voiceIndex];
        Samples& renderedNote = renderedNotes[{voiceIndex, pitch, length}];
        const bool isNewNote = renderedNote.Left.empty();
        if (isNewNote) renderedNote = RenderTone(voice, pitch * transposition, length);
        mixer.AddNote(renderedNote, voice, startTime);
    }
    SetLoudness(mixer.Mix, Loudness * TargetLoudness);
    return std::move(mixer.Mix);
}
