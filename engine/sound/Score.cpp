#include "engine/sound/Score.h"

#include <cmath>

#include "engine/base/Split.h"

namespace {
// The loudness that all sounds are scaled to, as measured by MeasureLoudness().
constexpr float TargetLoudness = .16f;

// Returns the frequency ratio of two notes that are this many semitones apart.
float GetFrequencyRatio(int semitones) { return std::exp2(float(semitones) / 12); }

// Returns the frequency of a note in hertz, such as 440 for "A4". Also accepts "A#4", "Ab4" and plain numbers. Returns
// nullopt if the text is invalid.
std::optional<float> ParsePitch(const std::string& text) {
    double frequency;
    if (Value(text).ToNumber(frequency)) return float(frequency);
    bool isSharp = text.size() == 3 && text[1] == '#';
    bool isFlat = text.size() == 3 && text[1] == 'b';
    bool hasValidLength = text.size() == 2 || isSharp || isFlat;
    if (!hasValidLength || !isdigit(text.back())) return std::nullopt;

    static const std::string keys = "C D EF G A B";  // semitones from C to B; a space is a black key
    size_t key = keys.find(text[0]);
    if (key == keys.npos) return std::nullopt;
    int semitonesAboveA = int(key) - int(keys.find('A')) + isSharp - isFlat;
    int octavesAboveA4 = text.back() - '4';
    return 440 * GetFrequencyRatio(semitonesAboveA + 12 * octavesAboveA4);
}

double GetNumber(const MarkupLine& line, std::string_view name, double defaultValue) {
    double number = defaultValue;
    if (auto* text = line.FindArgument(name)) Value(*text).ToNumber(number);
    return number;
}

std::string GetText(const MarkupLine& line, std::string_view name, std::string defaultValue) {
    const std::string* text = line.FindArgument(name);
    return text ? *text : defaultValue;
}

// Parses a list such as "0,-2,1".
std::vector<int> ParsePitches(const std::string& text) {
    std::vector<int> semitones;
    for (auto& number : Split(text, ',')) semitones.push_back(std::atoi(number.c_str()));
    return semitones;
}

class RecipeReader {
public:
    RecipeReader(Score& score, std::vector<FileError>& errors) : score(score), errors(errors) {}

    void ReadTone(const MarkupLine& line) {
        // If the line has only named arguments, its tones are in the indented lines.
        if (std::ranges::none_of(line.Words, IsUnnamedValue)) return;
        Tone tone = ParseTone(line);
        score.Notes.push_back({score.Voices.size(), tone.at, tone.pitch, tone.length});
        score.Voices.push_back(tone);
    }

    void ReadTune(const MarkupLine& tune) {
        barLength = 4 * 60 / GetNumber(tune, "bpm", 120);  // four beats
        key = GetFrequencyRatio(int(GetNumber(tune, "key", 0)));
        sharpenedNotes = GetText(tune, "sharp", "");
        for (auto& voice : tune.Children)
            for (auto& part : voice.Children) {
                size_t& barCount = barCounts[part.Name[0]];
                barCount = std::max(barCount, ParseBars(part).size());
            }
        const std::string partOrder = GetText(tune, "order", "A");
        for (auto& voice : tune.Children) ReadVoice(voice, partOrder);
    }

private:
    // The notes of each bar.
    using Bars = std::vector<std::vector<std::string>>;

    static bool IsUnnamedValue(const MarkupWord& word) { return word.Kind == MarkupWord::Plain && !word.Text.empty(); }

    static Bars ParseBars(const MarkupLine& part) {
        Bars bars;
        for (auto& word : part.Words)
            for (auto& bar : Split(word.Text, '\n')) bars.push_back(Split(bar, ' '));
        return bars;
    }

    // Adds a voice with all its notes. `partOrder` contains the names of the parts in the order in which they are
    // played.
    void ReadVoice(const MarkupLine& line, const std::string& partOrder) {
        score.Voices.push_back(ParseTone(line));
        std::map<char, Bars> parts;
        for (auto& part : line.Children) parts[part.Name[0]] = ParseBars(part);
        double time = 0;
        for (char partName : partOrder) {
            const Bars& bars = parts[partName];
            for (size_t i = 0; i < barCounts[partName]; i++) {
                if (!bars.empty()) ReadBar(line, bars[i % bars.size()], time);
                time += barLength;
            }
        }
        score.LoopLength = time;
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
            bool belongsToWholeSound = name == "loud" || name == "key" || name == "pitches";
            if (belongsToWholeSound) continue;
            std::optional<Field> field = FindField(tone, name);
            bool isValid = field && field->SetValue(Value(value));
            if (!isValid) errors.push_back(line.MakeError("no tone has " + name + "=" + value));
        }
    }

