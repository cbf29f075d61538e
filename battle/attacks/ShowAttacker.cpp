// Shows whose attack this is. In fights between heroes, the attacks of the player are blue, and those of rivals are red
// and partly transparent. In all other battles, attacks keep the colors of their templates.
//
// Some parts of an attack have a special role, which templates express by their names:
//
//     scar        a mark that a blast leaves on the ground
//     rivalArea   a thin ring that replaces all other effects of a rival's blast, except for lightning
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

// How an attack looks, depending on its attacker.
struct SideLook {
    Color Tone = originalColors;      // the only color of all effects and pictures
    float EffectOpacity = 1;          // of particles, trails and beams
    float TraceOpacity = 1;           // of the marks that blasts leave on the ground
    float GroundOpacity = 1;          // of pictures on the ground, such as fires
    float OutlineWidth = 4;           // pixels; around other pictures, such as bombs
    bool ColorsOnlyOutlines = false;  // whether these other pictures keep their own colors
    // Whether effects become transparent where they would hide a fighter. Dangers such as the blasts of enemies do not.
    bool FadesInClearing = false;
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

SideLook GetRivalLook(const Human& rival) {
    constexpr float distantEffectOpacity = .45f;
    SideLook look = rivalLook;
    if (IsFarFromPlayer(rival)) look.EffectOpacity = distantEffectOpacity;
    return look;
}

SideLook GetLook(const Human* attacker) {
    const bool isHero = dynamic_cast<const Hero*>(attacker);
    const bool isFightBetweenHeroes = std::ranges::any_of(Hero::GetAll(), IsRival);
    SideLook look = normalLook;
    if (IsRival(attacker)) look = GetRivalLook(*attacker);
    else if (isHero && isFightBetweenHeroes) look = playerLook;
    look.FadesInClearing = isHero;
    return look;
}

// Shows the ring around the area that a rival's blast hits. Returns nullptr if the attack has no ring or does not come
// from a rival. In this case, the attack itself stays visible.
const Object* ShowRingInsteadOfBlast(Object& attack, const Human* attacker) {
    Object* ring = attack.Find("rivalArea");
    if (ring) ring->SetActive(IsRival(attacker));
    if (!ring || !IsRival(attacker)) return nullptr;
    if (const auto* blast = attack.GetComponent<Overlap>()) ring->Scale = {blast->Radius, blast->Radius};
    return ring;
}

// Adapts particles, trails, beams and other effects. `ring` is the result of ShowRingInsteadOfBlast().
void ShowSideInEffects(Object& attack, const SideLook& look, const Object* ring) {
    for (auto* effect : attack.FindComponentsInChildren<EffectVisual>()) {
        const bool isRing = &effect->Owner() == ring;
        const bool isReplacedByRing = ring && !isRing && !dynamic_cast<const Lightning*>(effect);
        const bool isTrace = effect->Owner().Name == "scar";
        effect->FadesInClearing = look.FadesInClearing;
        effect->Tone = isRing ? originalColors : look.Tone;
        if (isReplacedByRing) effect->Opacity = 0;
        else effect->Opacity = isTrace ? look.TraceOpacity : look.EffectOpacity;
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
    const SideLook look = GetLook(attacker);
    const Object* ring = ShowRingInsteadOfBlast(attack, attacker);
    ShowSideInEffects(attack, look, ring);
    ShowSideInPictures(attack, look);
}
