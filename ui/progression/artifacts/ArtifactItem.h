#pragma once
#include "engine/screen/Image.h"
#include "engine/screen/Text.h"

// The card of an artifact. It shows a question mark until the player owns the artifact.
class ArtifactItem : public Component {
public:
    Image *frame = nullptr, *icon = nullptr;
    Object *questionMark = nullptr, *pick = nullptr;  // `pick` highlights the card
    Text *txtName = nullptr, *txtLevel = nullptr;
    Object* info = nullptr;  // bubble with a description of the artifact
    Text *txtTop = nullptr, *txtBot = nullptr;
    FIELDS(frame, icon, questionMark, pick, txtName, txtLevel, info, txtTop, txtBot)
    ACTIONS(OnClick)

    void Set(int shownArtifactId);
    int GetId() const { return id; }
    void SetHighlighted(bool isHighlighted);
    void Pick(bool isHighlighted) { SetHighlighted(isHighlighted); }
    void Highlight() { SetHighlighted(true); }
    void RemoveHighlight() { SetHighlighted(false); }
    // Shows the description for two seconds, and closes the descriptions of other cards.
    void OnClick();

    // Return the translation keys of an artifact's name and description.
    static std::string GetNameKey(int artifactId);
    static std::string GetDescriptionKey(int artifactId);
    // Returns the strength of an artifact at a level, for example "9%".
    static std::string GetStat(int artifactId, int level);

private:
    void HideDescriptionsOfAllCards();
    Routine ShowDescription();
    void FillDescription();

    int id = 0;
    RoutineHandle descriptionRoutine;
};