    // Sets the wave, the pitch or the length, which recipes contain in this order. Returns false if the text is
    // invalid.
    static bool SetUnnamedValue(Tone& tone, int valueIndex, const std::string& text) {
        enum ValueIndex { WaveIndex, PitchIndex, LengthIndex };
        std::optional<int> wave = NamesOf(Wave()).Parse(text);
        std::optional<float> number = ParsePitch(text);
        if (valueIndex == WaveIndex && wave) tone.wave = Wave(*wave);
        else if (valueIndex == PitchIndex && number) tone.pitch = *number;
        else if (valueIndex == LengthIndex && number) tone.length = *number;
        else return false;
        return true;
    }

    // Adds the notes of one bar to the last voice.
    void ReadBar(const MarkupLine& line, const std::vector<std::string>& notes, double barStart) {
        double noteLength = barLength / double(notes.size());
        double time = barStart;
        for (size_t i = 0; i < notes.size(); i++) {
            bool startsChord = notes[i] != "." && notes[i] != "-";
            if (startsChord) AddChord(line, notes[i], time, double(CountHeldNotes(notes, i)) * noteLength);
            time += noteLength;
        }
    }

    // Returns the number of notes for which the note at `start` sounds. It is held by each "." after it.
    static size_t CountHeldNotes(const std::vector<std::string>& notes, size_t start) {
        size_t end = start + 1;
        while (end < notes.size() && notes[end] == ".") end++;
        return end - start;
    }

    // Adds notes that sound together, such as "C3+E3", to the last voice.
    void AddChord(const MarkupLine& line, const std::string& chord, double time, double length) {
        const Tone& voice = score.Voices.back();
        const size_t voiceIndex = score.Voices.size() - 1;
        for (auto& note : Split(chord, '+')) {
            std::optional<float> pitch = ParseTransposedPitch(note);
            if (note == "x") score.Notes.push_back({voiceIndex, time, voice.pitch, voice.length});
            else if (pitch) score.Notes.push_back({voiceIndex, time, *pitch, float(length) + voice.tail});
            else errors.push_back(line.MakeError("there is no note " + note));
        }
    }

    // Returns the pitch of a note in the key of the tune, or nullopt if the note is invalid.
    std::optional<float> ParseTransposedPitch(const std::string& note) const {
        std::optional<float> pitch = ParsePitch(note);
        if (!pitch) return std::nullopt;
        bool hasAccidental = note.size() != 2;
        bool isSharpened = !hasAccidental && sharpenedNotes.find(note[0]) != sharpenedNotes.npos;
        return *pitch * (isSharpened ? key * GetFrequencyRatio(1) : key);
    }

    Score& score;
    std::vector<FileError>& errors;
    // Properties of a tune.
    double barLength = 0;              // seconds
    float key = 1;                     // frequency factor of all notes
    std::string sharpenedNotes;        // names of the notes that are raised by a semitone
    std::map<char, size_t> barCounts;  // number of bars of each part in its longest voice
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
        constexpr float minEchoLoudness = .05f;
        bool hasEcho = voice.echo.size() == 2;
        float echoDelay = hasEcho ? voice.echo[0] : 0, echoFactor = hasEcho ? voice.echo[1] : 0;
        double time = startTime;
        for (float loudness = 1; loudness > minEchoLoudness; loudness *= echoFactor) {
            AddToChannel(Mix.Left, note.Left, time, loudness * std::min(1.f, 1 - voice.pan));
            AddToChannel(Mix.Right, note.Right, time, loudness * std::min(1.f, 1 + voice.pan));
            time += echoDelay;
        }
    }

    Samples Mix;

private:
    // If the note extends beyond the end of a loop, the rest is mixed into the start of the loop.
    void AddToChannel(std::vector<float>& channel, const std::vector<float>& note, double time, float loudness) const {
        auto start = size_t(time * Samples::Rate);
        if (!isLoop && channel.size() < start + note.size()) channel.resize(start + note.size());
        size_t mixedCount = 0;  // number of samples of the note that are already in the mix
        while (mixedCount < note.size()) {
            size_t position = (start + mixedCount) % channel.size();
            size_t count = std::min(note.size() - mixedCount, channel.size() - position);
            for (size_t i = 0; i < count; i++) channel[position + i] += note[mixedCount + i] * loudness;
            mixedCount += count;
        }
    }

    const bool isLoop;
};

