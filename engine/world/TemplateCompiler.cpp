#include "engine/world/TemplateCompiler.h"

#include <map>

namespace {
constexpr int Deepest = 30;  // limit for templates and styles that refer to each other in a circle

std::map<std::string, MarkupLine, std::less<>>& Styles() {
    static std::map<std::string, MarkupLine, std::less<>> styles;
    return styles;
}

// Returns an instance of the class, to look up its fields and check values.
Component& Sample(const ComponentType& type) {
    static std::map<const ComponentType*, std::unique_ptr<Component>> samples;
    auto& sample = samples[&type];
    if (!sample) sample = type.CreateWithPresets();
    return *sample;
}

// Returns the classes that accept settings without a component, sorted by name.
const std::vector<const ComponentType*>& OpenTypes() {
    static const auto open = [] {
        std::vector<const ComponentType*> found;
        for (auto* type : ComponentType::GetAll())
            if (type->Styles != ComponentType::StyleAccess::No) found.push_back(type);
        return found;
    }();
    return open;
}

bool Fits(const ComponentType& type, const Setting& s) {
    auto field = type.FindField(Sample(type), s.Field);
    return field && (!field->Type->Read || field->Read(Value(s.Text)));
}

std::string Refusal(const Field& field, const Setting& s) {
    bool isName = field.Type->Name == "record";  // the value is the name of a picture, ground or other asset
    if (isName) return "there is no " + s.Field + " " + s.Text;
    return s.Field + " is a " + field.Type->Name + ", not " + s.Text;
}

// Returns the error message for a setting that no component accepts.
std::string WhyNotTaken(const Template::Node& node, const Setting& s) {
    std::vector<const ComponentType*> asked;
    for (auto& setup : node.Components) asked.push_back(setup.Type);
    asked.insert(asked.end(), OpenTypes().begin(), OpenTypes().end());
    for (auto* type : asked)
        if (auto field = type->FindField(Sample(*type), s.Field)) return Refusal(*field, s);
    if (s.Text == "true") return "there is no component, template or style " + s.Field;
    return "nothing here takes " + s.Field + "=" + s.Text;
}

bool IsNumber(const std::string& word) { return isdigit(word[0]) || word[0] == '.' || word[0] == '-'; }

bool Mentions(const MarkupLine& line, const std::string& parameter) {
    for (auto& word : line.Words) {
        if (word.Text == parameter) return true;
        for (auto& [key, value] : word.Arguments)
            if (value == parameter) return true;
    }
    for (auto& part : line.Children)
        if (Mentions(part, parameter)) return true;
    return false;
}
}  // namespace

const Setting* ComponentSetup::Find(std::string_view field) const {
    for (size_t i = Settings.size(); i-- > 0;)
        if (Settings[i].Field == field) return &Settings[i];
    return nullptr;
}

void TemplateCompiler::AddStyle(MarkupLine line, std::vector<FileError>& errors) {
    std::string name = line.Name;
    auto first = Styles().find(name);
    if (first == Styles().end()) Styles().emplace(name, std::move(line));
    else errors.push_back(line.MakeError("the style " + name + " stands already in " + first->second.File));
}

bool Template::ApplyStyle(Object& object, std::string_view name) {
    auto style = Styles().find(name);
    if (style == Styles().end()) return false;
    auto give = [&](const std::string& field, const std::string& value) {
        for (auto& c : object.Components())
            if (auto found = c->Type().FindField(*c, field); found && found->Read(Value(value))) return;
    };
    for (auto& word : style->second.Words) {
        if (!word.Text.empty()) ApplyStyle(object, word.Text);
        for (auto& [field, value] : word.Arguments) give(field, value);
    }
    return true;
}

std::unique_ptr<Template::Node> TemplateCompiler::Compile(const Template& source) {
    auto root = std::make_unique<Node>();
    root->Name = source.Name.substr(source.Name.rfind('/') + 1);
    Expand(*root, source, {});
    FinishNode(*root);
    return root;
}

Template::Node* TemplateCompiler::Expand(Node& node, const Template& source, const Arguments& given) {
    node.IsBoxed |= isScreen;
    if (auto* own = ComponentType::Find(source.Name)) AddComponent(node, *own);
    Node* slot = nullptr;
    Node* inner = AddWords(node, source.line, given, &slot, false);
    Parts brought = CollectParts(node);
    for (auto& part : source.line.Children) AddPart(inner ? *inner : node, brought, part, given, &slot);
    return slot ? slot : inner;
}

