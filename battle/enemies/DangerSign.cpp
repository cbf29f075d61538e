#include "battle/enemies/DangerSign.h"

#include "battle/enemies/Enemy.h"
#include "battle/fight/BattleRules.h"
#include "engine/view/DrawWorld.h"
#include "engine/view/Puppet.h"
#include "engine/world/Pool.h"

namespace {
// Returns the height of the figure's head above the enemy's center, in units.
float GetHeadHeight(const Puppet& figure) {
    const float height = figure.GetSkinPicture().Size().Y * figure.Owner().Scale.Y / PixelsPerUnit;
    const float feet = -height / 2;  // `Zoom` enlarges the picture upwards from here
    constexpr float tallHat = .04f;  // as a fraction of the height
    return feet + height * (figure.Zoom + tallHat);
}

// Draws a fighter in front of all others with the same sorting order.
ScopedHold DrawInFront(SortingGroup& fighter) {
    constexpr float depthInFront = -100;  // units
    fighter.Depth += depthInFront;
    return ScopedHold([reference = Ref(fighter)] {
        if (reference) reference->Depth -= depthInFront;
    });
}

// Replaces the red rim of a warning by a thin dark rim.
ScopedHold HideWarningRim(Puppet& figure) {
    figure.HasDarkRim = true;
    return ScopedHold([reference = Ref(figure)] {
        if (reference) reference->HasDarkRim = false;
    });
}

// The sign above the head of an attacking enemy. It is only visible while the attacker is one of the most urgent
// dangers.
class DangerSign : public Component {
public:
    Object* pic = nullptr;
    FIELDS(pic)

    static DangerSign* Find(const Enemy& attacker) {
        const auto sign = std::ranges::find(activeSigns, &attacker, &DangerSign::attacker);
        return sign == activeSigns.end() ? nullptr : *sign;
    }

    void SetAttacker(Enemy& newAttacker, bool shouldAlwaysBeVisible) {
        attacker = &newAttacker;
        isAlwaysVisible = shouldAlwaysBeVisible;
        SetVisible(IsUrgent());
    }
    bool IsVisible() const { return isVisible; }

protected:
    void OnEnable() override { activeSigns.push_back(this); }
    void OnDisable() override {
        std::erase(activeSigns, this);
        isVisible = false;
        appearance.Release();
    }
    void LateUpdate() override {
        const bool isUrgent = IsUrgent();
        if (isUrgent != isVisible) SetVisible(isUrgent);
    }

private:
    void SetVisible(bool shouldBeVisible) {
        isVisible = shouldBeVisible;
        pic->SetActive(isVisible);
        appearance.Release();
        appearance =
            isVisible ? DrawInFront(*attacker->GetComponent<SortingGroup>()) : HideWarningRim(*attacker->GetFigure());
    }

    bool IsUrgent() const {
        constexpr int maxVisibleSigns = 4;
        const float distance = GetRatedDistance();
        auto isMoreUrgent = [&](const DangerSign* other) { return other->GetRatedDistance() < distance; };
        return isAlwaysVisible || std::ranges::count_if(activeSigns, isMoreUrgent) < maxVisibleSigns;
    }

    // Returns the attacker's distance to its target. Visible signs count as closer, so that signs do not flicker when
    // two attackers are equally close. Signs that are always visible count as closest, so that there are fewer others.
    float GetRatedDistance() const {
        constexpr float bonusOfVisibleSigns = 1;  // units
        if (isAlwaysVisible) return 0;
        const Point target = BattleRules::GetCurrent().GetPositionTargetedBy(*attacker);
        return Distance(attacker->Position(), target) - (isVisible ? bonusOfVisibleSigns : 0);
    }

    inline static std::vector<DangerSign*> activeSigns;
    Enemy* attacker = nullptr;
    bool isAlwaysVisible = false, isVisible = false;
    ScopedHold appearance;  // changes how the attacker is drawn
};
COMPONENT(DangerSign);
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
    return sign && !sign->IsVisible();
}
