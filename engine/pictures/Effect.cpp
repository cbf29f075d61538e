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
struct Effects : AssetLibrary<Effect> {
    Effects() {
        for (auto& path : ListFiles("assets/effects", ".txt"))
            for (auto& line : LoadMarkup(path, Errors)) {
                Effect& effect = Items[line.Name];
                if (!effect.Name.empty()) Errors.push_back(line.MakeError(line.Name + " is defined twice"));
                effect.Name = line.Name;
                Add(effect, line);
                for (auto& part : line.Children) Add(effect, part);
            }
        LogErrors();
    }

    // Adds the emitters that a line describes. If the line names other effects, copies their emitters and applies its
    // changes to each copy.
    void Add(Effect& effect, const MarkupLine& line) {
        std::vector<Emitter> emitters;
        for (auto& word : line.Words) {
            auto base = Items.find(word.Text);
            if (base != Items.end() && &base->second != &effect)
                emitters.insert(emitters.end(), base->second.Emitters.begin(), base->second.Emitters.end());
            if (emitters.empty()) emitters.emplace_back();
            bool isHandled = true;
            for (auto& emitter : emitters) isHandled = SetFieldsFromMarkup(emitter, word, line, "an effect", Errors);
            if (!isHandled && base == Items.end()) Errors.push_back(line.MakeError("there is no effect " + word.Text));
        }
        effect.Emitters.insert(effect.Emitters.end(), emitters.begin(), emitters.end());
    }
};
Effects& GetLibrary() {
    static Effects all;
    return all;
}
}  // namespace

const Effect* Effect::Find(std::string_view name) { return GetLibrary().Find(name); }
const std::vector<FileError>& Effect::GetLoadErrors() { return GetLibrary().Errors; }
