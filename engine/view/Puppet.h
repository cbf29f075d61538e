#pragma once
#include "engine/pictures/Figure.h"
#include "engine/screen/Visual.h"
#include "engine/world/Callback.h"

class Puppet;

// An animation that a puppet plays. Routines can wait for its end or for one of its events:
//
//     auto jump = puppet->Play("Skill2");
//     co_await jump.WaitForEvent("attack");
//     Strike();
//     co_await jump;
class AnimationPlayback {
public:
    AnimationPlayback() = default;
    AnimationPlayback(Ref<Puppet> puppet, long playId) : puppet(puppet), playId(playId) {}
    // Whether the animation has ended, completed its first loop or been replaced. Also returns true if the puppet no
    // longer exists.
    bool IsDone() const;
    struct EventAwaiter {
        bool IsDone() const;
        Ref<Puppet> Source;
        long PlayId;
        std::string Name;
    };
    // Returns an awaitable that is done when the animation reaches this event or ends without it.
    EventAwaiter WaitForEvent(std::string eventName) const { return {puppet, playId, std::move(eventName)}; }

private:
    Ref<Puppet> puppet;
    long playId = 0;
};

// An animated figure. Its animations move, rotate and stretch a single picture. An animation can have events, such as
// "attack" at the moment of a shot. The callback `EventReached` receives them, even while the puppet is not visible.
//
//     content    Puppet puppet=Zombie        # draws the figure Zombie
//       gun      Image pic=Part/Gun Aim      # a child object, which moves with the figure
class Puppet : public Visual {
public:
    const Figure* puppet = nullptr;
    float Zoom = 1;  // factor for the size of the picture, which grows from its feet; does not affect child objects
    float TimeScale = 1;  // speed of the animations; 0 = paused
    ::Color Tint;
    std::string Plays;   // animation that starts each time the puppet is enabled; empty = none
    bool Loops = false;  // whether the animation in `Plays` repeats
    // How much the members of a crowd differ in size and posture. 0 = not at all. If it is not 0, they also wear
    // different clothes: a puppet with the picture Enemy/1 shows Enemy/1, Enemy/1/b or Enemy/1/c. This only affects the
    // picture.
    float Variety = 0;
    bool HasShadow = true;
    FIELDS(puppet, Zoom, TimeScale, Tint, Plays, Loops, Variety, HasShadow)
    bool RealTime = false;    // whether animations continue while the game is paused
    bool HasDarkRim = false;  // whether a thin dark rim replaces the rim of the picture

    // These callbacks receive the name of the animation or event. A replaced animation does not call `Completed`.
    Callback<const std::string&> Started;  // called by Play(), or at the end of the callback that has called Play()
    Callback<const std::string&> EventReached;
    // Called at the end of an animation and after each loop, but not in the step in which the animation has started.
    Callback<const std::string&> Completed;

    // Starts an animation from its beginning. An empty name only stops the current animation. An unknown animation ends
    // in the next step. The first time, an error is logged.
    AnimationPlayback Play(std::string_view animationName) { return Start(animationName, false); }
    // Like Play(), but repeats the animation until another animation starts.
    AnimationPlayback PlayLooping(std::string_view animationName) { return Start(animationName, true); }
    // Returns the name of the current animation, or an empty string if there is none.
    const std::string& GetAnimationName() const { return animationName; }
    void Stop() { Play(""); }

    // Changes the skin. An unknown name selects the default picture.
    void SetSkin(std::string_view skinName);
    // Returns the picture of the current skin.
    const Picture& GetSkinPicture() const;
    // Pauses the current animation until the hold is released.
    ScopedHold PauseAnimation() { return isFrozen.SetTemporarily(); }
    // Colors the figure until the hold is released. If there are several tints, the latest one is visible. A color with
    // an alpha below 1 only colors the rim.
    ScopedHold ApplyTint(::Color color);
    // Makes the figure nearly transparent until the hold is released.
    ScopedHold MakeTransparent() { return isTransparent.SetTemporarily(); }
    // Shows a hit. The figure flashes, and is squashed for a moment. During rapid hits, only the rim of a huge figure
    // flashes.
    void Flash(float duration = .05f, ::Color color = {});
    // Briefly shows a strike with the arm, without interrupting the current animation.
    void PlayStrikePose();
    // Briefly shows the figure in pain. Has no effect shortly after the last time, or if there is
    // no picture for it. The picture Enemy/44/hurt shows the pain of Enemy/44.
    void PlayPainPose();

