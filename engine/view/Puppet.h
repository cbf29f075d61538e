#pragma once
#include "engine/pictures/Figure.h"
#include "engine/screen/Visual.h"
#include "engine/world/Callback.h"

class Puppet;

// One playing of a move; a routine may wait for its end or for something on the way:
//
//     auto jump = puppet->Play("Skill2");
//     co_await jump.Until("attack");
//     Strike();
//     co_await jump;
class MovePlayback {
public:
    MovePlayback() = default;
    MovePlayback(Ref<Puppet> puppet, long number) : puppet(puppet), number(number) {}
    // Its first end has come, another move has taken its place, or the puppet is gone.
    bool IsDone() const;
    struct Event {
        bool IsDone() const;
        Ref<Puppet> Source;
        long Number;
        std::string Name;
    };
    // The event has come, or the move is over without it.
    Event WaitForEvent(std::string event) const { return {puppet, number, std::move(event)}; }

private:
    Ref<Puppet> puppet;
    long number = 0;
};

// A figure that moves: a few pictures instead of a skeleton. Each move has a length and events; all that hangs on them
// comes in time whether or not anybody looks.
//
//     content    Puppet puppet=Zombie        # mirrored by its scale
//       gun      Image pic=Part/Gun Aim      # parts are objects below it and move with its body
class Puppet : public Visual {
public:
    const Figure* puppet = nullptr;
    float Zoom = 1;       // factor for the figure's size; unlike the object's scale, it only changes what is drawn
    float TimeScale = 1;  // 0: frozen
    ::Color Tint;
    std::string Plays;   // a move with which it starts each time it is switched on
    bool Loops = false;  // and whether that goes on
    FIELDS(puppet, Zoom, TimeScale, Tint, Plays, Loops)
    bool RealTime = false;  // its moves go on while the game stands still, as they do on a screen

    // These hand over the name of the move, or of the event. A move that is replaced never completes.
    Callback<const std::string&> Started;  // inside the call that plays it; after a callback, if one of these plays it
    Callback<const std::string&> EventReached;
    Callback<const std::string&> Completed;  // at every end of a loop, and never in the step in which it was started

    // Starts a move, also the same one again. One that the figure does not know is over on the next step; the log names
    // it once. An empty name stands for none.
    MovePlayback Play(std::string_view move, bool loop = false);
    // What it does, or nothing.
    const std::string& GetMove() const { return name; }
    void Stop() { Play(""); }

    // Puts on another skin; an unknown one is the figure's first.
    void SetSkin(std::string_view skin);
    // Returns the picture of the current skin.
    const Picture& GetPicture() const;
    // Stands still, or wears a colour of somebody else's, until the hold is given back. The colour taken last shows.
    // One can see through who wears a clear one: it fills the lines around him.
    Hold Freeze() { return still.Acquire(); }
    Hold ApplyTint(::Color color);
    // Lights up for a moment and gives way, as under a blow.
    void Flash(float duration = .05f, ::Color color = {});
    // Strikes out once, whatever its move is. That is only seen: the move and its events go on.
    void PlayStrikePose();

    Vec GetPreferredSize(float availableWidth) override;
    void Draw(const Rect& area, bool isGrey) override;
    void DrawShadow(const Rect& area) override;
    // How the parts below it are moved with its body.
    std::optional<Transform> GetChildTransform(const Rect& area) const override;

protected:
    void OnEnable() override;
    void Update() override;

private:
    friend class MovePlayback;
    void Notify(const Callback<const std::string&>& callback, const std::string& name);
    double GetClockTime() const { return GetClockFor(Owner()).Now; }
    Pose GetPose() const;

    // By what part of a move it is ahead of others: a crowd that breathes as one looks dead.
    const float early = float(made++ * 37 % 97) / 97;
    inline static int made = 0;

    std::string name, skin;
    const ::Move* move = nullptr;
    bool loop = false;
    float seconds = 0;
    size_t mark = 0;                   // of the next event
    long number = 0;                   // counts what was played
    long startedAt = 0;                // step
    bool ended = false;                // at least once
    int telling = 0;                   // callbacks that run just now
    std::vector<std::string> waiting;  // starts that are told when they return

    HeldFlag still;
    std::shared_ptr<std::vector<std::pair<long, ::Color>>> worn =
        std::make_shared<std::vector<std::pair<long, ::Color>>>();
    double swungAt = -1;
    double flashEnd = -1;
    ::Color flash;
};

// Turns its object: an arm towards its target. That may be another object, which it then follows.
class Aim : public Component {
public:
    Object* Target = nullptr;
    FIELDS(Target)

    void AimAt(Point position);

protected:
    void LateUpdate() override;
};
