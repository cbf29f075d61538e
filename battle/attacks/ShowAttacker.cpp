// Shows whose attack this is. In fights between heroes, the attacks of the player are blue, and those of rivals are red
// and flat. In all other battles, attacks keep the colors of their templates.
//
// Some parts of an attack have a special role, which templates express by their names:
//
//     scar        a mark that a blast leaves on the ground
//     rivalArea   a pale disc that replaces all other effects of a rival's blast, except for lightning
#include <cmath>
#include <limits>

#include "battle/attacks/AttackAppearance.h"
#include "battle/fight/Strike.h"
#include "battle/fighters/Bot.h"
#include "battle/fighters/Player.h"
#include "engine/pictures/ColoredPicture.h"
#include "engine/screen/Image.h"
#include "engine/view/DrawWorld.h"
#include "engine/view/Lightning.h"
#include "engine/view/Ribbon.h"

namespace {
constexpr Color originalColors{0, 0, 0, 0};  // a transparent tone does not change the colors

// How an attack looks, depending on its attacker.
struct SideLook {
    Color Tone = originalColors;  // the only color of all effects and pictures
    float EffectOpacity = 1;      // of particles, trails and beams
    float TraceOpacity = 1;       // of the marks that blasts leave on the ground
    float GroundOpacity = 1;      // of pictures on the ground, such as fires
    bool IsFlat = false;          // whether other pictures have no outline, and weapons draw no arcs
    // Limits for the drawn size of shots. A shot is never smaller than the area that it hits.
    float ShotSize = 1;                                            // factor
    float MaxShotLength = std::numeric_limits<float>::infinity();  // pixels
    // Whether effects become transparent where they would hide a fighter. Dangers such as the blasts of enemies do not.
    bool FadesInClearing = false;
};
constexpr SideLook normalLook;
constexpr SideLook playerLook{.Tone{.18f, .66f, 1}, .MaxShotLength = 85};
constexpr SideLook rivalLook{.Tone{.91f, .263f, .227f},
                             .EffectOpacity = .85f,
                             .TraceOpacity = 0,  // red marks would look like dangers
                             .GroundOpacity = .3f,
                             .IsFlat = true,
                             .ShotSize = .62f};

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
    SideLook look = normalLook;
    if (IsRival(attacker)) look = GetRivalLook(*attacker);
    else if (isHero && IsFightBetweenHeroes()) look = playerLook;
    look.FadesInClearing = isHero;
    return look;
}

// Shows the disc on the area that a rival's blast hits. Returns nullptr if the attack has no disc or does not come from
// a rival. In this case, the attack itself stays visible.
const Object* ShowDiscInsteadOfBlast(Object& attack, const Human* attacker) {
    Object* disc = attack.Find("rivalArea");
    if (disc) disc->SetActive(IsRival(attacker));
    if (!disc || !IsRival(attacker)) return nullptr;
    if (const auto* blast = attack.GetComponent<Overlap>()) disc->Scale = {blast->Radius, blast->Radius};
    return disc;
}

// Adapts particles, trails, beams and other effects. `disc` is the result of ShowDiscInsteadOfBlast().
void ShowSideInEffects(Object& attack, const SideLook& look, const Object* disc) {
    for (auto* effect : attack.FindComponentsInChildren<EffectVisual>()) {
        const bool isDisc = &effect->Owner() == disc;
        const bool isReplacedByDisc = disc && !isDisc && !dynamic_cast<const Lightning*>(effect);
        const bool isTrace = effect->Owner().Name == "scar";
        effect->FadesInClearing = look.FadesInClearing;
        effect->Tone = isDisc ? originalColors : look.Tone;
        const bool isHiddenArc = look.IsFlat && dynamic_cast<const Wake*>(effect);
        if (isReplacedByDisc || isHiddenArc) effect->Opacity = 0;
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

// Returns the length of the area in which a shot hits, in pixels, or 0 if the shot only explodes at its target.
float GetHitLength(const Object& attack) {
    const auto* area = attack.GetComponent<Area>();
    return area ? PixelsPerUnit * std::max({2 * area->Radius, area->Size.X, area->Size.Y}) : 0;
}

// Returns the factor for the size of a picture that belongs to a shot. Other attacks fill the area that they hit.
float GetSizeFactor(const Object& attack, const Image& image, const SideLook& look) {
    const bool isShot = attack.GetComponent<Strike>() && !attack.GetComponent<Overlap>();
    if (!isShot) return 1;
    const Vec size = GetColoredPicture(image.Pic, {}).Size().ScaledBy(image.Owner().Scale);
    const float length = std::max(std::abs(size.X), std::abs(size.Y));
    const float drawnLength = std::max(GetHitLength(attack), std::min(length * look.ShotSize, look.MaxShotLength));
    constexpr float precision = 20;  // limits the number of sizes in which a picture is rendered
    return std::min(1.f, std::ceil(drawnLength / length * precision) / precision);
}

void ShowSideInPictures(Object& attack, const SideLook& look) {
    constexpr float outlineWidth = 4;  // pixels
    for (auto* image : attack.FindComponentsInChildren<Image>()) {
        if (IsOnGround(image->Owner())) {
            image->Pic = GetColoredPicture(image->Pic, {.Outline = {/*width=*/0, look.Tone}});
            image->Tint = Color().WithAlpha(look.GroundOpacity);
        } else {
            image->Pic = GetColoredPicture(image->Pic, {.Outline = {look.IsFlat ? 0 : outlineWidth, look.Tone},
                                                        .IsFlat = look.IsFlat,
                                                        .SizeFactor = GetSizeFactor(attack, *image, look)});
        }
    }
}
}  // namespace

bool IsRival(const Human* fighter) { return dynamic_cast<const Bot*>(fighter); }
bool IsFightBetweenHeroes() { return std::ranges::any_of(Hero::GetAll(), IsRival); }

void ShowAttacker(Object& attack, const Human* attacker) {
    const SideLook look = GetLook(attacker);
    const Object* disc = ShowDiscInsteadOfBlast(attack, attacker);
    ShowSideInEffects(attack, look, disc);
    ShowSideInPictures(attack, look);
}
