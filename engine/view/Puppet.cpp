#include "engine/view/Puppet.h"

#include <cmath>
#include <set>
#include <span>

#include "engine/base/Log.h"
#include "engine/base/Time.h"
#include "engine/pictures/Ghost.h"

COMPONENT(Puppet);
static const bool allowsStyles = SetStyleAccess<Puppet>(ComponentType::StyleAccess::AddsComponent);
COMPONENT(Aim);

namespace {
// Opacity of tints. Huge figures get a weaker tint, because a strong one would hide their details.
constexpr float TintOpacity = .45f, HugeTintOpacity = .2f, HugeHeight = 300;
constexpr double SquashDuration = .08;  // seconds for which a figure stays squashed after a flash
constexpr float SquashFadeTime = .13f;
constexpr float StrikeDuration = .2f, StrikeRotation = 7;  // seconds, degrees
}  // namespace

bool AnimationPlayback::IsDone() const {
    Puppet* player = puppet;
    if (!player) return true;
    bool wasReplaced = player->currentPlayId != playId;
    return wasReplaced || player->hasCompleted;
}

bool AnimationPlayback::EventAwaiter::IsDone() const {
    if (AnimationPlayback(Source, PlayId).IsDone()) return true;
    const FigureAnimation* move = Source->move;
    if (!move) return false;
    const auto reachedEvents = std::span(move->Events).first(Source->nextEvent);
    return std::ranges::find(reachedEvents, Name, &FigureAnimation::TimedEvent::Name) != reachedEvents.end();
}

AnimationPlayback Puppet::Start(std::string_view newMove, bool shouldLoop) {
    moveName = newMove;
    move = puppet && !moveName.empty() ? puppet->FindAnimation(moveName) : nullptr;
    isLooping = shouldLoop;
    moveTime = 0;
    nextEvent = 0;
    hasCompleted = false;
    currentPlayId++;
    startStep = Time::StepCount();
    if (!moveName.empty()) {
        if (!move) ReportMissingMove();
        if (runningCallbacks > 0) pendingStarts.push_back(moveName);
        else InvokeCallback(Started, moveName);
    }
    return {*this, currentPlayId};
}

// Logs each missing move only once.
void Puppet::ReportMissingMove() const {
    static std::set<std::string> reportedMoves;
    bool isNew = reportedMoves.insert(moveName).second;
    const std::string& figureName = puppet ? puppet->Name : Owner().Name;
    if (isNew) LogAssert("A puppet has no move " + moveName + ": " + figureName);
}

void Puppet::InvokeCallback(const Callback<const std::string&>& callback, const std::string& animationOrEventName) {
    runningCallbacks++;
    callback(std::string(animationOrEventName));  // a copy, because the callback can play another move
    runningCallbacks--;
    if (runningCallbacks || pendingStarts.empty()) return;
    std::string startedMove = pendingStarts.front();
    pendingStarts.erase(pendingStarts.begin());
    InvokeCallback(Started, startedMove);
}

void Puppet::OnEnable() {
    if (!Plays.empty()) Start(Plays, Loops);
}

// Covers rounding errors of the elapsed time after many steps.
constexpr float TimeTolerance = 1e-4f;

void Puppet::Update() {
    float clockDelta = RealTime ? Time::Step : GetAnimationClock(Owner()).Delta;
    float delta = clockDelta * (isFrozen ? 0 : TimeScale);
    bool isPlaying = !moveName.empty() && (!hasCompleted || isLooping);
    bool hasJustStarted = startStep == Time::StepCount();
    if (!isPlaying || delta <= 0 || hasJustStarted) return;

    moveTime += delta;
    long playId = currentPlayId;
    ReportReachedEvents();
    bool wasReplaced = currentPlayId != playId;
    if (wasReplaced) return;
    bool hasReachedEnd = !move || moveTime + TimeTolerance >= move->Length;
    if (hasReachedEnd) CompleteMove();
}

// Calls `EventReached` for each event up to the current time. Stops if a callback starts another move.
void Puppet::ReportReachedEvents() {
    long playId = currentPlayId;
    while (currentPlayId == playId && move && nextEvent < move->Events.size()) {
        const FigureAnimation::TimedEvent& event = move->Events[nextEvent];
        if (event.Time > moveTime + TimeTolerance) return;
        nextEvent++;
        InvokeCallback(EventReached, event.Name);
    }
}

// Called at the end of a move and of each loop.
void Puppet::CompleteMove() {
    hasCompleted = true;
    if (isLooping && move) {
        moveTime = std::max(0.f, moveTime - move->Length);
        nextEvent = 0;
    } else {
        isLooping = false;
    }
    InvokeCallback(Completed, moveName);
}

void Puppet::SetSkin(std::string_view newSkin) { skin = newSkin; }

Hold Puppet::ApplyTint(::Color color) {
    static long lastId = 0;
    lastId++;
    tints->push_back({lastId, color});
    return Hold([tints = tints, id = lastId] { std::erase_if(*tints, [id](auto& tint) { return tint.Id == id; }); });
}

