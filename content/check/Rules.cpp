#include "content/check/Rules.h"

#include <algorithm>
#include <map>

namespace {
double NumberIn(const std::string& text) {
    double number = 0;
    Value(text).ToNumber(number);
    return number;
}

// One column under a rule.
struct Column {
    const ColumnSpec& Spec;
    const Sheet& In;
    int Cell;
    FileErrors& Found;

    int Count() const { return int(In.Rows.size()); }
    const std::string& Text(int row) const { return In.Rows[row].Cells[Cell]; }
    double Number(int row) const { return NumberIn(Text(row)); }
    // Of a list, or the cell's one number.
    std::vector<double> Numbers(int row) const {
        std::vector<double> numbers;
        for (auto& entry : Split(Text(row), '|')) numbers.push_back(NumberIn(entry));
        return numbers;
    }
    void Refuse(int row, const std::string& what) const {
        Found.push_back(In.MakeError(In.Rows[row].Line, Spec.Name, what));
    }
    void Miss(const std::string& what) const { Found.push_back(In.MakeError(0, Spec.Name, "there is no row " + what)); }
    bool Has(const std::string& text) const {
        for (int i = 0; i < Count(); i++)
            if (Text(i) == text) return true;
        return false;
    }
};

// With "IdZone,IdLevel" only rows that agree in these columns must differ.
void Unique(const Column& column, const std::string& alike) {
    std::map<std::vector<std::string>, int> lines;
    for (int i = 0; i < column.Count(); i++) {
        if (column.Text(i).empty()) continue;
        std::vector<std::string> key{column.Text(i)};
        for (auto& other : Split(alike, ','))
            if (int cell = column.In.FindColumn(other); cell >= 0) key.push_back(column.In.Rows[i].Cells[cell]);
        auto [first, fresh] = lines.emplace(std::move(key), column.In.Rows[i].Line);
        if (!fresh)
            column.Refuse(i, "\"" + column.Text(i) + "\" stands already in line " + std::to_string(first->second));
    }
}

void Consecutive(const Column& column, int first) {
    Unique(column, "");
    for (int i = 0; i < column.Count(); i++)
        if (!column.Has(std::to_string(first + i))) column.Miss(std::to_string(first + i));
}
void From0(const Column& column, const std::string&) { Consecutive(column, 0); }
void From1(const Column& column, const std::string&) { Consecutive(column, 1); }

void Position(const Column& column, const std::string&) {
    for (int i = 0; i < column.Count(); i++)
        if (column.Text(i) != std::to_string(i)) column.Refuse(i, "must be the row's position, " + std::to_string(i));
}

void Rising(const Column& column, const std::string&) {
    for (int i = 1; i < column.Count(); i++)
        if (column.Number(i) < column.Number(i - 1)) column.Refuse(i, "is less than in the row before");
}

void Ascends(const Column& column, const std::string&) {
    for (int i = 0; i < column.Count(); i++) {
        std::vector<double> entries = column.Numbers(i);
        if (std::ranges::adjacent_find(entries, std::greater_equal()) != entries.end())
            column.Refuse(i, "must rise from entry to entry");
    }
}
void Descends(const Column& column, const std::string&) {
    for (int i = 0; i < column.Count(); i++) {
        std::vector<double> entries = column.Numbers(i);
        if (std::ranges::adjacent_find(entries, std::less_equal()) != entries.end())
            column.Refuse(i, "must fall from entry to entry");
    }
}

// "0..99" or "1.."
void Within(const Column& column, const std::string& bounds) {
    size_t dots = bounds.find("..");
    double least = NumberIn(bounds.substr(0, dots));
    double most = bounds.ends_with("..") ? HUGE_VAL : NumberIn(bounds.substr(dots + 2));
    auto isBeyond = [&](double number) { return number < least || number > most; };
    for (int i = 0; i < column.Count(); i++)
        if (std::ranges::any_of(column.Numbers(i), isBeyond)) column.Refuse(i, "must lie within " + bounds);
}

void UpTo(const Column& column, const std::string& other) {
    int cell = column.In.FindColumn(other);
    for (int i = 0; cell >= 0 && i < column.Count(); i++)
        if (column.Number(i) > NumberIn(column.In.Rows[i].Cells[cell])) column.Refuse(i, "is more than " + other);
}

void Filled(const Column& column) {
    for (int i = 0; i < column.Count(); i++)
        if (column.Text(i).empty()) column.Refuse(i, "must not be empty");
}

void Like(const Column& column, const std::string& other) {
    int cell = column.In.FindColumn(other);
    for (int i = 0; cell >= 0 && i < column.Count(); i++) {
        size_t least = Split(column.In.Rows[i].Cells[cell], '|').size();
        if (Split(column.Text(i), '|').size() < least) column.Refuse(i, "has fewer entries than " + other);
    }
}

void Whole(const Column& column, const std::string&) {
    size_t members = EnumNames::Find(column.Spec.Members)->Members().size();
    for (int i = 0; i < column.Count(); i++)
        if (column.Numbers(i).size() < members) column.Refuse(i, "needs an entry for each " + column.Spec.Members);
}

void Every(const Column& column, const std::string&) {
    Unique(column, "");
    size_t number = column.Spec.Kind.find(".number");
    auto* names = EnumNames::Find(column.Spec.Kind.substr(0, number));
    for (auto& member : names->Members()) {
        if (member.Value < 0) continue;
        std::string text = number == std::string::npos ? member.Name : std::to_string(member.Value);
        if (!column.Has(text)) column.Miss(text);
    }
}

// "Silver,Royal" or "0..69,3110"
void Has(const Column& column, const std::string& wanted) {
    for (auto& text : Split(wanted, ',')) {
        size_t dots = text.find("..");
        if (dots == text.npos) {
            if (!column.Has(text)) column.Miss(text);
            continue;
        }
        for (int i = std::stoi(text); i <= std::stoi(text.substr(dots + 2)); i++)
            if (!column.Has(std::to_string(i))) column.Miss(std::to_string(i));
    }
}

bool IsNumber(const std::string& kind) {
    return kind == "int" || kind == "long" || kind == "float" || kind == "double";
}

// Such a rule tells others how to read the column, and asks nothing of it.
void ForReading(const Column&, const std::string&) {}

const std::map<std::string, void (*)(const Column&, const std::string&)> rules = {
    {"unique", Unique},     {"from0", From0},        {"from1", From1},      {"row", Position}, {"rising", Rising},
    {"blank", ForReading},  {"like", Like},          {"every", Every},      {"has", Has},      {"ascends", Ascends},
    {"descends", Descends}, {"within", Within},      {"upto", UpTo},        {"whole", Whole},  {"strict", ForReading},
    {"first", ForReading},  {"lenient", ForReading}, {"opens", ForReading},
};
}  // namespace

bool IsAssetRule(const ColumnSpec::Rule& rule) {
    return rule.Name == "scene" || rule.Name == "template" || rule.Name == "picture" || rule.Name == "figure" ||
           rule.Name == "enemy" || rule.Name == "term";
}

void CheckRules(const ColumnSpec& column, const Sheet& sheet, int cell, FileErrors& errors) {
    const Column under{column, sheet, cell, errors};
    for (auto& rule : column.Rules) {
        if (IsAssetRule(rule)) continue;
        auto known = rules.find(rule.Name);
        if (known != rules.end()) known->second(under, rule.Argument);
        else errors.push_back(sheet.MakeError(0, column.Name, "the schema names an unknown rule, " + rule.Name));
    }
    if (IsNumber(column.Kind) && !column.HasRule("within")) Within(under, "0..");
    if (column.IsList && !column.MayBeEmpty && !column.HasRule("blank")) Filled(under);
}
