#pragma once
#include <vector>

#include "engine/physics/Shape.h"
#include "engine/screen/Visual.h"
#include "engine/view/Puppet.h"

// Lets players see who is behind a high object, such as a house. The whole picture on the same object becomes
// transparent while the player's hero is behind it. Other fighters who are completely hidden appear as dark
// silhouettes on the picture.
class SeeThrough : public Visual {
public:
    void Draw(const Rect& area, bool isGrey) override;

protected:
    void OnDisable() override;
    void LateUpdate() override;

private:
    // Returns the area in which the picture hides fighters.
    Shape GetHiddenArea() const;
    void FindHiddenFighters();
    void DrawSilhouette(Puppet& figure) const;

    inline static int createdCount = 0;
    const int number = createdCount++;  // distributes the checks of all objects over several steps
    bool hidesPlayer = false;
    std::vector<Ref<Puppet>> hiddenFigures;  // without the player's hero, who is drawn above all objects
};
