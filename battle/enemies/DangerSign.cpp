// A sign above the head of an enemy that prepares a dangerous attack.
//
// If many enemies prepare attacks at the same time, only the most urgent dangers stand out: those closest to their
// targets. These enemies show their sign and are drawn in front of others. The other attackers show no sign, and a thin
// dark rim instead of the red rim of a warning.
#include "battle/enemies/DangerSign.h"

#include "battle/enemies/Enemy.h"
#include "battle/fight/BattleRules.h"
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

ScopedHold HideWarningRim(const Enemy& enemy) {
    Puppet& figure = *enemy.GetFigure();
    figure.HasDarkRim = true;
    return ScopedHold([reference = Ref(figure)] {
        if (reference) reference->HasDarkRim = false;
    });
}

class DangerSign : public Component {
public:
    Object* pic = nullptr;
    FIELDS(pic)

    static DangerSign* Find(const Enemy& attacker) {
        const auto sign = std::ranges::find(activeSigns, &attacker, &DangerSign::attacker);
        return sign == activeSigns.end() ? nullptr : *sign;
    }

    void SetAttacker(Enemy& newAttacker, bool shouldAlwaysStandOut) {
        attacker = &newAttacker;
        alwaysStandsOut = shouldAlwaysStandOut;
        SetStandingOut(IsUrgent());
    }
    bool StandsOut() const { return standsOut; }

protected:
    void OnEnable() override { activeSigns.push_back(this); }
    void OnDisable() override {
        std::erase(activeSigns, this);
        standsOut = false;
        attackerLook.Release();
    }
    void LateUpdate() override {
        const bool isUrgent = IsUrgent();
        if (isUrgent != standsOut) SetStandingOut(isUrgent);
    }

private:
    void SetStandingOut(bool shouldStandOut) {
        standsOut = shouldStandOut;
        pic->SetActive(standsOut);
        attackerLook.Release();
        attackerLook = standsOut ? DrawInFront(*attacker) : HideWarningRim(*attacker);
    }

    // Whether the attacker is one of the closest dangers.
    bool IsUrgent() const {
        constexpr int maxUrgentDangers = 4;
        const float distance = GetRatedDistance();
        auto isCloser = [&](const DangerSign* other) { return other->GetRatedDistance() < distance; };
        return alwaysStandsOut || std::ranges::count_if(activeSigns, isCloser) < maxUrgentDangers;
    }

    // Returns the attacker's distance to its target, for the comparison with other attackers. An attacker that already
    // stands out counts as closer, so that signs do not flicker when two attackers are equally close. Attackers that
    // always stand out count as closest, so that they reduce the number of others.
    float GetRatedDistance() const {
        constexpr float bonusForStandingOut = 1, closest = -bonusForStandingOut;  // units
        if (alwaysStandsOut) return closest;
        const Point target = BattleRules::GetCurrent().GetPositionTargetedBy(*attacker);
        return Distance(attacker->Position(), target) - (standsOut ? bonusForStandingOut : 0);
    }

    inline static std::vector<DangerSign*> activeSigns;
    Enemy* attacker = nullptr;
    bool alwaysStandsOut = false, standsOut = false;
    ScopedHold attackerLook;  // changes how the attacker is drawn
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

ScopedHold ShowDangerSign(Enemy& attacker, bool isAlwaysVisible) {
    const Template* signTemplate = Template::Find("Enemy/DangerSign");
    const bool standsOutAnyway = attacker.IsBoss();
    if (standsOutAnyway || !signTemplate) return ScopedHold();
    constexpr float distanceAboveHead = .25f;
    auto& sign = *Pool::Spawn<DangerSign>(*signTemplate, attacker.Owner());
    sign.Owner().Position = {0, GetHeadHeight(*attacker.GetFigure()) + distanceAboveHead};
    sign.SetAttacker(attacker, isAlwaysVisible || attacker.IsElite());
    return Pool::KeepSpawned(sign.Owner());
}

bool IsDangerSignHidden(const Enemy& attacker) {
    const DangerSign* sign = DangerSign::Find(attacker);
    return sign && !sign->StandsOut();
}
