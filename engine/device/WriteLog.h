#pragma once
#include <map>
#include <string>
#include <vector>

// Bytes of a page of our SQLite files.
constexpr size_t PageSize = 4096;

// The log beside an SQLite file: all that was written since the file was last brought up to date. SQLite takes nothing
// from it from a spoiled write on, and says nothing; here each page is judged by itself.
class WriteLog {
public:
    // What was written together.
    struct Write {
        std::map<size_t, std::string> Pages;  // by their place in the file: those that are as they were written
        bool IsWhole = true;                  // none of them is spoiled
    };

    explicit WriteLog(const std::string& path);

    // The oldest first. One that the game was killed in is none.
    const std::vector<Write>& Writes() const { return writes; }
    // Whether SQLite would leave out writes that had been finished.
    bool IsSpoiled() const;

private:
    std::vector<Write> writes;
    bool hasHeader = false;
};
