#include "battle/attacks/Knife.h"

#include "battle/attacks/Bullet.h"
#include "battle/fight/Human.h"
#include "engine/base/Time.h"
#include "engine/sound/Sound.h"
#include "engine/world/Pool.h"
#include "framework/ResourceManager.h"

COMPONENT(Knife)

void Knife::Set(Human& owner, std::function<Strike()> strike) {
    human = &owner;
    getStrike = std::move(strike);
    OnHitEvent.Clear();
    ExtraRadius = Spiral = 0;
    angle = angleSinceStrike = 0;
}

void Knife::SetNet(int count) {
    for (Object* net : nets)
        if (net) Pool::Release(*net);
    nets.clear();
    while (int(nets.size()) < count) {
        Object& net = Pool::Spawn(*prbNet, Owner());
        if (auto* light = net.Get<Bullet>()) light->Set(getStrike(), Bullet::UnlimitedHits);
        nets.push_back(&net);
    }
    PlaceBlades();
}

void Knife::SetScale(float size) {
    for (Object* net : nets) net->Scale = {size, size};
}

void Knife::SetSkill(const std::string& folder, int weapon) {
    const Template* own = Template::Find("Prefabs/" + folder + std::to_string(weapon));
    prbNet = own ? own : ResourceManager::LoadNet(folder + "0");
    SetNet(GetNet());
}

void Knife::Update() {
    if (nets.empty() || !human) return;
    const bool areBlades = radius > 0;
    bool isSeen = (!human->content || human->content->IsSelfActive()) && !(areBlades && human->IsDead());
    for (Object* net : nets) net->SetActive(isSeen);
    if (!isSeen) return;

    constexpr float usualSpeed = 200;  // degrees a second
    float step = -usualSpeed * Speed * Time::Delta();
    angle += step;
    angleSinceStrike += std::abs(step);
    PlaceBlades();
    if (angleSinceStrike > 360 / float(nets.size()) && areBlades) StrikeNearbyTargets();
}

void Knife::PlaceBlades() {
    for (size_t i = 0; i < nets.size(); i++) {
        float part = float(i) / float(nets.size());
        nets[i]->Rotation = angle + 360 * part;
        nets[i]->Position =
            Point() + Direction::FromDegrees(nets[i]->Rotation) * (radiusVisual + ExtraRadius + Spiral * (1 - part));
    }
}

void Knife::StrikeNearbyTargets() {
    angleSinceStrike = 0;
    bool hasStruck = false, isHeard = false;
    for (Collider* c :
         FindAttackTargets(MakeWorldShape(Owner(), radius), human, AttackLayersWithDecoys, AttackTagsWithDecoys)) {
        if (!c->IsActive()) continue;
        hasStruck = true;
        isHeard |= c->Tag != ObjectTag::Box;  // which sounds by itself as it breaks
        getStrike().ApplyTo(*c, Owner().WorldPosition());
        OnHitEvent(*c);
    }
    constexpr double pause = .3;
    if (!hasStruck || Time::Now() - lastStruck < pause) return;
    lastStruck = Time::Now();
    if (isHeard) Sound::Play("Hit", Owner());
}
