#include "battle/fight/ContactTracker.h"
#include "battle/fight/Human.h"
#include "battle/fight/Strike.h"
#include "battle/fight/StrikingAttack.h"
#include "engine/base/Time.h"
#include "framework/TimingTag.h"

COMPONENT(Overlap);

// Single strikes have no handle, so calling this function twice strikes twice.
void Overlap::StartAttack() {
    Routine strikes = StrikesOnEntry ? StrikeEnteringAndInsideTargets() : StrikeRepeatedly();
    if (StrikeInterval > 0) RunWhileActive(striking, std::move(strikes));
    else RunWhileActive(std::move(strikes));
}

void Overlap::StartPausableAttack() { Run(striking, StrikeRepeatedly(), TimingTag::Update); }

std::vector<Collider*> Overlap::FindTargets() const {
    return FindAttackTargets(GetWorldShape(), Source, TargetLayers, TargetTags);
}

Routine Overlap::StrikeRepeatedly() {
    co_await Seconds(Delay);
    for (;;) {
        StrikeAll(FindTargets());
        if (StrikeInterval <= 0) co_return;
        co_await Seconds(StrikeInterval);
    }
}

Routine Overlap::StrikeEnteringAndInsideTargets() {
    co_await Seconds(Delay);
    ContactTracker struckTargets;
    float timeSinceRepetition = 0;
    for (;;) {
        const bool isRepetitionDue = StrikeInterval > 0 && timeSinceRepetition >= StrikeInterval;
        if (isRepetitionDue) {
            timeSinceRepetition -= StrikeInterval;
            struckTargets.Clear();  // so that the targets that are still inside are struck again
        }
        StrikeAll(struckTargets.FindNewContacts(FindTargets()));
        co_await NextStep();
        timeSinceRepetition += Time::Delta();
    }
}

// Returns the distance within which hits show a star. If there are many targets, only the nearest ones are that close.
static float GetStarDistance(Point attackPosition, const std::vector<Collider*>& targets) {
    constexpr size_t maxStars = 3;
    if (targets.size() <= maxStars) return StrikingAttackScope::Unlimited;
    std::vector<float> distances;
    for (const Collider* target : targets)
        distances.push_back(Distance(target->Owner().WorldPosition(), attackPosition));
    std::ranges::nth_element(distances, distances.begin() + maxStars - 1);
    return distances[maxStars - 1];
}

void Overlap::StrikeAll(const std::vector<Collider*>& targets) const {
    const StrikingAttackScope attack(Owner(), GetStarDistance(Owner().WorldPosition(), targets));
    for (Collider* collider : targets)
        // A strike at a previous target may have disabled this collider.
        if (collider->IsActive()) ApplyTo(*collider, Owner().WorldPosition());
}
