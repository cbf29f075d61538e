// Shows whose attack this is. In fights between heroes, the attacks of the player are blue, and those of rivals are
// red. Some modes also have bots that are allies of the player. Their attacks are pale. In all other battles, attacks
// keep the colors of their templates.
//
// Some parts of an attack have a special role, which templates express by their names:
//
//     scar        a mark that a blast leaves on the ground
//     rivalArea   a thin ring around the area that a rival hits. It replaces all other effects except for lightning.
//     rivalSmoke  a little smoke, so that the bombs of bots do not disappear without a trace
#include <cmath>
#include <limits>

#include "battle/attacks/AttackAppearance.h"
#include "battle/fight/Strike.h"
#include "battle/fighters/Bot.h"
#include "battle/fighters/Player.h"
#include "engine/pictures/ColoredPicture.h"
#include "engine/screen/Image.h"
#include "engine/screen/PopAnimation.h"
#include "engine/view/DrawWorld.h"
#include "engine/view/Lightning.h"
#include "engine/view/Particles.h"
#include "engine/view/Ribbon.h"

namespace {
constexpr Color originalColors{0, 0, 0, 0};  // a transparent tone does not change the colors

// How an attack looks, depending on its attacker.
struct SideLook {
    Color Tone = originalColors;   // the main color of all effects and pictures
    float EffectOpacity = 1;       // of particles, trails and beams
    float TraceOpacity = 1;        // of the marks that blasts leave on the ground
    float GroundOpacity = 1;       // of pictures on the ground, such as fires
    float ParticleSize = 1;        // factor
    float WakeLength = 1;          // factor for the crescents behind rotating weapons
    bool HasWhiteWakes = true;     // whether these crescents have a white line
    float OutlineWidth = 0;        // pixels; giants have thicker outlines
    float WeaponOpacity = 1;       // of rotating weapons; shots are always opaque
    bool KeepsShotColors = false;  // whether shots keep a part of their own colors; weapons always do
    // Limits for the drawn size of weapons and shots. A shot is never smaller than the area that it hits.
    float WeaponSize = 1;                                          // factor
    float MaxShotLength = std::numeric_limits<float>::infinity();  // pixels
    // Whether effects become transparent where they would hide a fighter. Dangers such as the blasts of enemies do not.
    bool FadesInClearing = false;
};
constexpr SideLook normalLook;
constexpr SideLook playerLook{.Tone{.18f, .66f, 1},
                              .EffectOpacity = .7f,
                              .ParticleSize = .65f,
                              .WakeLength = .7f,
                              .OutlineWidth = 4,
                              .MaxShotLength = 85};
constexpr SideLook rivalLook{.Tone{1, .231f, .188f},
                             .EffectOpacity = .85f,
                             .TraceOpacity = 0,  // red marks would look like dangers
                             .GroundOpacity = .42f,
                             .ParticleSize = .7f,
                             .WakeLength = .5f,
                             .HasWhiteWakes = false,
                             .OutlineWidth = 5,
                             .KeepsShotColors = true,
                             .WeaponSize = .7f};
constexpr SideLook allyLook{.Tone{.86f, .92f, .96f},
                            .EffectOpacity = .4f,
                            .TraceOpacity = 0,
                            .GroundOpacity = .3f,
                            .ParticleSize = .7f,
                            .WakeLength = 0,
                            .OutlineWidth = 2,
                            .KeepsShotColors = true,
                            .WeaponSize = .6f};

// Whether a hero is near enough to hurt the player. Giants reach farther than other heroes.
bool ThreatensPlayer(const Hero& hero) {
    constexpr float maxDistance = 4.5f;
    const Player* player = GetPlayer();
    if (!player) return true;
    return !player->IsDead() && Distance(player->Position(), hero.Position()) <= maxDistance * hero.Size;
}

SideLook GetDistantRivalLook() {
    SideLook look = rivalLook;
    look.EffectOpacity = .45f;
    look.WakeLength = 0;
    look.WeaponOpacity = .65f;
    return look;
}

SideLook GetLook(const Human* attacker) {
    static const std::map<AttackSide, SideLook> looks{{AttackSide::None, normalLook},
                                                      {AttackSide::Player, playerLook},
                                                      {AttackSide::Rival, rivalLook},
                                                      {AttackSide::DistantRival, GetDistantRivalLook()},
                                                      {AttackSide::Ally, allyLook}};
    SideLook look = looks.at(GetAttackSide(attacker));
    const auto* hero = dynamic_cast<const Hero*>(attacker);
    look.FadesInClearing = hero;
    if (hero) look.OutlineWidth /= std::sqrt(hero->Size);  // the outline grows with the hero, but less than the weapon
    return look;
}

// Whether a blast has a target at the moment. Attacks that are not blasts always hit what they touch.
bool HasTarget(const Object& attack, const Human* attacker) {
    const auto* blast = attack.GetComponent<Overlap>();
    return !blast || !FindHostileFighters(blast->GetWorldShape(), attacker).empty();
}

// Shows a ring around the area that a rival's attack hits. Returns the ring if it replaces the other effects of the
// attack, also if the ring is hidden. Returns nullptr if the other effects stay visible.
const Object* ShowRingInsteadOfBlast(Object& attack, const Human* attacker) {
    Object* ring = attack.Find("rivalArea");
    if (!ring) return nullptr;
    const bool isHostile = IsBot(attacker) && GetAttackSide(attacker) != AttackSide::Ally;
    ring->SetActive(isHostile && HasTarget(attack, attacker));
    Object* smoke = attack.Find("rivalSmoke");
    if (smoke) smoke->SetActive(IsBot(attacker));
    const bool wouldBeInvisible = !isHostile && !smoke;  // such as an ally's ring of lightning
    if (!IsBot(attacker) || wouldBeInvisible) return nullptr;
    if (const auto* blast = attack.GetComponent<Overlap>()) ring->Scale = {blast->Radius, blast->Radius};
    return ring;
}

// Adapts particles, trails, beams and other effects. `ring` is the result of ShowRingInsteadOfBlast().
void ShowSideInEffects(Object& attack, const SideLook& look, const Object* ring) {
    for (auto* effect : attack.FindComponentsInChildren<EffectVisual>()) {
        const bool isRing = &effect->Owner() == ring;
        const bool isSmoke = effect->Owner().Name == "rivalSmoke";
        const bool isReplacedByRing = ring && !isRing && !isSmoke && !dynamic_cast<const Lightning*>(effect);
        const bool isTrace = effect->Owner().Name == "scar";
        effect->FadesInClearing = look.FadesInClearing;
        effect->Tone = isRing ? originalColors : look.Tone;
        effect->Opacity = isTrace ? look.TraceOpacity : look.EffectOpacity;
        if (isReplacedByRing) effect->Opacity = 0;
        if (auto* particles = dynamic_cast<Particles*>(effect)) particles->SizeFactor = isRing ? 1 : look.ParticleSize;
        if (auto* wake = dynamic_cast<Wake*>(effect)) {
            wake->LengthFactor = look.WakeLength;
            wake->HasCore = look.HasWhiteWakes;
            constexpr float opacityWithoutCore = .6f;
            if (!wake->HasCore) wake->Opacity *= opacityWithoutCore;
        }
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

// Returns the scale of a picture relative to its attack, after all animations.
float GetScaleInAttack(const Object& picture, const Object& attack) {
    float scale = 1;
    for (const Object* part = &picture; part && part != &attack; part = part->Parent()) {
        const auto* animation = part->GetComponent<PopIn>();
        scale *= std::abs((animation ? animation->GetNormalScale() : part->Scale).X);
    }
    return scale;
}

// Returns the factor for the size of a picture that belongs to a weapon or shot. `length` is its length in pixels.
// Other attacks fill the area that they hit.
float GetSizeFactor(const Object& attack, float length, const SideLook& look) {
    if (attack.GetComponent<Overlap>()) return 1;
    const float drawnLength = std::max(GetHitLength(attack), std::min(length * look.WeaponSize, look.MaxShotLength));
    constexpr float precision = 20;  // limits the number of sizes in which a picture is rendered
    return std::min(1.f, std::ceil(drawnLength / length * precision) / precision);
}

void ShowSideInWeapon(const Object& attack, Image& image, const SideLook& look) {
    const Vec size = GetColoredPicture(image.Pic, {}).Size();
    const float scale = GetScaleInAttack(image.Owner(), attack);
    const float sizeFactor = GetSizeFactor(attack, std::max(size.X, size.Y) * scale, look);
    constexpr float minScale = .3f;
    const float outlineWidth = std::round(look.OutlineWidth / std::max(minScale, scale * sizeFactor));
    const bool isShot = attack.GetComponent<Strike>();
    image.Pic = GetColoredPicture(
        image.Pic,
        {.Outline = {outlineWidth, look.Tone}, .IsTint = look.KeepsShotColors || !isShot, .SizeFactor = sizeFactor});
    if (!isShot) image.Tint.A = look.WeaponOpacity;
}

void ShowSideInPictures(Object& attack, const SideLook& look) {
    for (auto* image : attack.FindComponentsInChildren<Image>()) {
        const bool isRing = image->Owner().Name == "rivalArea";  // always red, also when the object is reused
        if (isRing) continue;
        const bool keepsLook = look.Tone == originalColors;
        if (IsOnGround(image->Owner())) {
            image->Pic = GetColoredPicture(image->Pic, {.Outline = {/*width=*/0, look.Tone}});
            image->Tint = Color().WithAlpha(look.GroundOpacity);
        } else if (keepsLook) {
            image->Pic = GetColoredPicture(image->Pic, {});
        } else {
            ShowSideInWeapon(attack, *image, look);
        }
    }
}
}  // namespace

bool IsBot(const Human* fighter) { return dynamic_cast<const Bot*>(fighter); }
bool IsFightBetweenHeroes() { return std::ranges::any_of(Hero::GetAll(), IsBot); }

AttackSide GetAttackSide(const Human* attacker) {
    const auto* hero = dynamic_cast<const Hero*>(attacker);
    if (!hero || !IsFightBetweenHeroes()) return AttackSide::None;
    if (!IsBot(hero)) return AttackSide::Player;
    if (hero->IsAllyOf(GetPlayer())) return AttackSide::Ally;
    return ThreatensPlayer(*hero) ? AttackSide::Rival : AttackSide::DistantRival;
}

void ShowAttacker(Object& attack, const Human* attacker) {
    const SideLook look = GetLook(attacker);
    const Object* ring = ShowRingInsteadOfBlast(attack, attacker);
    ShowSideInEffects(attack, look, ring);
    ShowSideInPictures(attack, look);
}
