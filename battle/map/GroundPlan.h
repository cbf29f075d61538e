#pragma once
#include <map>

#include "engine/base/AssetLibrary.h"
#include "engine/world/Template.h"

// What stands where on an endless map, drawn as one sees it from above. The hero begins in the middle; beyond its
// borders the plan goes on as in a mirror. A letter is one of the things that the first line names for it, a dot is
// free.
//
//     OldWindmill   W=Windmill o=Oak,Oak,Fence loose=1
//       . o . . .
//       . . . W .
//       . . . . .
struct GroundPlan {
    using Templates = std::vector<const Template*>;

    std::string Name;
    Vec Apart{4,
              4};  // how far its things are from each other: with less than 4 nobody large comes through between them
    float Loose = 1;  // how far they stand from where the plan has them, in all; 0 for what people have set up in rows
    FIELDS(Apart, Loose)

    // What may stand so many steps to the right of the middle and above it; nothing for free ground.
    const Templates* FindThingsAt(int x, int y) const;

    // Nothing if there is none of that name.
    static const GroundPlan* Find(std::string_view name);
    static const std::vector<FileError>& GetErrors();

    std::vector<std::string> Rows;  // from the north; all equally long
    std::map<char, Templates> Things;
};
