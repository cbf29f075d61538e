#include "engine/device/Salvage.h"

#include <stdexcept>
#include <vector>

#include "engine/base/Files.h"

// How SQLite lays out a file: https://www.sqlite.org/fileformat2.html
namespace {
constexpr size_t PageSize = 4096;
constexpr unsigned char Branch = 2, Leaf = 10;  // the first byte of a page that holds rows sorted by their key

// Bytes that may be anything. Reading past their end throws std::out_of_range.
class Bytes {
public:
    explicit Bytes(std::string bytes) : bytes(std::move(bytes)) {}

    size_t Size() const { return bytes.size(); }
    std::string Cut(size_t at, size_t size) const {
        if (at > bytes.size() || size > bytes.size() - at) throw std::out_of_range("cut off");
        return bytes.substr(at, size);
    }
    // The first byte weighs most.
    size_t Number(size_t at, size_t size) const {
        size_t number = 0;
        for (size_t i = 0; i < size; i++) number = number << 8 | (unsigned char)bytes.at(at + i);
        return number;
    }
    // One that takes as many bytes as it needs, seven bits in each; `at` goes on behind it.
    size_t Varint(size_t& at) const {
        size_t number = 0;
        for (int i = 0; i < 8; i++) {
            size_t byte = Number(at++, 1);
            number = number << 7 | (byte & 0x7f);
            if (byte < 0x80) return number;
        }
        return number << 8 | Number(at++, 1);
    }
    void Put(size_t at, const std::string& part) {
        bytes.resize(std::max(bytes.size(), at + part.size()));
        bytes.replace(at, part.size(), part);
    }

private:
    std::string bytes;
};

// Lays the pages over the file that were written since it was last brought up to date.
void Apply(const Bytes& log, Bytes& file) {
    constexpr size_t Header = 32, FrameHeader = 24, Frame = FrameHeader + PageSize;
    constexpr size_t MostPages = 1 << 14;  // a spoiled number must not ask for more memory than any profile takes
    std::vector<size_t> unfinished;        // pages of a write that has not ended yet
    for (size_t frame = Header; frame + Frame <= log.Size(); frame += Frame) {
        // Behind the last write lie older ones, which bear another mark.
        if (log.Cut(frame + 8, 8) != log.Cut(Header + 8, 8)) return;
        unfinished.push_back(frame);
        bool isWhole = log.Number(frame + 4, 4) != 0;
        if (!isWhole) continue;
        for (size_t page : unfinished) {
            size_t number = log.Number(page, 4);  // from 1
            if (number >= 1 && number <= MostPages)
                file.Put((number - 1) * PageSize, log.Cut(page + FrameHeader, PageSize));
        }
        unfinished.clear();
    }
}

// The bytes of a row; of a long one the page holds only the beginning, and the rest lies on pages of its own.
std::string RowAt(const Bytes& file, size_t at) {
    constexpr size_t Most = (PageSize - 12) * 64 / 255 - 23, Least = (PageSize - 12) * 32 / 255 - 23;
    size_t size = file.Varint(at);
    if (size > file.Size()) throw std::out_of_range("no row is that long");
    size_t here = size;
    if (size > Most) here = Least + (size - Least) % (PageSize - 4);
    if (here > Most) here = Least;

    std::string row = file.Cut(at, here);
    for (size_t link = at + here; row.size() < size;) {
        link = (file.Number(link, 4) - 1) * PageSize;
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

// Adds the rows of one page.
void Read(const Bytes& file, size_t page, std::map<std::string, std::string>& rows) {
    size_t kind = file.Number(page, 1);
    if (kind != Branch && kind != Leaf) return;
    size_t link = kind == Branch ? 4 : 0;  // bytes by which a branch leads on: in its header, and before each row
    size_t places = page + 8 + link;
    size_t count = std::min(file.Number(page + 3, 2), PageSize / 2);
    for (size_t i = 0; i < count; i++) {
        try {
            rows.insert(TextsOf(Bytes(RowAt(file, page + file.Number(places + 2 * i, 2) + link))));
        } catch (const std::out_of_range&) {  // this row is spoiled, and the next one may be sound
        }
    }
}
}  // namespace

std::map<std::string, std::string> Salvage(const std::string& path) {
    std::map<std::string, std::string> rows;
    Bytes file(ReadFile(path).value_or(""));
    Apply(Bytes(ReadFile(path + "-wal").value_or("")), file);
    for (size_t page = PageSize; page + PageSize <= file.Size(); page += PageSize) Read(file, page, rows);
    return rows;
}
