// The developer menu: a tab at the edge of the screen, and a panel with a button for each cheat of the current screen.
#include "app/workshop/developer/Developer.h"

#include "app/workshop/developer/Cheats.h"
#include "engine/screen/FillRows.h"
#include "engine/screen/Text.h"
#include "engine/screen/TextField.h"
#include "engine/world/World.h"
#include "panels/SceneRoot.h"

namespace {
class CheatButton : public Component {
public:
    Text* label = nullptr;
    FIELDS(label)
    ACTIONS(OnClick)

    void SetCheat(const Cheat& cheat) {
        Owner().Name = cheat.Name;
        label->SetText(cheat.Label);
    }
    void OnClick();
};
COMPONENT(CheatButton);

// The whole menu.
class CheatContentDEVELOP : public Component {
public:
    Object *content = nullptr, *buttons = nullptr;
    Object* none = nullptr;  // the text that the panel shows if no cheat is available
    TextField* input = nullptr;
    const Template* buttonPrefab = nullptr;
    FIELDS(content, buttons, none, input, buttonPrefab)
    ACTIONS(Show, Hide)

    void Show() {
        if (content->IsSelfActive()) return;
        content->SetActive(true);
        if (SceneRoot* scene = SceneRoot::GetCurrent()) scene->AndroidBackButton.Add(Owner(), [this] { Hide(); });
        const std::vector<const Cheat*> cheats = GetAvailableCheats();
        none->SetActive(cheats.empty());
        FillRows(*buttons, *buttonPrefab, cheats,
                 [](CheatButton& button, const Cheat* cheat) { button.SetCheat(*cheat); });
    }

    void Hide() {
        content->SetActive(false);
        if (SceneRoot* scene = SceneRoot::GetCurrent()) scene->AndroidBackButton.Remove(Owner());
    }

    void Choose(const std::string& cheatName) {
        int number = 0;
        ReadValue(Value(input->Value()), number);
        Hide();
        // Does nothing if the cheat is no longer available. The game continues behind the panel, so this can happen.
        RunCheat(cheatName, number);
    }
};
COMPONENT(CheatContentDEVELOP);

void CheatButton::OnClick() { Owner().FindComponentInParents<CheatContentDEVELOP>()->Choose(Owner().Name); }
}  // namespace

void Developer::AddCheatMenu() { Template::Find("CheatContentDEVELOP")->Instantiate(World::GetPersistentRoot()); }
bool Developer::HasCheatMenu() { return World::Find<CheatContentDEVELOP>(); }
