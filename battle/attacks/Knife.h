#pragma once
#include <functional>

#include "battle/fight/Strike.h"
#include "engine/world/Template.h"

// Blades or lights that turn around a fighter. Blades hurt whoever is within reach, once each time one of them has come
// to where the next one was; lights are shots, which hurt by touch. They are there for as long as he is seen, but
// blades go as he falls.
class Knife : public Component {
public:
    const Template* prbNet = nullptr;  // one of them
    float radiusVisual = 1.5f;         // how far out they turn
    float radius = 2;                  // how far blades reach; 0 for lights
    FIELDS(prbNet, radiusVisual, radius)

    float Speed = 1;                 // 200 degrees a second, with the clock; below 0 the other way round
    float ExtraRadius = 0;           // out than usual
    float Spiral = 0;                // how much farther than the last one the first is
    Callback<Collider&> OnHitEvent;  // hears whom the blades have hurt, until the ring is set anew
    // What a hit does is asked anew each time.
    void Set(Human& owner, std::function<Strike()> strike);
    // So many of them turn from now on.
    void SetNet(int count);
    // Each of them is so large; they turn as far out as before.
    void SetScale(float size);
    // They look like that weapon, or like the first one where it has no look of its own.
    void SetSkill(const std::string& folder, int weapon);
    int GetNet() const { return int(nets.size()); }

protected:
    void Update() override;
    void OnDisable() override { SetNet(0); }

private:
    void PlaceBlades();
    void StrikeNearbyTargets();

    Ref<Human> human;
    std::function<Strike()> getStrike;
    std::vector<Ref<Object>> nets;  // the end of a scene takes them first
    float angle = 0, angleSinceStrike = 0;
    double lastStruck = 0;
};
