#pragma once
#include <map>
#include <optional>

#include "engine/base/AssetLibrary.h"
#include "engine/view/GroundObjects.h"
#include "engine/world/Template.h"

// The plan of an endless map, seen from above. Mirrored copies of the plan continue the map in all directions. The hero
// starts in the center.
//
// In the file, the first line of a plan contains its name, the values of `CellSize` and `OffsetRange` (`loose`), and
// the templates for each letter. If a letter has several templates, each cell with this letter gets one of them at
// random. Capital letters are large objects, and the ground is painted around them. A dot is an empty cell:
//
//     OldWindmill   loose=1 W=Windmill o=Oak,Oak,Fence
//       . o . . .
//       . . . W .
//       . . . . .
struct GroundPlan {
    using Templates = std::vector<const Template*>;

    std::string Name;
    Vec CellSize{4, 4};     // large enemies need at least 4 to fit between two objects
    float OffsetRange = 1;  // size of the square in the center of a cell where its object can stand; 0 = exact rows
    // Whether the map only continues upwards and downwards, because there is water on both sides.
    bool OnlyVertical = false;
    FIELDS(CellSize, StoredAs("Loose") = OffsetRange, OnlyVertical)

    // A cell of the map, counted from the center to the right and upwards.
    struct Cell {
        int Column = 0, Row = 0;
        auto operator<=>(const Cell&) const = default;
    };
    // A tree, fence or other object of the map.
    struct Prop {
        const ::Template* Template = nullptr;
        Point Position;
        bool IsLarge = false;
    };
    // Distance from the position of an object to its foot, around which the ground is painted.
    static constexpr Vec FootOffset{0, -.9f};
    // Returns the object in a cell, or nullopt if the cell is empty. The same cell always has the same object.
    std::optional<Prop> FindProp(Cell cell) const;
    // Returns the cell that contains a position.
    Cell GetCellAt(Point position) const;

    // Returns the possible templates for a cell, or nullptr if the cell is empty. The cell in the center has the
    // indices 0 and 0. They increase to the right and upwards.
    const Templates* FindTemplatesAt(int columnIndex, int rowIndex) const;

    // Returns nullptr if there is no plan with this name.
    static const GroundPlan* Find(std::string_view name);
    static const std::vector<FileError>& GetLoadErrors();

    std::vector<std::string> Rows;  // from north to south, all of the same length
    std::map<char, Templates> TemplatesByLetter;

private:
    char GetLetterAt(int columnIndex, int rowIndex) const;
};

// Returns the objects of the plan that has the same name as the ground.
std::vector<GroundObject> FindPropsOnGround(const GroundTheme& theme, const Rect& area);