// Returns the level of the loudest tenth of a second. Low frequencies count less, because the ear is less sensitive to
// them.
float MeasureLoudness(const Samples& samples) {
    constexpr size_t windowLength = Samples::Rate / 10;
    constexpr float bassFilter = .03f;  // low-pass filter at about 200 hertz
    float maxEnergy = 0, windowEnergy = 0, bass = 0;
    for (size_t i = 0; i < samples.Left.size(); i++) {
        float sample = (samples.Left[i] + samples.Right[i]) / 2;
        bass += (sample - bass) * bassFilter;
        float sampleWithoutBass = sample - bass;
        windowEnergy += sampleWithoutBass * sampleWithoutBass;
        bool isWindowEnd = (i + 1) % windowLength == 0 || i + 1 == samples.Left.size();
        if (isWindowEnd) {
            maxEnergy = std::max(maxEnergy, windowEnergy);
            windowEnergy = 0;
        }
    }
    return std::sqrt(maxEnergy / float(windowLength));
}

// Scales all samples to this loudness. Limits peaks without hard clipping.
void SetLoudness(Samples& samples, float loudness) {
    constexpr float minMeasuredLoudness = 1e-4f;  // avoids a division by zero
    float gain = loudness / std::max(MeasureLoudness(samples), minMeasuredLoudness);
    for (float& sample : samples.Left) sample = std::tanh(sample * gain);
    for (float& sample : samples.Right) sample = std::tanh(sample * gain);
}

// Replaces the text of the first word of the same kind, starting at the index `start`. Returns the index after this
// word, or the number of words if there is none.
size_t ReplaceNextText(MarkupLine& recipe, size_t start, const MarkupWord& newWord) {
    size_t index = start;
    while (index < recipe.Words.size() && recipe.Words[index].Kind != newWord.Kind) index++;
    if (index == recipe.Words.size()) return index;
    recipe.Words[index].Text = newWord.Text;
    return index + 1;
}
}  // namespace

MarkupLine ApplyVariation(MarkupLine recipe, const MarkupLine& variation) {
    // Plain words (wave, pitch, length) replace plain words, and quoted notes replace quoted notes, in the same order.
    size_t nextIndex = 0;
    for (auto& word : variation.Words) {
        if (!word.Text.empty()) nextIndex = ReplaceNextText(recipe, nextIndex, word);
        for (auto& [name, value] : word.Arguments) SetArgument(recipe, name, value);
    }
    for (auto& changedChild : variation.Children) {
        auto child = std::ranges::find(recipe.Children, changedChild.Name, &MarkupLine::Name);
        if (child == recipe.Children.end()) recipe.Children.push_back(changedChild);
        else *child = ApplyVariation(*child, changedChild);
    }
    return recipe;
}

Score Score::Parse(const MarkupLine& recipe, std::vector<FileError>& errors) {
    Score score;
    score.Loudness = float(GetNumber(recipe, "loud", 1));
    score.IsInKeyOfTune = GetText(recipe, "key", "") == "tune";
    if (auto* pitches = recipe.FindArgument("pitches")) score.Transpositions = ParsePitches(*pitches);
    RecipeReader reader(score, errors);
    bool isTune = std::ranges::find(recipe.Words, "tune", &MarkupWord::Text) != recipe.Words.end();
    if (isTune) {
        reader.ReadTune(recipe);
    } else {
        reader.ReadTone(recipe);
        for (auto& toneLine : recipe.Children) reader.ReadTone(toneLine);
    }
    return score;
}

int Score::EstimateMusicalKey() const {
    constexpr float c4 = 261.63f;  // hertz
    constexpr int octave = 12, third = 4, fifth = 7;
    float durations[octave] = {};  // total duration of C, C sharp and so on, in seconds
    for (auto& note : Notes) {
        int semitonesAboveC4 = int(std::lround(octave * std::log2(note.Pitch / c4)));
        int key = (semitonesAboveC4 % octave + octave) % octave;  // also from 0 to 11 for notes below C4
        durations[key] += note.Length;
    }
    auto getMajorChordDuration = [&](int root) {
        return durations[root] + durations[(root + third) % octave] + durations[(root + fifth) % octave];
    };
    int bestRoot = 0;
    for (int root = 1; root < octave; root++)
        if (getMajorChordDuration(root) > getMajorChordDuration(bestRoot)) bestRoot = root;
    bool isCloserToNextC = bestRoot > octave / 2;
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
        if (renderedNote.Left.empty()) renderedNote = RenderTone(voice, pitch * transposition, length);
        mixer.AddNote(renderedNote, voice, startTime);
    }
    SetLoudness(mixer.Mix, Loudness * TargetLoudness);
    return std::move(mixer.Mix);
}