TemplateCompiler::Parts TemplateCompiler::CollectParts(Node& node) {
    Parts parts;
    std::vector<Node*> row{&node};
    while (!row.empty()) {  // breadth-first search, to find the nearest object with each name
        std::vector<Node*> next;
        for (Node* above : row)
            for (auto& part : above->Children) next.push_back(part.get());
        for (Node* part : next) parts.emplace(part->Name, part);
        row = std::move(next);
    }
    return parts;
}

void TemplateCompiler::AddPart(Node& to, const Parts& known, const MarkupLine& line, const Arguments& given,
                               Node** slot) {
    if (line.Count > 1 && known.contains(line.Name))
        faults.push_back(
            line.MakeError("there would be " + line.Name + " twice over: its template is used twice there"));
    for (int i = 0; i < line.Count; i++) {
        auto found = known.find(line.Name);
        Node* node = line.Count == 1 && found != known.end() ? found->second : nullptr;
        if (!node) {
            to.Children.push_back(std::make_unique<Node>());
            node = to.Children.back().get();
            node->Name = line.Name;
            node->IsBoxed = isScreen;
        }
        Node* inner = AddWords(*node, line, given, slot, false);
        Parts brought = CollectParts(*node);
        for (auto& part : line.Children) AddPart(inner ? *inner : *node, brought, part, given, slot);
    }
}

// Replaces $names by their arguments. Removes those without an argument.
MarkupWord TemplateCompiler::SubstituteArguments(MarkupWord word, const Arguments& given) {
    if (word.Kind == MarkupWord::Plain && word.Text.starts_with('$')) {
        auto found = given.find(word.Text.substr(1));
        word.Text = found == given.end() ? "" : found->second.Text;
        word.Kind = found == given.end() ? MarkupWord::Sample : found->second.Kind;
    }
    std::erase_if(word.Arguments, [&](auto& argument) {
        if (!argument.second.starts_with('$')) return false;
        auto found = given.find(argument.second.substr(1));
        if (found != given.end()) argument.second = found->second.Text;
        return found == given.end();
    });
    return word;
}

Template::Node* TemplateCompiler::AddWords(Node& node, const MarkupLine& line, const Arguments& given, Node** slot,
                                           bool isStyle) {
    Node* inner = nullptr;
    ComponentSetup* last = nullptr;  // the component to which following numbers and arguments belong
    bool textTaken = false;          // a template has used the text in quotes
    for (auto& written : line.Words) {
        MarkupWord word = SubstituteArguments(written, given);
        auto style = Styles().find(word.Text);
        const Template* piece = word.Text == line.Name ? nullptr : Template::Find(word.Text);
        if (word.Kind != MarkupWord::Plain) {
            if (!textTaken) node.Open.push_back({word.Kind == MarkupWord::Term ? "Term" : "Sample", word.Text, &line});
        } else if (word.Text.empty()) {
            last = nullptr;
        } else if (piece) {
            if (Node* its = UseTemplate(node, *piece, word, line, given)) inner = its;
            textTaken |= Mentions(piece->line, "$text");
            last = nullptr;
            continue;  // UseTemplate() has also processed the arguments
        } else if (auto* type = ComponentType::Find(word.Text)) {
            last = &AddComponent(node, *type);
        } else if (IsNumber(word.Text)) {
            SetFirstField(last, {"", word.Text, &line, isStyle});
        } else if (word.Text == "hidden") {
            node.Hidden = true;
        } else if (word.Text == "slot") {
            if (slot) *slot = &node;
        } else if (style != Styles().end()) {
            if (Node* its = UseStyle(node, style->second, line, given)) inner = its;
            last = nullptr;
        } else {
            node.Open.push_back({word.Text, "true", &line, isStyle});
            last = nullptr;
        }

        for (auto& [key, value] : word.Arguments) {
            Setting setting{key, value, &line, isStyle};
            if (last && last->Type->FindField(Sample(*last->Type), key)) SetField(*last, setting);
            else node.Open.push_back(setting);
        }
    }
    return inner;
}

Template::Node* TemplateCompiler::UseStyle(Node& node, const MarkupLine& style, const MarkupLine& line,
                                           const Arguments& given) {
    if (depth > Deepest) {
        faults.push_back(line.MakeError("the style " + style.Name + " leads back to itself"));
        return nullptr;
    }
    depth++;
    Node* inner = AddWords(node, style, given, nullptr, true);
    depth--;
    return inner;
}

