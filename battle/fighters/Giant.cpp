// Growth of a hero, for a while or permanently.
#include "battle/fighters/Hero.h"
#include "engine/world/Tween.h"
#include "framework/TimingTag.h"

void Hero::BecomeGiant(float duration, float scale) {
    if (titanForm) return;  // a titan is already larger
    Run(giant, StayGiant(duration, scale), TimingTag::Update);
}

void Hero::EndGiantForm() { giant.Kill(); }

Routine Hero::StayGiant(float duration, float scale) {
    constexpr float additionalKnifeScale = 1;  // regardless of how much the hero grows
    const float previousSize = Size;
    const float growth = std::max(0.f, scale - previousSize);  // never shrinks a hero that is already larger
    ScopedHold sizeHold = AddSizeBonus(growth);
    ScopedHold auraHold = AttachEffect(effGiantPrb);
    ScopedHold knivesHold = ShowScaledKnives(previousSize + additionalKnifeScale);
    co_await Seconds(duration);
}

// Increases the size until the hold is released.
ScopedHold Hero::AddSizeBonus(float amount) {
    auto updateScale = [](Hero& hero) { ScaleTo(*hero.giantation, Vec{1, 1} * hero.Size, {.Seconds = .25f}); };
    auto sizeHold = std::make_shared<ScopedHold>(Size.AddTemporarily(amount));
    updateScale(*this);
    return ScopedHold([sizeHold, updateScale, hero = Ref<Hero>(this)] {
        sizeHold->Release();
        if (hero) updateScale(*hero);
    });
}

void Hero::SetSize(float size) {
    Size.Base = size;
    ScaleTo(*giantation, Vec{1, 1} * Size, {.Seconds = .4f, .Curve = Ease::OutBack});
}
