// Reads the plans of all places from assets/places.txt. A plan is a map of letters, and each letter stands for
// trees, rocks or other objects. The map repeats itself endlessly, mirrored each time.
#include "battle/map/GroundPlan.h"

#include <random>

#include "engine/base/MarkupFields.h"
#include "engine/base/Split.h"
#include "engine/view/GroundTheme.h"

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

// Returns the index of the row that is `offsetFromMiddle` rows away from the middle row. `count` is the number of rows.
// Beyond the first and the last row, the map continues with mirrored copies of itself. Also used for columns.
int GetMirroredIndex(int offsetFromMiddle, int count) {
    const int lastIndex = count - 1;
    const int middleIndex = lastIndex / 2;
    const int period = std::max(2 * lastIndex, 1);  // the plan and its mirrored copy, without the common borders
    const int remainder = (middleIndex + offsetFromMiddle) % period;  // can be negative
    const int indexInPeriod = (remainder + period) % period;
    return std::min(indexInPeriod, period - indexInPeriod);
}

// Returns the same random numbers each time the hero comes to this cell, so that the scenery is always the same. They
// are independent of the random numbers of the battle.
std::minstd_rand CreateRandomFor(GroundPlan::Cell cell) {
    std::seed_seq seed{cell.Column, cell.Row};
    return std::minstd_rand(seed);
}

// Returns a random offset from the center of a cell.
Vec GetRandomOffset(std::minstd_rand& random, float maxDifference) {
    auto getRandomFraction = [&] { return float(random() % 1000) / 1000; };
    auto getRandomDifference = [&] { return (getRandomFraction() - .5f) * maxDifference; };
    return {getRandomDifference(), getRandomDifference()};
}
}  // namespace

const GroundPlan* GroundPlan::Find(std::string_view name) { return GetPlans().Find(name); }
const std::vector<FileError>& GroundPlan::GetLoadErrors() { return GetPlans().Errors; }

char GroundPlan::GetLetterAt(int columnIndex, int rowIndex) const {
    const int rowsBelowMiddle = -rowIndex;  // the plan lists its rows from top to bottom
    const std::string& row = Rows[GetMirroredIndex(rowsBelowMiddle, int(Rows.size()))];
    return row[GetMirroredIndex(columnIndex, int(row.size()))];
}

const GroundPlan::Templates* GroundPlan::FindTemplatesAt(int columnIndex, int rowIndex) const {
    auto found = TemplatesByLetter.find(GetLetterAt(columnIndex, rowIndex));
    return found == TemplatesByLetter.end() ? nullptr : &found->second;
}

std::optional<GroundPlan::Prop> GroundPlan::FindProp(Cell cell) const {
    const Templates* possibleTemplates = FindTemplatesAt(cell.Column, cell.Row);
    if (!possibleTemplates || possibleTemplates->empty()) return {};

    std::minstd_rand repeatableRandom = CreateRandomFor(cell);
    const Point cellCenter = Point() + Vec{float(cell.Column), float(cell.Row)}.ScaledBy(CellSize);
    const Point position = cellCenter + GetRandomOffset(repeatableRandom, Loose);
    const size_t templateIndex = repeatableRandom() % possibleTemplates->size();
    const char letter = GetLetterAt(cell.Column, cell.Row);
    const bool isLarge = letter >= 'A' && letter <= 'Z';
    return Prop{.Template = possibleTemplates->at(templateIndex), .Position = position, .IsLarge = isLarge};
}

GroundPlan::Cell GroundPlan::GetCellAt(Point position) const {
    return {.Column = int(std::lround(position.X / CellSize.X)), .Row = int(std::lround(position.Y / CellSize.Y))};
}

std::vector<GroundObject> FindPropsOnGround(const GroundTheme& theme, const Rect& area) {
    std::vector<GroundObject> objects;
    const GroundPlan* plan = GroundPlan::Find(theme.Name);
    if (!plan) return objects;
    const int lastColumnOnLand = int(plan->Rows.front().size()) / 2;
    const GroundPlan::Cell first = plan->GetCellAt(area.MinCorner());
    const GroundPlan::Cell last = plan->GetCellAt({area.MaxX(), area.MaxY()});
    for (int column = first.Column; column <= last.Column; column++) {
        const bool isInWater = plan->OnlyVertical && std::abs(column) > lastColumnOnLand;
        if (isInWater) continue;
        for (int row = first.Row; row <= last.Row; row++)
            if (const auto prop = plan->FindProp({column, row}))
                objects.push_back({prop->Position + GroundPlan::FootOffset, prop->IsLarge});
    }
    return objects;
}
