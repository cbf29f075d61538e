#include "engine/world/Template.h"

#include <map>

#include "engine/base/Files.h"
#include "engine/base/Log.h"
#include "engine/world/Callback.h"
#include "engine/world/TemplateCompiler.h"

namespace {
std::map<std::string, std::unique_ptr<Template>, std::less<>>& Registry() {
    static std::map<std::string, std::unique_ptr<Template>, std::less<>> all;
    return all;
}

struct Binding {
    std::string Action, Argument;
    bool HasArgument;
};
// "OnSelectLevel(Hard)" in its two halves.
Binding SplitBinding(const std::string& text) {
    size_t open = text.find('(');
    if (open == text.npos || text.back() != ')') return {text, "", false};
    return {text.substr(0, open), text.substr(open + 1, text.size() - open - 2), true};
}

// Connects the parts of one freshly made tree: fields that point to parts, and actions bound to events.
class Wiring {
public:
    Wiring(Object& root, std::vector<Fault>& faults) : root(root), faults(faults) {}

    void Connect(Object& o, const Template::Node& node) {
        for (size_t i = 0; i < node.Components.size(); i++) {
            Component& c = *o.Components()[i];
            auto& setup = node.Components[i];
            c.Type().EachField(c, [&](const Field& f) {
                auto* written = setup.Find(f.Name);
                if (f.Type->Refer) Refer(c, f, written);
                else if (f.Type->Callback && written) Bind(c, f, *written);
            });
        }
        for (size_t i = 0; i < node.Parts.size(); i++) Connect(*o.Children()[i], *node.Parts[i]);
    }

private:
    void Refer(Component& c, const Field& f, const Setting* written) {
        std::string name(written ? written->Text : f.Name);
        Object* part = c.Owner().Find(name);
        if (!part && written) part = root.Name == name ? &root : root.Find(name);
        if (!part) {
            if (written) Wrong(*written, "there is no part " + name);
            return;
        }
        if (!f.Type->IsList) {
            if (!f.Type->Refer(*part, f.At) && written)
                Wrong(*written, name + " is not what " + std::string(f.Name) + " needs");
            return;
        }
        // A list takes all parts of that name side by side, or else the parts of the one that has it.
        bool any = false;
        for (auto& sibling : part->Parent()->Children())
            if (sibling->Name == name) any |= f.Type->Refer(*sibling, f.At);
        if (!any)
            for (auto& child : part->Children()) f.Type->Refer(*child, f.At);
    }

    void Bind(Component& c, const Field& f, const Setting& written) {
        auto binding = SplitBinding(written.Text);
        auto& callback = *f.Type->Callback(f.At);
        bool isPiece = true;  // whoever uses a piece has the actions
        for (Object* o = &c.Owner(); o; o = o == &root ? nullptr : o->Parent())
            for (auto& target : o->Components()) {
                auto action = target->Type().FindAction(binding.Action);
                isPiece &= !target->Type().HasActions();
                if (!action) continue;
                std::string why = callback.WhyNot(*action, binding.HasArgument);
                if (!why.empty()) return Wrong(written, why);
                return callback.Bind(*target, *action, Value(binding.Argument));
            }
        if (!isPiece) Wrong(written, "nothing above has an action " + binding.Action);
    }

    void Wrong(const Setting& at, const std::string& what) { faults.push_back(at.Line->Wrong(what)); }

    Object& root;
    std::vector<Fault>& faults;
};

// The bare tree, switched off, with all values filled.
std::unique_ptr<Object> BuildNode(const Template::Node& node) {
    auto o = std::make_unique<Object>(node.Name);
    o->Position = node.Position;
    o->Rotation = node.Rotation;
    o->Scale = node.Scale;
    if (node.Hidden) o->SetActive(false);
    for (auto& setup : node.Components) {
        Component& c = o->Add(*setup.Type);
        for (auto& setting : setup.Settings)
            if (auto field = setup.Type->FindField(c, setting.Field)) field->Read(Value(setting.Text));
    }
    return o;
}
}  // namespace

Template::Template(MarkupLine line, bool isScreen) : Name(line.Name), line(std::move(line)), isScreen(isScreen) {}
Template::~Template() = default;

void Template::Load(std::vector<MarkupLine> lines, bool screens, std::vector<Fault>& faults) {
    for (auto& line : lines) {
        if (islower(line.Name[0])) {
            TemplateCompiler::AddStyle(std::move(line), faults);
            continue;
        }
        auto& place = Registry()[line.Name];
        if (place) faults.push_back(line.Wrong(line.Name + " stands already in " + place->line.File));
        else place.reset(new Template(std::move(line), screens));
    }
}

void Template::Load(const std::string& folder, std::vector<Fault>& faults) {
    for (auto& path : ListFiles(folder, ".txt")) Load(LoadMarkup(path, faults), false, faults);
    for (auto& path : ListFiles(folder, ".ui")) Load(LoadMarkup(path, faults), true, faults);
}

const Template* Template::Find(std::string_view name) {
    auto found = Registry().find(name);
    return found == Registry().end() ? nullptr : found->second.get();
}

std::vector<const Template*> Template::All() {
    std::vector<const Template*> all;
    for (auto& [name, t] : Registry()) all.push_back(t.get());
    return all;
}

std::vector<Fault> Template::Check() {
    std::vector<Fault> faults;
    for (auto* t : All()) {
        t->node.reset();
        t->Build(faults);
    }
    return faults;
}

const Template::Node& Template::Compiled(std::vector<Fault>& faults) const {
    if (!node) node = TemplateCompiler(isScreen, faults).Compile(*this);
    return *node;
}

std::unique_ptr<Object> Template::Build(std::vector<Fault>& faults) const {
    const Node& root = Compiled(faults);
    std::function<std::unique_ptr<Object>(const Node&)> build = [&](const Node& n) {
        auto o = BuildNode(n);
        for (auto& part : n.Parts) o->Adopt(build(*part));
        return o;
    };
    auto o = build(root);
    Wiring(*o, faults).Connect(*o, root);
    o->Source = this;
    return o;
}

Object& Template::Make(Object& parent) const {
    std::vector<Fault> faults;
    auto o = Build(faults);
    for (auto& fault : faults) LogError(fault.ToText());
    return parent.Adopt(std::move(o));
}

void Template::Place(Object& o) const {
    const Node& root = *node;
    o.Position = root.Position;
    o.Rotation = root.Rotation;
    o.Scale = root.Scale;
}

bool FromText(std::string_view name, const Template*& to) {
    const Template* found = Template::Find(name);
    return found && (to = found);
}
std::string ToText(const Template* const& t) { return t ? t->Name : ""; }