TemplateCompiler::Arguments TemplateCompiler::ResolveArguments(const Template& source, const MarkupWord& word,
                                                               const MarkupLine& line, const Arguments& given) {
    Arguments arguments;
    for (auto& [key, value] : word.Arguments)
        if (Mentions(source.line, "$" + key)) arguments[key] = {value, MarkupWord::Sample, {}};
    if (!Mentions(source.line, "$text")) return arguments;
    for (auto& other : line.Words) {  // a text in quotes, or a $text that is passed on
        if (other.Kind != MarkupWord::Plain) arguments["text"] = other;
        else if (other.Text == "$text" && given.contains("text")) arguments["text"] = given.at("text");
    }
    return arguments;
}

Template::Node* TemplateCompiler::UseTemplate(Node& node, const Template& source, const MarkupWord& word,
                                              const MarkupLine& line, const Arguments& given) {
    if (depth > Deepest) {
        faults.push_back(line.MakeError("the template " + source.Name + " leads back to itself"));
        return nullptr;
    }
    Arguments arguments = ResolveArguments(source, word, line, given);
    bool entersScreen = source.isScreen && !isScreen;  // x and y set the object's position here, not that of its Box
    std::vector<Setting> others;
    for (auto& [key, value] : word.Arguments) {
        Setting setting{key, value, &line};
        if (arguments.contains(key) || (entersScreen && SetNodeTransform(node, setting))) continue;
        others.push_back(setting);
    }

    depth++;
    bool outside = std::exchange(isScreen, source.isScreen);
    Node* inner = Expand(node, source, arguments);
    isScreen = outside;
    depth--;
    node.Open.insert(node.Open.end(), others.begin(), others.end());
    return inner;
}

ComponentSetup& TemplateCompiler::AddComponent(Node& node, const ComponentType& type) {
    for (auto& setup : node.Components)
        if (setup.Type == &type) return setup;
    node.Components.push_back({&type, {}});
    return node.Components.back();
}

void TemplateCompiler::SetField(ComponentSetup& setup, const Setting& setting) {
    auto field = setup.Type->FindField(Sample(*setup.Type), setting.Field);
    if (!field) return;
    if (!Fits(*setup.Type, setting)) faults.push_back(setting.Line->MakeError(Refusal(*field, setting)));
    Setting named = setting;
    named.Field = field->Name;
    setup.Settings.push_back(std::move(named));
}

// Assigns a number without a name to the first field: "Body 2" sets its mass.
void TemplateCompiler::SetFirstField(ComponentSetup* setup, Setting setting) {
    if (setup)
        setup->Type->ForEachField(Sample(*setup->Type), [&](const Field& f) {
            if (setting.Field.empty()) setting.Field = f.Name;
        });
    if (setting.Field.empty()) faults.push_back(setting.Line->MakeError(setting.Text + " belongs to nothing"));
    else SetField(*setup, setting);
}

// Assigns the remaining settings to the components that accept them.
void TemplateCompiler::FinishNode(Node& node) {
    if (node.IsBoxed)
        if (auto* box = ComponentType::Find("Box")) AddComponent(node, *box);
    // The first pass adds the components that the line itself needs. The second pass sets all fields. Settings from
    // styles come first, so that the line can override them.
    for (auto& s : node.Open)
        if (!s.FromStyle) FindReceiver(node, s);
    for (auto& s : node.Open) {
        auto [taker, known] = FindReceiver(node, s);
        if (taker) SetField(*taker, s);
        if (!known) faults.push_back(s.Line->MakeError(WhyNotTaken(node, s)));
    }
    for (auto& part : node.Children) FinishNode(*part);
}

// Finds the component that accepts a setting, and adds it if necessary. The result has no component if the node itself
// uses the setting, or if it comes from a style and the component is missing.
TemplateCompiler::Receiver TemplateCompiler::FindReceiver(Node& node, const Setting& s) {
    for (auto& setup : node.Components)
        if (Fits(*setup.Type, s)) return {&setup, true};
    if (SetNodeTransform(node, s)) return {nullptr, true};
    bool known = false;
    for (auto* type : OpenTypes()) {
        if (!Fits(*type, s)) continue;
        if (type->Styles == ComponentType::StyleAccess::AddsComponent || !s.FromStyle)
            return {&AddComponent(node, *type), true};
        known = true;
    }
    return {nullptr, known};
}

// Sets the position, rotation or scale of the object itself. Returns false for any other setting.
bool TemplateCompiler::SetNodeTransform(Node& node, const Setting& s) {
    Value value(s.Text);
    if (s.Field == "x") return ReadValue(value, node.Position.X);
    if (s.Field == "y") return ReadValue(value, node.Position.Y);
    if (s.Field == "rotation") return ReadValue(value, node.Rotation);
    if (s.Field == "scale") return ReadValue(value, node.Scale);
    return false;
}
