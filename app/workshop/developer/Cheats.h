#pragma once
#include <functional>
#include <string>
#include <vector>

// A command that developers and test scripts use to change the game's state.
struct Cheat {
    std::string Name;   // name of the button, which scripts also use
    std::string Label;  // label of the button; N = the number that the developer enters
    std::function<void(int enteredNumber)> Run;

    Cheat(std::string name, std::string label, void (*run)(int enteredNumber))
        : Name(std::move(name)), Label(std::move(label)), Run(run) {}
    // Creates a cheat that needs no number.
    Cheat(std::string name, std::string label, void (*run)())
        : Name(std::move(name)), Label(std::move(label)), Run([run](int) { run(); }) {}
};

// The cheats of a screen. They are available, and may only run, while the screen is open.
struct CheatGroup {
    bool (*IsScreenOpen)();
    std::vector<Cheat> Cheats;
};
extern const CheatGroup MenuCheats, DiamondBarCheats, WheelOfFortuneCheats, LuckySpinCheats, DuelCheats;

// Returns the cheats of all open screens, in the order in which the developer panel shows them.
std::vector<const Cheat*> GetAvailableCheats();
// Runs the cheat and saves the changes. Returns false if no available cheat has this name.
bool RunCheat(const std::string& name, int enteredNumber);
