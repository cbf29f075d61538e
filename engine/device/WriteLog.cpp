#include "engine/device/WriteLog.h"

#include <algorithm>
#include <cstring>

#include "engine/device/Bytes.h"

// How SQLite lays it out: https://www.sqlite.org/fileformat2.html#walformat
namespace {
constexpr size_t HeaderSize = 32, PageHeaderSize = 24;

// Two numbers that stand together: the log's mark, and the sum by which bytes are known again.
using Pair = std::pair<uint32_t, uint32_t>;
Pair PairAt(const Bytes& log, size_t at) { return {log.Number(at, 4), log.Number(at + 4, 4)}; }

// The sum goes on from that of what lies before these bytes.
Pair Add(Pair sum, const std::string& bytes) {
    uint32_t words[2];
    for (size_t at = 0; at + sizeof words <= bytes.size(); at += sizeof words) {
        std::memcpy(words, &bytes[at], sizeof words);
        sum.first += words[0] + sum.second;
        sum.second += words[1] + sum.first;
    }
    return sum;
}

bool HasSoundHeader(const Bytes& log) {
    constexpr uint64_t Beginning = 0x377f0682;  // zeros have a right sum too
    return log.Number(0, 4) == Beginning && Add({}, log.Cut(0, 24)) == PairAt(log, 24);
}

// Each time the log begins anew, the first half of its mark grows by one.
bool IsOlder(Pair mark, Pair than) { return than.first - mark.first - 1 < 1000; }
}  // namespace

WriteLog::WriteLog(const std::string& path) {
    const Bytes log = Bytes::OfFile(path);
    if (log.Size() < HeaderSize) return;
    hasHeader = HasSoundHeader(log);
    // All pages bear the mark that stands in the header; without that, the first one tells whose sum is right.
    Pair mark = hasHeader ? PairAt(log, 16) : Pair();
    Pair before = PairAt(log, 24);
    Write write;
    for (size_t at = HeaderSize; at + PageHeaderSize + PageSize <= log.Size(); at += PageHeaderSize + PageSize) {
        size_t number = log.Number(at, 4);  // of the page, from 1
        bool endsWrite = log.Number(at + 4, 4) != 0;
        Pair ownMark = PairAt(log, at + 8), sum = PairAt(log, at + 16);
        std::string page = log.Cut(at + PageHeaderSize, PageSize);
        bool isRight = number > 0 && Add(before, log.Cut(at, 8) + page) == sum;
        before = sum;
        if (mark == Pair() && isRight) mark = ownMark;
        bool isEnd = !isRight && IsOlder(ownMark, mark);  // behind the last write lie pages of an earlier log
        if (isEnd) break;

        if (isRight && ownMark == mark) write.Pages[(number - 1) * PageSize] = std::move(page);
        else write.IsWhole = false;
        if (endsWrite) writes.push_back(std::exchange(write, {}));
    }
    bool wasKilledInLast = !writes.empty() && !writes.back().IsWhole;
    if (wasKilledInLast) writes.pop_back();
}

bool WriteLog::IsSpoiled() const {
    return !writes.empty() && !(hasHeader && std::ranges::all_of(writes, &Write::IsWhole));
}
