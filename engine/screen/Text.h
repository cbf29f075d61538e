#pragma once
#include "engine/pictures/TextBlock.h"
#include "engine/screen/Visual.h"

// Words on the screen. They break at the width of their box; where its size is fixed they get smaller until they fit.
//
//     txtName   title "Settings"            # a term: shown in the player's language
//     txtCoin   number '1.2k'               # a sample: code writes here
class Text : public Visual, public TextStyle {
public:
    std::string Term;
    std::string Sample;  // what is shown if there is no term
    bool Plain = false;  // shows tags as they stand, for texts that players have written
    ::Color Tint;
    FIELDS_AFTER(TextStyle, Term, Sample, Plain, Tint)

    // Shows a finished text. The same one again costs nothing.
    void SetText(std::string text);
    // Shows a term in the player's language, also after that changes.
    void SetTerm(std::string term, Value::List arguments = {});
    // What is on the screen, with its tags.
    const std::string& GetShownText();
    // Whether it is too long for its box even at its smallest.
    bool IsTruncated();

    Vec GetPreferredSize(float availableWidth) override;
    void Draw(const Rect& area, bool isGrey) override;
    bool IsDrawnInFront() const override { return true; }

private:
    // What a size was worked out for; as long as this stays the same, so does the size.
    struct Case {
        std::string Text;
        TextStyle Style;
        Vec Room;
        bool operator==(const Case&) const = default;
    };
    struct Fit {
        float Factor = 1, Width = 0;
        bool IsCut = false;
    };
    void UpdateBlock(TextBlock& block, float factor, float width, bool grey = false);
    const Fit& FitToSize(Vec size);
    Rect GetTextArea(const Rect& area) const;
    ::Align GetAlignment() const;

    Value::List arguments;
    std::string translated;
    int language = -1;  // of the translation

    Case measured, fitted;
    Vec size;
    Fit fit;
    TextBlock block;
};