void Puppet::Flash(float duration, ::Color color) {
    // During rapid hits, only the first flash is strong, so that the figure stays recognizable.
    constexpr float recoveryTime = .8f, weakFactor = .25f;
    if (GetClockTime() < flashEnd) return;
    bool hasRecovered = GetClockTime() >= flashEnd + recoveryTime;
    flashColor = hasRecovered ? color : color.WithAlpha(color.A * weakFactor);
    flashEnd = GetClockTime() + duration;
}

void Puppet::PlayStrikePose() {
    bool isReady = GetClockTime() > strikeTime + 2 * StrikeDuration;
    if (isReady) strikeTime = GetClockTime();
}

// Returns the pose of the current move, or the idle pose.
Pose Puppet::GetMovePose() const {
    const ::FigureAnimation* shownMove = move ? move : puppet->FindAnimation("Idle");
    if (!shownMove) return {};
    bool isIdle = !move;
    float time = isIdle ? float(std::fmod(GetClockTime(), shownMove->Length)) : moveTime;
    if (isIdle || isLooping) time = std::fmod(time + phase * shownMove->Length, shownMove->Length);
    return shownMove->GetPoseAt(time);
}

// Returns the pose of the current move, combined with a strike and the effect of a hit.
Pose Puppet::GetPose() const {
    Pose pose = GetMovePose();
    float strikeProgress = float(GetClockTime() - strikeTime) / StrikeDuration;
    bool isStriking = strikeProgress >= 0 && strikeProgress < 1;
    if (isStriking) {
        pose.Limbs = Stance::Strikes;
        pose.Turn += StrikeRotation * (1 - strikeProgress);
    }
    float remainingSquashTime = float(flashEnd + SquashDuration - GetClockTime());
    float squash = std::clamp(remainingSquashTime / SquashFadeTime, 0.f, 1.f);
    pose.Stretch = pose.Stretch.ScaledBy({1 + .16f * squash, 1 - .14f * squash});
    return pose;
}

const Picture& Puppet::GetSkinPicture() const {
    auto found = puppet->Skins.find(skin);
    return found == puppet->Skins.end() ? puppet->Body : found->second;
}

Vec Puppet::GetPreferredSize(float) { return puppet ? GetSkinPicture().Size() * puppet->Size * Zoom : Vec(); }

std::optional<Transform> Puppet::GetChildTransform(const Rect& area) const {
    if (!puppet) return std::nullopt;
    Pose pose = GetPose();
    Vec feet{area.Center().X, area.MaxY()};
    Vec feetToCenter{0, -area.H / 2};
    Vec poseOffset{pose.Offset.X * area.H, -(pose.Offset.Y + puppet->Flies) * area.H};
    Transform stretchAtFeet = Transform::Create(Point() + feet + poseOffset, pose.Stretch);
    Transform rotateAroundCenter = Transform::Create(Point() + feetToCenter, {1, 1}, pose.Turn);
    Transform moveCenterToOrigin = Transform::Create(Point() - feet - feetToCenter);
    return stretchAtFeet * rotateAroundCenter * moveCenterToOrigin;
}

void Puppet::DrawShadow(const Rect& area) {
    if (!puppet) return;
    static const Picture shadow = Picture::FindOrUsePlaceholder("Part/Shadow");
    Pose pose = GetPose();
    float heightAboveGround = puppet->Flies + std::max(0.f, pose.Offset.Y);  // as a fraction of the figure's height
    float width = area.W * puppet->Shadow * 2 / (1 + heightAboveGround);
    Point center{area.Center().X + pose.Offset.X * area.H, area.MaxY() - area.H * .04f};
    ::Color tint{1, 1, 1, pose.Alpha * Tint.A};
    shadow.Draw(Rect::FromCenter(center, {width * pose.Stretch.X, width * .5f}), tint);
}

void Puppet::Draw(const Rect& area, bool isGrey) {
    if (!puppet) return;
    const Pose pose = GetPose();
    const ::Color latestTint = GetLatestTint();
    bool isTransparent = latestTint.A < 1;
    bool isTinted = !isTransparent && latestTint != ::Color();
    bool isFlashing = flashEnd > GetClockTime();
    DrawOptions options;
    options.Tint = Tint.WithAlpha(Tint.A * pose.Alpha);
    options.Grey = isGrey;
    options.Flash = isFlashing ? flashColor : pose.Flash;

    Renderer::TransformScope transform(*GetChildTransform(area));
    Picture body = GetPictureInStance(GetSkinPicture(), pose.Limbs);
    if (isTransparent) {  // keeps the outlines visible
        Picture silhouette = MakeSilhouettePicture(body, latestTint.WithAlpha(1));
        silhouette.Draw(area, options);
    }
    options.Tint.A *= latestTint.A;
    float tintOpacity = area.H > HugeHeight ? HugeTintOpacity : TintOpacity;
    if (isTinted && options.Flash.A == 0) options.Flash = latestTint.WithAlpha(tintOpacity);
    body.Draw(area, options);
}

void Aim::AimAt(Point position) {
    const Object* parent = Owner().Parent();
    if (!parent) return;
    Vec targetOffset = parent->ToLocal(position) - Owner().Position;
    Owner().Rotation = targetOffset.AngleDegrees();
}

void Aim::LateUpdate() {
    if (Target) AimAt(Target->WorldPosition());
}