    Vec GetPreferredSize(float availableWidth) override;
    void Draw(const Rect& area, bool isGrey) override;
    void DrawShadow(const Rect& area) override;
    std::optional<Transform> GetChildTransform(const Rect& area) const override;

protected:
    void OnEnable() override;
    void Update() override;

private:
    AnimationPlayback Start(std::string_view animationName, bool shouldLoop);
    friend class AnimationPlayback;
    void InvokeStartedCallback();
    void LogMissingAnimation() const;
    void InvokeCallback(const Callback<const std::string&>& callback, const std::string& animationOrEventName);
    void FireReachedAnimationEvents();
    void HandleAnimationEnd();
    double GetCurrentTime() const { return GetAnimationTime(Owner()).Now; }
    Pose GetPose() const;
    void AddStrikeMotion(Pose& pose) const;
    void AddPersonalPosture(Pose& pose) const;
    float GetPersonalSize() const;
    const Picture& GetPersonalPicture() const;
    Picture GetPictureInPose(const Pose& pose) const;
    float GetStrengthOfHit() const;
    ::Color GetCurrentFlash() const;
    Vec GetSquashScale() const;
    ::Color GetOverlayColor(const Pose& pose, float figureHeight) const;
    Rect GetFigureArea(const Rect& area) const;
    ::Color GetRimColor(const Pose& pose, float figureHeight) const;
    Pose GetAnimationPose() const;
    // Returns the latest tint of the whole figure, or the latest one that only colors the rim. Returns white if there
    // is none.
    ::Color GetCurrentTint(bool isOnlyOnRim) const;

    // Start offset of looped animations, as a fraction of their length, so that the puppets of a crowd do not move in
    // unison.
    const int number = createdCount++;
    const float phase = float(number * 37 % 97) / 97;
    inline static int createdCount = 0;

    static constexpr double PainDuration = .35, PainInterval = 1.8;  // seconds

    // The picture of the figure and the one that this puppet shows instead.
    mutable Picture commonPicture, personalPicture;

    std::string animationName, skin;
    // Null if there is no animation, or if the figure does not have the animation `animationName`.
    const FigureAnimation* animation = nullptr;
    bool isLooping = false;
    float animationTime = 0;        // seconds since the start of the animation or loop
    size_t nextEvent = 0;           // index of the next event
    long currentPlayId = 0;         // ID of the current animation, which increases with each Play()
    long lastStartStep = 0;         // Time::SimulationStepCount() at the last Play()
    bool wasCompletedOnce = false;  // whether the end of the animation or of its first loop was reached
    int runningCallbacks = 0;
    // Animations that were started by callbacks. `Started` is called for them when the callback has returned.
    std::vector<std::string> unreportedStarts;

    HeldFlag isFrozen, isTransparent;
    struct ActiveTint {
        long Id;
        ::Color Color;
        bool IsOnlyOnRim() const { return Color.A < 1; }
    };
    // The active tints, latest last. The ScopedHold objects that ApplyTint() returns share this list, because they can
    // exist longer than the puppet.
    std::shared_ptr<std::vector<ActiveTint>> tints = std::make_shared<std::vector<ActiveTint>>();
    double strikeTime = -1, painTime = -PainInterval;
    double flashEnd = -1;
    ::Color flashColor;
};

// Rotates its object, such as an arm with a gun, towards a target.
class Aim : public Component {
public:
    Object* Target = nullptr;  // object to follow in each step; optional
    FIELDS(Target)

    void AimAt(Point position);

protected:
    void LateUpdate() override;
};
