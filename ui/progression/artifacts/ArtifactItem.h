#pragma once
#include "engine/screen/Image.h"
#include "engine/screen/Text.h"

// An artifact on its card; a question mark until the player has it.
class ArtifactItem : public Component {
public:
    Image *frame = nullptr, *icon = nullptr;
    Object *questionMark = nullptr, *pick = nullptr;  // the latter: lit
    Text *txtName = nullptr, *txtLevel = nullptr;
    Object* info = nullptr;  // the bubble that says what it does
    Text *txtTop = nullptr, *txtBot = nullptr;
    FIELDS(frame, icon, questionMark, pick, txtName, txtLevel, info, txtTop, txtBot)
    ACTIONS(OnClick)

    void Set(int artifactId);
    int GetId() const { return id; }
    void Pick(bool lit);
    // Shows the bubble for a moment, and closes those of the other cards.
    void OnClick();

    // The term for what an artifact does; with "Name" behind it, for its name.
    static std::string GetTerm(int artifactId);
    // How strong it is at that level: "9%".
    static std::string GetStat(int artifactId, int level);

private:
    Routine ShowInfo();

    int id = 0;
    RoutineHandle showing;
};
