// The developer menu, which has a button for each cheat.
#include "app/workshop/developer/Developer.h"

#include "app/workshop/developer/Cheats.h"
#include "engine/screen/FillRows.h"
#include "engine/screen/Text.h"
#include "engine/screen/TextField.h"
#include "engine/script/Script.h"
#include "panels/SceneRoot.h"
#include "save/DatasaveManager.h"

namespace {
std::vector<const Cheat*> GetAvailableCheats() {
    std::vector<const Cheat*> available;
    for (const Cheat& cheat : GetAllCheats())
        if (cheat.IsAvailable()) available.push_back(&cheat);
    return available;
}

void RunCheat(const Cheat& cheat, int number) {
    cheat.Run(number);
    DatasaveManager::Save();
}

// The developer menu: a tab at the edge of the screen, and a panel with all cheats that are available on this screen.
class CheatContentDEVELOP : public Component {
public:
    Object *content = nullptr, *buttons = nullptr;
    // The text that the panel shows if no cheat is available.
    Object* none = nullptr;
    TextField* input = nullptr;
    const Template* buttonPrefab = nullptr;
    FIELDS(content, buttons, none, input, buttonPrefab)
    ACTIONS(Show, Hide)

    void Show();
    void Hide() {
        content->SetActive(false);
        if (SceneRoot* scene = SceneRoot::GetCurrent()) scene->AndroidBackButton.Remove(Owner());
    }

    // Runs the cheat if it is still available. The game continues behind the panel, so this can change.
    void Choose(const Cheat& cheat) {
        int number = 0;
        ReadValue(Value(input->Value()), number);
        Hide();
        if (cheat.IsAvailable()) RunCheat(cheat, number);
    }
};
COMPONENT(CheatContentDEVELOP);

class CheatButton : public Component {
public:
    Text* label = nullptr;
    FIELDS(label)
    ACTIONS(OnClick)

    void Set(const Cheat& newCheat) {
        cheat = &newCheat;
        Owner().Name = newCheat.Name;
        label->SetText(newCheat.Label);
    }
    void OnClick() { Owner().FindComponentInParents<CheatContentDEVELOP>()->Choose(*cheat); }

private:
    const Cheat* cheat = nullptr;
};
COMPONENT(CheatButton);

void CheatContentDEVELOP::Show() {
    if (content->IsSelfActive()) return;
    content->SetActive(true);
    if (SceneRoot* scene = SceneRoot::GetCurrent()) scene->AndroidBackButton.Add(Owner(), [this] { Hide(); });
    const std::vector<const Cheat*> cheats = GetAvailableCheats();
    none->SetActive(cheats.empty());
    FillRows(*buttons, *buttonPrefab, cheats, [](CheatButton& button, const Cheat* cheat) { button.Set(*cheat); });
}

void RunCheatFromScript(ScriptWords& words) {
    const std::string name = words.ReadNextText();
    const std::vector<const Cheat*> cheats = GetAvailableCheats();
    auto cheat = std::ranges::find(cheats, name, &Cheat::Name);
    if (cheat == cheats.end()) throw ScriptError{"there is no cheat " + name + " here"};
    const int number = words.HasMoreWords() ? int(words.ReadNextNumber()) : 0;
    RunCheat(**cheat, number);
}

const ScriptCommand addMenuCommand("developer", "adds the tab with cheats, as --developer does",
                                   [](ScriptWords&) { Developer::AddCheatMenu(); });
const ScriptCommand cheatCommand("cheat NAME [NUMBER]", "uses a cheat without its tab: cheat BotDead",
                                 RunCheatFromScript);
const ScriptCondition menuCondition("cheats", "the tab with cheats exists", [](ScriptWords&) {
    bool exists = World::Find<CheatContentDEVELOP>();
    return ScriptResult{exists, exists ? "the tab" : "none"};
});
}  // namespace

void Developer::AddCheatMenu() { Template::Find("CheatContentDEVELOP")->Instantiate(World::GetPersistentRoot()); }
