#include "engine/device/Salvage.h"

#include <fcntl.h>
#include <unistd.h>

#include <cstring>
#include <ranges>
#include <stdexcept>
#include <vector>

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

// All that the disk still gives of a file, with zeros for what it does not.
Bytes ReadWhatIsLeft(const std::string& path) {
    int file = open(path.c_str(), O_RDONLY | O_CLOEXEC);
    off_t size = file < 0 ? 0 : lseek(file, 0, SEEK_END);
    std::string all(size_t(std::max<off_t>(size, 0)), '\0');
    for (size_t at = 0; at < all.size(); at += PageSize)
        (void)!pread(file, &all[at], std::min(PageSize, all.size() - at), off_t(at));
    if (file >= 0) close(file);
    return Bytes(std::move(all));
}

// The sum by which SQLite knows bytes of its log again. It goes on from the sum of what lies before them.
using Sum = std::pair<uint32_t, uint32_t>;
Sum Add(Sum sum, const std::string& bytes) {
    uint32_t words[2];
    for (size_t at = 0; at + sizeof words <= bytes.size(); at += sizeof words) {
        std::memcpy(words, &bytes[at], sizeof words);
        sum.first += words[0] + sum.second;
        sum.second += words[1] + sum.first;
    }
    return sum;
}

Sum SumAt(const Bytes& log, size_t at) { return {log.Number(at, 4), log.Number(at + 4, 4)}; }

// The log begins with a header, without which SQLite takes nothing from it. Then come all pages that were written since
// the file was last brought up to date, each with a header of its own.
constexpr size_t LogHeader = 32, PageHeader = 24;
bool HasSoundHeader(const Bytes& log) { return Add({}, log.Cut(0, 24)) == SumAt(log, 24); }

struct LoggedPage {
    size_t At;       // in the log
    size_t Number;   // in the file, from 1
    bool EndsWrite;  // with it, all is there that was written together
    bool IsSound;    // it is as it was written
};
std::vector<LoggedPage> PagesOf(const Bytes& log) {
    std::vector<LoggedPage> pages;
    if (log.Size() < LogHeader + PageHeader + PageSize) return pages;
    // Behind the last write lie older ones, which bear another mark.
    const std::string mark = log.Cut(HasSoundHeader(log) ? 16 : LogHeader + 8, 8);
    size_t sumBefore = 24;
    for (size_t at = LogHeader; at + PageHeader + PageSize <= log.Size(); at += PageHeader + PageSize) {
        Sum sum = Add(SumAt(log, sumBefore), log.Cut(at, 8) + log.Cut(at + PageHeader, PageSize));
        sumBefore = at + 16;
        bool isSound = log.Cut(at + 8, 8) == mark && sum == SumAt(log, sumBefore);
        pages.push_back({at + PageHeader, log.Number(at, 4), log.Number(at + 4, 4) != 0, isSound});
    }
    return pages;
}

// Lays the sound ones over the file. Returns where, the newest last.
std::vector<size_t> Apply(const Bytes& log, Bytes& file) {
    constexpr size_t MostPages = 1 << 14;  // a spoiled number must not ask for more memory than any profile takes
    std::vector<LoggedPage> unfinished;    // of a write that has not ended yet
    std::vector<size_t> places;
    for (const LoggedPage& logged : PagesOf(log)) {
        if (!logged.IsSound || logged.Number < 1 || logged.Number > MostPages) continue;
        unfinished.push_back(logged);
        if (!logged.EndsWrite) continue;
        for (const LoggedPage& page : std::exchange(unfinished, {})) {
            places.push_back((page.Number - 1) * PageSize);
            file.Put(places.back(), log.Cut(page.At, PageSize));
        }
    }
    return places;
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
    Bytes file = ReadWhatIsLeft(path);
    std::vector<size_t> pages;
    for (size_t page = PageSize; page + PageSize <= file.Size(); page += PageSize) pages.push_back(page);
    std::ranges::copy(Apply(ReadWhatIsLeft(path + "-wal"), file), std::back_inserter(pages));
    // The newest first: of a row that was moved, an older page may still hold what it was.
    std::map<std::string, std::string> rows;
    for (size_t page : std::views::reverse(pages)) Read(file, page, rows);
    return rows;
}

bool HidesWrites(const std::string& path) {
    Bytes log = ReadWhatIsLeft(path);
    if (log.Size() < LogHeader) return false;
    bool isSpoiled = !HasSoundHeader(log), isBehind = isSpoiled;
    for (const LoggedPage& page : PagesOf(log)) {
        if (isBehind && page.IsSound) return true;
        isSpoiled |= !page.IsSound;
        isBehind |= isSpoiled && page.EndsWrite;
    }
    return false;
}
