#include "battle/attacks/AttackAppearance.h"

#include "battle/attacks/Bullet.h"
#include "battle/fight/Strike.h"
#include "battle/fighters/Bot.h"
#include "battle/fighters/Player.h"
#include "engine/pictures/ColoredPicture.h"
#include "engine/screen/Image.h"
#include "engine/view/DrawWorld.h"
#include "engine/view/Lightning.h"
#include "engine/view/Particles.h"
#include "engine/view/Ribbon.h"

COMPONENT_AS(Grown, LevelDependentPart);

namespace {
// Returns the factor by which a beam or another part of an attack is larger than at level 1 of the ability.
float GetGrowthFactor(int abilityLevel, float growthPerLevel) {
    constexpr int lastLevelWithGrowth = 6;  // stars can raise a hero's own ability above this level
    const int growingLevel = std::min(abilityLevel, lastLevelWithGrowth);
    return 1 + growthPerLevel * float(growingLevel - 1);
}

bool IsRival(const Human* attacker) { return dynamic_cast<const Bot*>(attacker); }

bool IsFightBetweenHeroes() { return std::ranges::any_of(Hero::GetAll(), IsRival); }

bool IsFarFromPlayer(const Human& fighter) {
    constexpr float maxDistanceOfDuel = 4.5f;
    return GetPlayer() && Distance(GetPlayer()->Position(), fighter.Position()) > maxDistanceOfDuel;
}

// Whether this part of an attack covers the ground, like a fire, and is drawn below fighters.
bool IsOnGround(const Object& part) {
    for (const Object* object = &part; object; object = object->Parent()) {
        const auto* sorting = object->GetComponent<SortingGroup>();
        if (sorting && sorting->Order < 0) return true;
    }
    return false;
}

// Shows or hides the ring around the area that an attack hits. Returns nullptr if the attack has no such ring.
Object* ShowRivalArea(Object& attack, bool isOfRival) {
    Object* ring = attack.Find("rivalArea");
    if (!ring) return nullptr;
    if (const auto* blast = attack.GetComponent<Overlap>()) ring->Scale = {blast->Radius, blast->Radius};
    ring->SetActive(isOfRival);
    return ring;
}

constexpr Color ownColors{0, 0, 0, 0};

// Returns the only color of this attacker's attacks. Returns `ownColors` if no rival takes part in the battle.
Color GetColorOfSide(const Human* attacker) {
    constexpr Color rivalRed{.9f, .2f, .17f}, playerBlue{.18f, .66f, 1};
    if (IsRival(attacker)) return rivalRed;
    return dynamic_cast<const Hero*>(attacker) && IsFightBetweenHeroes() ? playerBlue : ownColors;
}

// Adapts particles, trails, beams and other effects to the attacker.
void ShowAttackerInEffects(Object& attack, const Human* attacker) {
    constexpr float nearOpacity = .85f, farOpacity = .45f;
    const bool isOfRival = IsRival(attacker), isOfHero = dynamic_cast<const Hero*>(attacker);
    const float rivalOpacity = isOfRival && IsFarFromPlayer(*attacker) ? farOpacity : nearOpacity;
    const Object* rivalArea = ShowRivalArea(attack, isOfRival);
    const Color color = GetColorOfSide(attacker);
    for (auto* effect : attack.FindComponentsInChildren<EffectVisual>()) {
        effect->FadesInClearing = isOfHero;
        const bool isArea = &effect->Owner() == rivalArea, isTrace = effect->Owner().Name == "scar";
        const bool isReplacedByArea = rivalArea && !isArea && !dynamic_cast<Lightning*>(effect);
        // The trace of a rival's attack would look like a danger.
        const bool isHidden = isOfRival && (isReplacedByArea || isTrace);
        effect->Opacity = isHidden ? 0 : isOfRival ? rivalOpacity : 1;
        effect->Tone = isArea ? ownColors : color;
    }
}

// Colors the pictures of an attack. Objects such as bombs also get an outline. Those of rivals keep their own colors.
// Fires and other pictures on the ground are pale if they belong to a rival.
void ShowAttackerInImages(Object& attack, const Human* attacker) {
    constexpr float rivalGroundOpacity = .3f;
    const bool isOfRival = IsRival(attacker);
    const float outlineWidth = isOfRival ? 5 : 4;  // pixels
    const Color color = GetColorOfSide(attacker);
    for (auto* image : attack.FindComponentsInChildren<Image>()) {
        const bool isOnGround = IsOnGround(image->Owner());
        image->Pic = GetColoredPicture(image->Pic, {isOnGround ? 0 : outlineWidth, color}, isOfRival && !isOnGround);
        if (isOnGround) image->Tint = Color().WithAlpha(isOfRival ? rivalGroundOpacity : 1);
    }
}

// Sets a field such as `&Trail::SizeFactor` in all parts of the attack that have it.
template <class T>
void SetInAllParts(Object& attack, float T::*factor, float value) {
    for (T* part : attack.FindComponentsInChildren<T>()) part->*factor = value;
}
}  // namespace

