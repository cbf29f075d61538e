#include "engine/device/Salvage.h"

#include <optional>
#include <set>
#include <stdexcept>

#include "engine/device/Bytes.h"
#include "engine/device/WriteLog.h"

// How SQLite lays out a file: https://www.sqlite.org/fileformat2.html
namespace {
using Rows = std::map<std::string, std::string>;
constexpr unsigned char Branch = 2, Leaf = 10;  // the first byte of a page that holds rows sorted by their key

// The bytes of a row; of a long one the page holds only the beginning, and the rest lies on pages of its own.
std::string RowAt(const Bytes& file, const std::set<size_t>& known, size_t at) {
    constexpr size_t Most = (PageSize - 12) * 64 / 255 - 23, Least = (PageSize - 12) * 32 / 255 - 23;
    size_t size = file.Varint(at);
    if (size > file.Size()) throw std::out_of_range("no row is that long");
    size_t here = size;
    if (size > Most) here = Least + (size - Least) % (PageSize - 4);
    if (here > Most) here = Least;

    std::string row = file.Cut(at, here);
    for (size_t link = at + here; row.size() < size;) {
        link = (file.Number(link, 4) - 1) * PageSize;
        if (!known.contains(link)) throw std::out_of_range("a part of it is lost");
        row += file.Cut(link + 4, std::min(size - row.size(), PageSize - 4));
    }
    return row;
}

// Its two texts.
std::pair<std::string, std::string> TextsOf(const Bytes& row) {
    size_t at = 0;
    size_t header = row.Varint(at), first = row.Varint(at), second = row.Varint(at);
    auto isText = [](size_t type) { return type >= 13 && type % 2 == 1; };
    auto length = [](size_t type) { return (type - 13) / 2; };
    bool isSound =
        at == header && isText(first) && isText(second) && header + length(first) + length(second) == row.Size();
    if (!isSound) throw std::out_of_range("this is no such row");
    return {row.Cut(at, length(first)), row.Cut(at + length(first), length(second))};
}

// Adds the rows of one page. Of what they go on with elsewhere, only known pages count.
void Read(const Bytes& file, const std::set<size_t>& known, size_t page, Rows& rows) {
    size_t kind = file.Number(page, 1);
    if (kind != Branch && kind != Leaf) return;
    size_t link = kind == Branch ? 4 : 0;  // bytes by which a branch leads on: in its header, and before each row
    size_t places = page + 8 + link;
    size_t count = std::min<size_t>(file.Number(page + 3, 2), PageSize / 2);
    for (size_t i = 0; i < count; i++) {
        try {
            auto [key, text] = TextsOf(Bytes(RowAt(file, known, page + file.Number(places + 2 * i, 2) + link)));
            rows[key] = text;
        } catch (const std::out_of_range&) {  // this row is spoiled, and the next one may be sound
        }
    }
}

Rows ReadAll(const Bytes& file, const std::set<size_t>& known) {
    Rows rows;
    for (size_t page : known)
        if (page + PageSize <= file.Size()) Read(file, known, page, rows);
    return rows;
}
}  // namespace

std::map<std::string, std::string> Salvage(const std::string& path) {
    Bytes file = Bytes::OfFile(path);
    std::set<size_t> known;  // pages that stand in the file as they were last written, by their places
    for (size_t page = 0; page < file.Size(); page += PageSize) known.insert(page);

    std::optional<Rows> rows;  // as they were before the log's first spoiled write, and what is known to be newer
    const WriteLog log(path + "-wal");
    for (const WriteLog::Write& write : log.Writes()) {
        if (!write.IsWhole) {
            if (!rows) rows = ReadAll(file, known);
            known.clear();  // any page may be the one that is lost
        }
        for (auto& [page, bytes] : write.Pages) {
            file.Put(page, bytes);
            known.insert(page);
        }
        if (!rows) continue;
        for (auto& [page, bytes] : write.Pages) Read(file, known, page, *rows);
    }
    return rows ? *rows : ReadAll(file, known);
}
