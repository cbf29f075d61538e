// A sign above the head of an enemy that prepares a dangerous attack.
//
// If many enemies prepare attacks at the same time, only the most urgent dangers are highlighted: those closest to
// their targets. The other attackers have no sign, and a thin dark rim instead of the red rim of a warning.
#include "battle/enemies/DangerSign.h"

#include "battle/enemies/Enemy.h"
#include "battle/fight/BattleRules.h"
#include "engine/base/Time.h"
#include "engine/view/DrawWorld.h"
#include "engine/view/Puppet.h"
#include "engine/world/Pool.h"

namespace {
// Draws an enemy in front of all others with the same sorting order.
ScopedHold DrawInFront(const Enemy& enemy) {
    constexpr float depthInFront = -100;  // units
    auto* sortingGroup = enemy.GetComponent<SortingGroup>();
    sortingGroup->Depth += depthInFront;
    return ScopedHold([reference = Ref(*sortingGroup)] {
        if (reference) reference->Depth -= depthInFront;
    });
}

// Replaces the red rim of a warning by a thin dark one.
ScopedHold DrawDarkRim(const Enemy& enemy) {
    Puppet& figure = *enemy.GetFigure();
    figure.HasDarkRim = true;
    return ScopedHold([reference = Ref(figure)] {
        if (reference) reference->HasDarkRim = false;
    });
}

// The sign of an enemy that prepares an attack. While the danger is urgent, the enemy is highlighted: the sign is
// visible, and the enemy is drawn in front of others.
class DangerSign : public Component {
public:
    Object* pic = nullptr;
    FIELDS(pic)

    static DangerSign* Find(const Enemy& attacker) {
        const auto sign = std::ranges::find(activeSigns, &attacker, &DangerSign::attacker);
        return sign == activeSigns.end() ? nullptr : *sign;
    }

    void Start(Enemy& newAttacker, bool isAttackUrgent) {
        attacker = &newAttacker;
        isAlwaysUrgent = isAttackUrgent;
        SetHighlighted(IsUrgent());
    }
    bool IsHighlighted() const { return isHighlighted; }

protected:
    void OnEnable() override { activeSigns.push_back(this); }
    void OnDisable() override {
        std::erase(activeSigns, this);
        isHighlighted = false;
        attackerLook.Release();
    }
    void LateUpdate() override {
        constexpr float shortestHighlight = .6f;  // seconds; otherwise, the warning would only flicker
        highlightedDuration += Time::Delta();
        const bool isUrgent = IsUrgent() || (isHighlighted && highlightedDuration < shortestHighlight);
        if (isUrgent != isHighlighted) SetHighlighted(isUrgent);
    }

private:
    void SetHighlighted(bool shouldHighlight) {
        isHighlighted = shouldHighlight;
        highlightedDuration = 0;
        pic->SetActive(isHighlighted);
        attackerLook.Release();
        attackerLook = isHighlighted ? DrawInFront(*attacker) : DrawDarkRim(*attacker);
    }

    // Whether this attacker is one of the three that are closest to their targets.
    bool IsUrgent() const {
        constexpr int maxUrgentDangers = 3;
        const float distance = GetDistanceToTarget();
        auto isCloser = [&](const DangerSign* other) { return other->GetDistanceToTarget() < distance; };
        return isAlwaysUrgent || std::ranges::count_if(activeSigns, isCloser) < maxUrgentDangers;
    }

    // Highlighted attackers count as a little closer, so that the signs do not flicker when two attackers are equally
    // close. Attacks that are always urgent count as closer than all others.
    float GetDistanceToTarget() const {
        constexpr float advantageOfHighlighted = 1;  // units
        if (isAlwaysUrgent) return -advantageOfHighlighted;
        const Point target = BattleRules::GetCurrent().GetPositionTargetedBy(*attacker);
        return Distance(attacker->Position(), target) - (isHighlighted ? advantageOfHighlighted : 0);
    }

    inline static std::vector<DangerSign*> activeSigns;
    Enemy* attacker = nullptr;
    bool isAlwaysUrgent = false, isHighlighted = false;
    float highlightedDuration = 0;  // seconds
    ScopedHold attackerLook;        // changes how the attacker is drawn
};
COMPONENT(DangerSign);

// Returns the height of the figure's head above the enemy's center, in units.
float GetHeadHeight(const Puppet& figure) {
    const float height = figure.GetSkinPicture().Size().Y * figure.Owner().Scale.Y / PixelsPerUnit;
    const float feet = -height / 2;  // `Zoom` enlarges the picture upwards from here
    constexpr float tallHat = .04f;  // as a fraction of the height
    return feet + height * (figure.Zoom + tallHat);
}
}  // namespace

ScopedHold ShowDangerSign(Enemy& attacker, bool isAlwaysUrgent) {
    const Template* signTemplate = Template::Find("Enemy/DangerSign");
    const bool isImpossibleToOverlook = attacker.IsBoss();
    if (isImpossibleToOverlook || !signTemplate) return ScopedHold();
    constexpr float distanceAboveHead = .25f;
    auto& sign = *Pool::Spawn<DangerSign>(*signTemplate, attacker.Owner());
    sign.Owner().Position = {0, GetHeadHeight(*attacker.GetFigure()) + distanceAboveHead};
    sign.Start(attacker, isAlwaysUrgent || attacker.IsElite());
    return Pool::KeepSpawned(sign.Owner());
}

bool IsDangerSignHidden(const Enemy& attacker) {
    const DangerSign* sign = DangerSign::Find(attacker);
    return sign && !sign->IsHighlighted();
}