void UpdateAttackAppearance(Object& attack, const Strike& strike) {
    // Growth with each level; .16 = 16 %.
    constexpr float particleGrowth = .16f, trailGrowth = .05f, beamGrowth = .05f;
    const bool isOfRival = IsRival(strike.Source);
    const float trailSize = isOfRival ? .8f : 1, particleCount = isOfRival ? .6f : 1;
    const float beamSize = GetGrowthFactor(strike.Level, beamGrowth);
    SetInAllParts(attack, &Particles::CountFactor, GetGrowthFactor(strike.Level, particleGrowth) * particleCount);
    SetInAllParts(attack, &Trail::SizeFactor, GetGrowthFactor(strike.Level, trailGrowth) * trailSize);
    SetInAllParts(attack, &Trail::RemainsFactor, isOfRival ? .5f : 1);
    SetInAllParts(attack, &Wake::SizeFactor, beamSize * trailSize);
    SetInAllParts(attack, &Line::WidthFactor, beamSize);
    SetInAllParts(attack, &Lightning::SizeFactor, beamSize);
    for (auto* part : attack.FindComponentsInChildren<LevelDependentPart>()) part->ApplyLevel(strike.Level);
    ShowAttacker(attack, strike.Source);
}

void ShowAttacker(Object& attack, const Human* attacker) {
    ShowAttackerInEffects(attack, attacker);
    ShowAttackerInImages(attack, attacker);
}

// Whether a huge fighter stands right in front of the attacker. The wave of a shot would hide its face.
static bool IsInFrontOfHugeFighter(const Object& shot) {
    constexpr float distance = 2.2f, minWidth = 2.6f;  // units
    const Point front = shot.WorldPosition() + Direction::FromDegrees(shot.WorldRotation()) * distance;
    const Human* attacker = shot.GetComponent<Bullet>()->Source;
    return std::ranges::any_of(FindAttackTargets(Shape::MakeCircle(front, 0), attacker),
                               [](const Collider* target) { return target->GetWorldShape().GetBounds().W > minWidth; });
}

void ShowWaveOfShot(Object& shot) {
    if (IsInFrontOfHugeFighter(shot)) return;
    for (auto* particles : shot.FindComponentsInChildren<Particles>())
        if (particles->Waits) particles->Play();
}

void ShowHitOfLastingAttack(Object& attack) {
    if (Object* flash = attack.Find("struck")) flash->GetComponent<Particles>()->Play();
}

void LevelDependentPart::ApplyLevel(int abilityLevel) {
    Owner().SetActive(abilityLevel >= LowestLevel);
    if (GrowthPerLevel > 0) Owner().Scale = baseScale * GetGrowthFactor(abilityLevel, GrowthPerLevel);
}
