#include "engine/screen/Screen.h"
#include "engine/screen/Visual.h"
#include "engine/view/DrawOrder.h"
#include "engine/view/Puppet.h"

Object& DrawItem::Owner() const { return Content ? Content->Owner() : BoxTree->Owner(); }

Rect DrawItem::GetLocalArea() const {
    const Vec size = Content ? Content->GetPreferredSize(0) : BoxTree->GetLayoutSize();
    return Rect::FromCenter({}, size);
}

float DrawItem::GetFeetDistance() const {
    const bool isFigure = Content && Content->As<Puppet>();
    return isFigure ? GetLocalArea().H / 2 * ToScreen.GetAverageScale() : 0;
}

void DrawItem::Draw() const {
    constexpr bool isGrey = false;
    Renderer::TransformScope transform(ToScreen);
    if (BoxTree) Screens::DrawUiBoxInWorld(*BoxTree);
    else Content->Draw(GetLocalArea(), isGrey);
}

void DrawItem::DrawShadow() const {
    Renderer::TransformScope transform(ToScreen);
    if (Content) Content->DrawShadow(GetLocalArea());
}
