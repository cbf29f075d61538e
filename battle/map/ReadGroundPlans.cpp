// Reads the plans of all places from assets/places.txt. GroundPlan.h describes the file format.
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
        for (const MarkupWord& word : line.Words) ReadHeaderWord(word, line, plan);
        for (const MarkupLine& row : line.Children) plan.Rows.push_back(ReadRow(row, plan));
        const bool hasMiddleRow = plan.Rows.size() % 2 == 1;
        if (!hasMiddleRow) Errors.push_back(line.MakeError("the number of rows must be odd"));
        if (plan.Rows.empty()) plan.Rows.emplace_back(1, freeGround);  // the game can still use a plan with errors
        return plan;
    }

    // Reads the arguments in the plan's first line, for example `OldWindmill W=Windmill loose=1`. An argument with a
    // single letter, such as `W=Windmill`, defines the objects for this letter of the map. All others, such as
    // `loose=1`, are fields of GroundPlan.
    void ReadHeaderWord(const MarkupWord& word, const MarkupLine& header, GroundPlan& plan) {
        for (const auto& [name, value] : word.Arguments)
            if (IsMapLetter(name)) plan.TemplatesByLetter[name.front()] = FindTemplates(value, header);
        SetPlanFields(plan, RemoveMapLetters(word), header);
    }

    static bool IsMapLetter(const std::string& argumentName) { return argumentName.size() == 1; }

    static MarkupWord RemoveMapLetters(MarkupWord word) {
        std::erase_if(word.Arguments, [](const auto& argument) { return IsMapLetter(argument.first); });
        return word;
    }

    void SetPlanFields(GroundPlan& plan, const MarkupWord& word, const MarkupLine& header) {
        const bool isKnownWord = SetFieldsFromMarkup(plan, word, header, "a plan", Errors);
        if (!isKnownWord) Errors.push_back(header.MakeError("unknown word " + word.Text));
    }

    GroundPlan::Templates FindTemplates(std::string_view commaSeparatedNames, const MarkupLine& line) {
        GroundPlan::Templates templates;
        for (std::string& name : Split(commaSeparatedNames, ',')) {
            const bool hasFolder = name.find('/') != name.npos;
            if (!hasFolder) name = "Map/" + name;
            if (const Template* found = Template::Find(name)) templates.push_back(found);
            else Errors.push_back(line.MakeError("there is no template " + name));
        }
        return templates;
    }

    std::string ReadRow(const MarkupLine& line, const GroundPlan& plan) {
        const std::string row = JoinLetters(line);
        CheckLetters(row, line, plan);
        CheckLength(row, line, plan);
        return row;
    }

    // Returns the letters of a row such as `. o . W` without the spaces. The markup parser treats the first letter as
    // the name of the line.
    static std::string JoinLetters(const MarkupLine& line) {
        std::string letters = line.Name;
        for (const MarkupWord& word : line.Words) letters += word.Text;
        return letters;
    }

    void CheckLetters(const std::string& row, const MarkupLine& line, const GroundPlan& plan) {
        for (char letter : row) {
            const bool isKnown = letter == freeGround || plan.TemplatesByLetter.contains(letter);
            if (!isKnown) Errors.push_back(line.MakeError(std::string("unknown letter ") + letter));
        }
    }

    // The hero starts in the middle cell, so each row needs one.
    void CheckLength(const std::string& row, const MarkupLine& line, const GroundPlan& plan) {
        const bool hasMiddleCell = row.size() % 2 == 1;
        const bool fitsOtherRows = plan.Rows.empty() || row.size() == plan.Rows.front().size();
        if (!hasMiddleCell || !fitsOtherRows)
            Errors.push_back(line.MakeError("all rows must have the same odd length"));
    }
};

const Plans& GetPlans() {
    static const Plans all;
    return all;
}
}  // namespace

const GroundPlan* GroundPlan::Find(std::string_view name) { return GetPlans().Find(name); }
const std::vector<FileError>& GroundPlan::GetLoadErrors() { return GetPlans().Errors; }
