#include "battle/map/GroundPlan.h"

#include "engine/base/MarkupFields.h"
#include "engine/base/Split.h"

namespace {
constexpr char freeGround = '.';

struct Plans : AssetLibrary<GroundPlan> {
    Plans() {
        for (auto& line : LoadMarkup("assets/places.txt", Errors)) Items[line.Name] = ReadPlan(line);
        LogErrors();
    }

    GroundPlan ReadPlan(const MarkupLine& line) {
        GroundPlan plan;
        plan.Name = line.Name;
        for (MarkupWord word : line.Words) {
            for (auto& [letter, names] : word.Arguments)
                if (letter.size() == 1) plan.TemplatesByLetter[letter[0]] = ReadKinds(names, line);
            std::erase_if(word.Arguments, [](auto& argument) { return argument.first.size() == 1; });
            if (!SetFieldsFromMarkup(plan, word, line, "a plan", Errors))
                Errors.push_back(line.MakeError("unknown word " + word.Text));
        }
        for (auto& row : line.Children) plan.Rows.push_back(ReadRow(row, plan));
        if (plan.Rows.size() % 2 == 0) Errors.push_back(line.MakeError("the number of rows must be odd"));
        return plan;
    }

    GroundPlan::Templates ReadKinds(std::string_view names, const MarkupLine& line) {
        GroundPlan::Templates kinds;
        for (auto& name : Split(names, ',')) {
            if (name.find('/') == name.npos) name = "Map/" + name;
            if (const Template* kind = Template::Find(name)) kinds.push_back(kind);
            else Errors.push_back(line.MakeError("there is no template " + name));
        }
        return kinds;
    }

    std::string ReadRow(const MarkupLine& line, const GroundPlan& plan) {
        std::string row = line.Name;
        for (auto& word : line.Words) row += word.Text;
        for (char letter : row)
            if (letter != freeGround && !plan.TemplatesByLetter.contains(letter))
                Errors.push_back(line.MakeError(std::string("unknown letter ") + letter));
        if (row.size() % 2 == 0 || (!plan.Rows.empty() && row.size() != plan.Rows[0].size()))
            Errors.push_back(line.MakeError("all rows must have the same odd length"));
        return row;
    }
};

const Plans& GetPlans() {
    static const Plans all;
    return all;
}

// Converts a position counted from the middle of the plan to the index of a row or column. Positions beyond the borders
// are mirrored.
int GetMirroredIndex(int fromMiddle, int count) {
    int last = count - 1, period = std::max(2 * last, 1);
    int index = ((fromMiddle + last / 2) % period + period) % period;
    return std::min(index, period - index);
}
}  // namespace

const GroundPlan* GroundPlan::Find(std::string_view name) { return GetPlans().Find(name); }
const std::vector<FileError>& GroundPlan::GetLoadErrors() { return GetPlans().Errors; }

const GroundPlan::Templates* GroundPlan::FindTemplatesAt(int columnIndex, int rowIndex) const {
    const std::string& row = Rows[GetMirroredIndex(-rowIndex, int(Rows.size()))];
    auto found = TemplatesByLetter.find(row[GetMirroredIndex(columnIndex, int(row.size()))]);
    return found == TemplatesByLetter.end() ? nullptr : &found->second;
}
