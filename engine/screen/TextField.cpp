// A field into which the player types text. Some keyboards compose a letter from several keys. This unfinished text
// is visible, but becomes part of the value only when it is complete.
#include "engine/screen/TextField.h"

#include "engine/base/Time.h"
#include "engine/pictures/Glyphs.h"
#include "engine/screen/Screen.h"
#include "engine/screen/Text.h"

COMPONENT(TextField);

namespace {
Ref<TextField> focusedField;
}  // namespace

TextField* TextField::GetFocused() {
    TextField* field = focusedField;
    return field && field->IsActive() && !Screens::IsCovered(field->Owner()) ? field : nullptr;
}

// Does not call Changed(), which only reports input of the player.
void TextField::SetValue(std::string text) {
    value = std::move(text);
    composition.clear();
    UpdateText();
}

void TextField::SetComposition(std::string composingText) {
    composition = std::move(composingText);
    UpdateText();
}

// A static function, because the input method always composes text for the focused field.
void TextField::CommitComposition() {
    TextField* field = focusedField;
    if (!field || field->composition.empty()) return;
    const std::string completedText = field->composition;  // a copy, because TypeText() clears the composition
    field->TypeText(completedText);
}

void TextField::TypeText(std::string_view text) {
    composition.clear();
    int glyphCount = int(Glyphs::SplitIntoGlyphs(value).size());
    for (std::string_view glyph : Glyphs::SplitIntoGlyphs(text)) {
        const bool isControlCharacter = uint8_t(glyph[0]) < ' ';
        if (isControlCharacter || glyphCount >= MaxLength) continue;
        value += glyph;
        glyphCount++;
    }
    UpdateText();
    Changed();
}

void TextField::EraseLastGlyph() {
    auto glyphs = Glyphs::SplitIntoGlyphs(value);
    if (glyphs.empty()) return;
    value.resize(value.size() - glyphs.back().size());
    UpdateText();
    Changed();
}

void TextField::OnFingerUp(const Finger&, bool isTap) {
    if (isTap) focusedField = this;
}

void TextField::UpdateText() {
    auto* text = Owner().FindComponentInChildren<Text>();
    if (!text) return;
    text->Plain = true;
    text->SetText(Value());
}

// Draws a blinking cursor after the last letter. The text is in the center of its box, and its box is as wide as the
// text.
void TextField::Draw(const Rect& /*area*/, bool /*isGrey*/) {
    auto* text = Owner().FindComponentInChildren<Text>();
    bool isBlinkedOff = std::fmod(Time::RealTimeNow(), 1) > .5;
    if (GetFocused() != this || !text || isBlinkedOff) return;
    constexpr float distance = 4, width = 4;
    float textEnd = text->Owner().Position.X + text->GetComponent<Box>()->GetLayoutSize().X / 2;
    const TextStyle& style = *text;
    Renderer::FillRect(Rect::FromCenter({textEnd + distance, 0}, {width, style.Px}), style.Color);
}
