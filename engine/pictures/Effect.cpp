#include "engine/pictures/Effect.h"

#include "engine/base/Files.h"
#include "engine/base/MarkupFields.h"

bool FromText(std::string_view text, Range& result) {
    size_t comma = text.find(',');
    Range range;
    if (!ReadValue(Value(std::string(text.substr(0, comma))), range.From)) return false;
    range.To = range.From;
    if (comma != text.npos && !ReadValue(Value(std::string(text.substr(comma + 1))), range.To)) return false;
    result = range;
    return true;
}
std::string ToText(const Range& range) { return MakeValue(range.From).ToText() + "," + MakeValue(range.To).ToText(); }

namespace {
struct EffectLibrary : AssetLibrary<Effect> {
    EffectLibrary() {
        for (auto& path : ListFiles("assets/effects", ".txt"))
            for (auto& line : LoadMarkup(path, Errors)) AddEffect(line);
        LogErrors();
    }

private:
    void AddEffect(const MarkupLine& line) {
        Effect& effect = Items[line.Name];
        bool isDuplicate = !effect.Name.empty();
        if (isDuplicate) Errors.push_back(line.MakeError(line.Name + " is defined twice"));
        effect.Name = line.Name;
        AddEmitters(effect, line);
        for (auto& emitterLine : line.Children) AddEmitters(effect, emitterLine);
    }

    // Adds the emitters that a line describes. If the line names other effects, copies their emitters and applies its
    // changes to each copy.
    void AddEmitters(Effect& effect, const MarkupLine& line) {
        std::vector<Emitter> emitters;
        for (auto& word : line.Words) {
            const Effect* namedEffect = Find(word.Text);
            if (namedEffect && namedEffect != &effect) Append(emitters, namedEffect->Emitters);
            if (emitters.empty()) emitters.emplace_back();
            bool isField = SetEmitterFields(emitters, word, line);
            if (!isField && !namedEffect) Errors.push_back(line.MakeError("there is no effect " + word.Text));
        }
        Append(effect.Emitters, emitters);
    }

    static void Append(std::vector<Emitter>& emitters, const std::vector<Emitter>& addedEmitters) {
        emitters.insert(emitters.end(), addedEmitters.begin(), addedEmitters.end());
    }

    // Returns false if the word is not a field.
    bool SetEmitterFields(std::vector<Emitter>& emitters, const MarkupWord& word, const MarkupLine& line) {
        bool isField = false;
        for (auto& emitter : emitters) isField = SetFieldsFromMarkup(emitter, word, line, "an effect", Errors);
        return isField;
    }
};
EffectLibrary& GetLibrary() {
    static EffectLibrary library;
    return library;
}
}  // namespace

const Effect* Effect::Find(std::string_view name) { return GetLibrary().Find(name); }
const std::vector<FileError>& Effect::GetLoadErrors() { return GetLibrary().Errors; }
