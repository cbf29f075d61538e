#include "app/workshop/SheetWriter.h"

#include <fmt/format.h>

#include <filesystem>

#include "engine/pictures/Renderer.h"

namespace {
constexpr int SheetWidth = 1080, SheetHeight = 1920;
constexpr float Gap = 12, LabelHeight = 26;
}  // namespace

SheetWriter::SheetWriter() {
    constexpr float resolutionFactor = 1.5f;  // the saved pictures are larger, so that small things are visible
    std::filesystem::remove_all(Folder);
    std::filesystem::create_directories(Folder);
    Renderer::SetOffscreenSize(int(SheetWidth * resolutionFactor), int(SheetHeight * resolutionFactor));
}

Rect SheetWriter::AddCell() {
    const bool isRowFull = position.X + CellSize > SheetWidth;
    if (isRowFull) position = {Gap, position.Y + CellSize + LabelHeight + Gap};
    const bool isSheetFull = position.Y + CellSize + LabelHeight > SheetHeight;
    if (IsEmpty() || isSheetFull) BeginSheet();
    const Rect cell{position.X, position.Y, CellSize, CellSize};
    position.X += CellSize + Gap;
    return cell;
}

void SheetWriter::BeginSheet() {
    SaveCurrentSheet();
    sheetCount++;
    position = {Gap, Gap};
    Renderer::BeginFrame(Color::FromHex("#5A6478"));
}

void SheetWriter::SaveCurrentSheet() {
    if (IsEmpty()) return;
    const std::string file = fmt::format("{}/{:03}.png", Folder, sheetCount);
    if (Renderer::SaveScreenshot(file)) fmt::print("{}\n", file);
    else fmt::print(stderr, "{} cannot be written.\n", file);
    Renderer::EndFrame();
}
