#pragma once
#include "engine/base/Geometry.h"

// Arranges pictures in rows and saves each full sheet as a file. The destructor saves the last sheet.
class SheetWriter {
public:
    static constexpr const char* Folder = "build/gallery";
    static constexpr float CellSize = 165;  // width and height of the area for a picture

    // Empties the folder.
    SheetWriter();
    ~SheetWriter() { SaveCurrentSheet(); }

    // Returns the area for the next picture. Starts a new sheet if the current one is full.
    Rect AddCell();
    // Whether no sheet has been started, because there was nothing to draw.
    bool IsEmpty() const { return sheetCount == 0; }

private:
    void BeginSheet();
    void SaveCurrentSheet();

    Point position;      // upper left corner of the next cell
    int sheetCount = 0;  // number of sheets started so far; the first cell starts the first sheet
};
