#pragma once
#include <deque>
#include <stdexcept>

#include "app/GameFolder.h"
#include "engine/base/Fields.h"

// Reads the arguments of the command line from left to right. Throws an exception if an argument is missing or invalid.
class ArgumentReader {
public:
    explicit ArgumentReader(const std::vector<std::string>& arguments)
        : remaining(arguments.begin(), arguments.end()) {}

    bool HasMore() const { return !remaining.empty(); }
    bool HasValue() const { return HasMore() && !remaining.front().starts_with("--"); }
    std::string ReadText() {
        const bool isMissing = !HasValue() || remaining.front().empty();
        if (isMissing) throw std::runtime_error("an argument is missing; see ./play --help");
        return ReadArgument();
    }
    // Reads the next argument, which can be an option or a value.
    std::string ReadArgument() {
        std::string argument = remaining.front();
        remaining.pop_front();
        return argument;
    }
    std::string ReadPath() { return ResolveCommandLinePath(ReadText()); }
    int ReadNumber(int min, int max) {
        const std::string argument = ReadText();
        int number = 0;
        const bool isValid = ReadValue(Value(argument), number) && number >= min && number <= max;
        if (!isValid) throw std::runtime_error(argument + " is not a valid number here");
        return number;
    }

private:
    std::deque<std::string> remaining;
};
