// Shows whose attack this is. In fights between heroes, the attacks of the player are blue, and those of rivals are red
// and partly transparent. In all other battles, attacks keep the colors of their templates.
#include "battle/attacks/AttackAppearance.h"
#include "battle/fight/Strike.h"
#include "battle/fighters/Bot.h"
#include "battle/fighters/Player.h"
#include "engine/pictures/ColoredPicture.h"
#include "engine/screen/Image.h"
#include "engine/view/DrawWorld.h"
#include "engine/view/Lightning.h"

namespace {
constexpr Color originalColors{0, 0, 0, 0};  // a transparent tone does not change the colors

// How the attacks of one side look.
struct SideLook {
    Color Tone = originalColors;      // the only color of all effects and pictures
    float EffectOpacity = 1;          // of particles, trails and beams
    float TraceOpacity = 1;           // of the marks that blasts leave on the ground
    float GroundOpacity = 1;          // of pictures on the ground, such as fires
    float OutlineWidth = 4;           // pixels; around other pictures, such as bombs
    bool ColorsOnlyOutlines = false;  // whether these other pictures keep their own colors
};
constexpr SideLook normalLook;
constexpr SideLook playerLook{.Tone{.18f, .66f, 1}};
constexpr SideLook rivalLook{.Tone{.9f, .2f, .17f},
                             .EffectOpacity = .85f,
                             .TraceOpacity = 0,  // red marks would look like dangers
                             .GroundOpacity = .3f,
                             .OutlineWidth = 5,
                             .ColorsOnlyOutlines = true};

bool IsFarFromPlayer(const Human& fighter) {
    constexpr float maxDistanceOfDuel = 4.5f;
    return GetPlayer() && Distance(GetPlayer()->Position(), fighter.Position()) > maxDistanceOfDuel;
}

SideLook GetLookOfSide(const Human* attacker) {
    constexpr float distantEffectOpacity = .45f;
    if (IsRival(attacker)) {
        SideLook look = rivalLook;
        if (IsFarFromPlayer(*attacker)) look.EffectOpacity = distantEffectOpacity;
        return look;
    }
    const bool isOfHero = dynamic_cast<const Hero*>(attacker);
    const bool isFightBetweenHeroes = std::ranges::any_of(Hero::GetAll(), IsRival);
    return isOfHero && isFightBetweenHeroes ? playerLook : normalLook;
}

// Adapts particles, trails, beams and other effects. Those of heroes become transparent where they would hide a
// fighter, but dangers such as the blasts of enemies do not.
void ShowSideInEffects(Object& attack, const SideLook& look, bool isOfHero) {
    for (auto* effect : attack.FindComponentsInChildren<EffectVisual>()) {
        effect->FadesInClearing = isOfHero;
        const bool isTrace = effect->Owner().Name == "scar";
        effect->Opacity = isTrace ? look.TraceOpacity : look.EffectOpacity;
        effect->Tone = look.Tone;
    }
}

// Shows the area that a rival's blast hits as a thin ring, instead of the blast itself. Only bolts of lightning stay
// visible. The ring is a child of the blast with the name `rivalArea`.
void ShowAreaInsteadOfBlast(Object& attack, bool isOfRival) {
    Object* ring = attack.Find("rivalArea");
    if (!ring) return;
    ring->SetActive(isOfRival);
    if (!isOfRival) return;
    if (const auto* blast = attack.GetComponent<Overlap>()) ring->Scale = {blast->Radius, blast->Radius};
    for (auto* effect : attack.FindComponentsInChildren<EffectVisual>()) {
        const bool isRing = &effect->Owner() == ring;
        if (isRing) effect->Tone = originalColors;
        else if (!dynamic_cast<Lightning*>(effect)) effect->Opacity = 0;
    }
}

// Whether this part of an attack covers the ground, like a fire, and is drawn below fighters.
bool IsOnGround(const Object& part) {
    for (const Object* object = &part; object; object = object->Parent()) {
        const auto* sorting = object->GetComponent<SortingGroup>();
        if (sorting && sorting->Order < 0) return true;
    }
    return false;
}

void ShowSideInPictures(Object& attack, const SideLook& look) {
    for (auto* image : attack.FindComponentsInChildren<Image>()) {
        if (IsOnGround(image->Owner())) {
            image->Pic = GetColoredPicture(image->Pic, {/*width=*/0, look.Tone});
            image->Tint = Color().WithAlpha(look.GroundOpacity);
        } else {
            image->Pic = GetColoredPicture(image->Pic, {look.OutlineWidth, look.Tone}, look.ColorsOnlyOutlines);
        }
    }
}
}  // namespace

bool IsRival(const Human* fighter) { return dynamic_cast<const Bot*>(fighter); }

void ShowAttacker(Object& attack, const Human* attacker) {
    const SideLook look = GetLookOfSide(attacker);
    const bool isOfHero = dynamic_cast<const Hero*>(attacker);
    ShowSideInEffects(attack, look, isOfHero);
    ShowAreaInsteadOfBlast(attack, IsRival(attacker));
    ShowSideInPictures(attack, look);
}
