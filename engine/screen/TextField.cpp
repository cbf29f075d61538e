#include "engine/screen/TextField.h"

#include "engine/base/Time.h"
#include "engine/pictures/Glyphs.h"
#include "engine/screen/Screen.h"
#include "engine/screen/Text.h"

COMPONENT(TextField)

namespace {
Ref<TextField> current;
}  // namespace

TextField* TextField::GetFocused() {
    TextField* field = current;
    return field && field->IsActive() && !Screens::IsCovered(field->Owner()) ? field : nullptr;
}

void TextField::SetValue(std::string text) {
    value = std::move(text);
    composed.clear();
    UpdateText();
}

void TextField::SetComposition(std::string text) {
    composed = std::move(text);
    UpdateText();
}

void TextField::CommitComposition() {
    TextField* field = current;
    if (field && !field->composed.empty()) field->TypeText(std::string(field->composed));
}

void TextField::TypeText(std::string_view text) {
    composed.clear();
    for (auto sign : Glyphs::Split(text))
        if (int(Glyphs::Split(value).size()) < Longest && uint8_t(sign[0]) >= ' ') value += sign;
    UpdateText();
    Changed();
}

void TextField::EraseLastGlyph() {
    auto signs = Glyphs::Split(value);
    if (signs.empty()) return;
    value.resize(value.size() - signs.back().size());
    UpdateText();
    Changed();
}

void TextField::OnUp(const Finger&, bool isTap) {
    if (isTap) current = this;
}

void TextField::UpdateText() {
    auto* text = Owner().FindInChildren<Text>();
    if (!text) return;
    text->Plain = true;
    text->SetText(Value());
}

// A stroke that blinks where the next letter comes.
void TextField::Draw(const Rect&, bool) {
    auto* text = Owner().FindInChildren<Text>();
    if (GetFocused() != this || !text || std::fmod(Time::RealNow(), 1) > .5) return;
    float end = text->Owner().Position.X + text->Get<Box>()->GetLayoutSize().X / 2;
    Renderer::FillRect(Rect::FromCenter({end + 4, 0}, {4, text->Px}), text->TextStyle::Color);
}
