#include "engine/pictures/Effect.h"

#include "engine/base/Files.h"
#include "engine/base/MarkupFields.h"

bool FromText(std::string_view text, Range& result) {
    size_t comma = text.find(',');
    Range read;
    if (!ReadValue(Value(std::string(text.substr(0, comma))), read.From)) return false;
    read.To = read.From;
    if (comma != text.npos && !ReadValue(Value(std::string(text.substr(comma + 1))), read.To)) return false;
    result = read;
    return true;
}
std::string ToText(const Range& range) { return WriteValue(range.From).ToText() + "," + WriteValue(range.To).ToText(); }

namespace {
struct Effects : AssetLibrary<Effect> {
    Effects() {
        for (auto& path : ListFiles("assets/effects", ".txt"))
            for (auto& line : LoadMarkup(path, Errors)) {
                Effect& effect = Items[line.Name];
                if (!effect.Name.empty()) Errors.push_back(line.MakeError(line.Name + " is there twice"));
                effect.Name = line.Name;
                Add(effect, line);
                for (auto& part : line.Children) Add(effect, part);
            }
        LogErrors();
    }

    // Adds the emitters of a line. If the line names other effects, it copies their emitters and changes all of them.
    void Add(Effect& to, const MarkupLine& line) {
        std::vector<Emitter> sprays;
        for (auto& word : line.Words) {
            auto base = Items.find(word.Text);
            if (base != Items.end() && &base->second != &to)
                sprays.insert(sprays.end(), base->second.Emitters.begin(), base->second.Emitters.end());
            if (sprays.empty()) sprays.emplace_back();
            bool taken = true;
            for (auto& spray : sprays) taken = FillFields(spray, word, line, "an effect", Errors);
            if (!taken && base == Items.end()) Errors.push_back(line.MakeError("there is no effect " + word.Text));
        }
        to.Emitters.insert(to.Emitters.end(), sprays.begin(), sprays.end());
    }
};
Effects& All() {
    static Effects all;
    return all;
}
}  // namespace

const Effect* Effect::Find(std::string_view name) { return All().Find(name); }
const std::vector<FileError>& Effect::GetErrors() { return All().Errors; }
