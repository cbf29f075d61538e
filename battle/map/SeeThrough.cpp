#include "battle/map/SeeThrough.h"

#include "battle/fight/Layers.h"
#include "battle/fighters/Player.h"
#include "engine/base/Time.h"
#include "engine/screen/Image.h"

COMPONENT(SeeThrough);

void SeeThrough::OnDisable() {
    hiddenFigures.clear();
    hidesPlayer = false;
    GetComponent<Image>()->Tint.A = 1;
}

void SeeThrough::LateUpdate() {
    constexpr int checkInterval = 6;  // steps
    constexpr float minOpacity = .6f, fadeDuration = .25f;
    const bool isTimeToCheck = (Time::SimulationStepCount() + number) % checkInterval == 0;
    if (isTimeToCheck) FindHiddenFighters();
    const float change = Time::Delta() / fadeDuration * (hidesPlayer ? -1.f : 1.f);
    float& opacity = GetComponent<Image>()->Tint.A;
    opacity = std::clamp(opacity + change, minOpacity, 1.f);
}

void SeeThrough::FindHiddenFighters() {
    const Shape hiddenArea = GetHiddenArea();
    const Player* player = GetPlayer();
    hidesPlayer = player && hiddenArea.GetBounds().Contains(player->Position());
    hiddenFigures.clear();
    for (const Collider* collider : Physics::FindColliders(hiddenArea, {LayerInt::HitHero, LayerInt::HitEnemy})) {
        const auto* fighter = collider->Owner().FindComponentInParents<Human>();
        const bool isBody = fighter && fighter != player && fighter->clHit == collider;
        if (isBody && fighter->GetFigure()) hiddenFigures.push_back(*fighter->GetFigure());
    }
}

Shape SeeThrough::GetHiddenArea() const {
    constexpr Vec relativeSize{.8f, .45f};
    constexpr float relativeHeight = .22f;  // above the center of the picture
    const Vec size = GetComponent<Image>()->Pic.Size().ScaledBy(Owner().WorldScale()) / PixelsPerUnit;
    return Shape::MakeBox(Owner().WorldPosition() + Vec{0, relativeHeight * size.Y}, size.ScaledBy(relativeSize));
}

void SeeThrough::Draw(const Rect&, bool) {
    for (const Ref<Puppet>& figure : hiddenFigures)
        if (figure) DrawSilhouette(*figure);
}

// Draws nothing if a part of the figure is visible beside or above the picture.
void SeeThrough::DrawSilhouette(Puppet& figure) const {
    constexpr Color dark{.165f, .118f, .29f};
    constexpr float opacity = .4f;
    constexpr Vec opaqueShare{.8f, .86f};  // of the picture's width and height, because its corners are empty
    const Object& object = figure.Owner();
    const Point center = Owner().ToLocal(object.WorldPosition());
    const Vec scale = object.WorldScale(), ownScale = Owner().WorldScale();
    const auto toPicture = Transform::Create({center.X * PixelsPerUnit, -center.Y * PixelsPerUnit},
                                             {scale.X / ownScale.X, scale.Y / ownScale.Y}, -object.WorldRotation());
    const Vec size = figure.GetPreferredSize(0), zoomedSize = size * figure.Zoom;
    const float feet = size.Y / 2;
    const Rect area{-zoomedSize.X / 2, feet - zoomedSize.Y, zoomedSize.X, zoomedSize.Y};
    const Rect opaqueArea = Rect::FromCenter({}, GetComponent<Image>()->Pic.Size().ScaledBy(opaqueShare));
    const bool isHidden = opaqueArea.Contains(toPicture.Apply(area.MinCorner())) &&
                          opaqueArea.Contains(toPicture.Apply(Point{area.MaxX(), area.Y}));
    if (!isHidden) return;

    DrawOptions silhouette;
    silhouette.Flash = dark;
    silhouette.Tint.A = opacity;
    const Renderer::TransformScope transform(toPicture);
    figure.GetSkinPicture().Draw(area, silhouette);
}
