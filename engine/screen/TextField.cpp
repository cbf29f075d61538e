#include "engine/screen/TextField.h"

#include "engine/base/Time.h"
#include "engine/pictures/Letters.h"
#include "engine/screen/Screen.h"
#include "engine/screen/Text.h"

COMPONENT(TextField)

namespace {
Ref<TextField> current;
}  // namespace

TextField* TextField::Current() {
    TextField* field = current;
    return field && field->IsLive() && !Screens::IsCovered(field->Owner()) ? field : nullptr;
}

void TextField::SetValue(std::string to) {
    value = std::move(to);
    composed.clear();
    Show();
}

void TextField::Compose(std::string text) {
    composed = std::move(text);
    Show();
}

void TextField::EndComposing() {
    TextField* field = current;
    if (field && !field->composed.empty()) field->Type(std::string(field->composed));
}

void TextField::Type(std::string_view text) {
    composed.clear();
    for (auto sign : Letters::Signs(text))
        if (int(Letters::Signs(value).size()) < Longest && uint8_t(sign[0]) >= ' ') value += sign;
    Show();
    Changed();
}

void TextField::Erase() {
    auto signs = Letters::Signs(value);
    if (signs.empty()) return;
    value.resize(value.size() - signs.back().size());
    Show();
    Changed();
}

void TextField::OnUp(const Finger&, bool here) {
    if (here) current = this;
}

void TextField::Show() {
    auto* text = Owner().GetBelow<Text>();
    if (!text) return;
    text->Plain = true;
    text->Set(Value());
}

// A stroke that blinks where the next letter comes.
void TextField::Draw(const Rect&, bool) {
    auto* text = Owner().GetBelow<Text>();
    if (Current() != this || !text || std::fmod(Time::Real(), 1) > .5) return;
    float end = text->Owner().Position.X + text->Get<Box>()->Extent().X / 2;
    Draw::Fill(Rect::Around({end + 4, 0}, {4, text->Px}), text->TextStyle::Color);
}
