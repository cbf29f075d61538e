#pragma once

// What components can be that are only looked at for a while: fingers reach through their box, and all that it holds.
class SeenOnly {
public:
    virtual ~SeenOnly() = default;
    virtual bool IsSeenOnly() const = 0;
};
