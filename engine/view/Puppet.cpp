#include "engine/view/Puppet.h"

#include <cmath>
#include <set>

#include "engine/base/Log.h"
#include "engine/base/Time.h"
#include "engine/pictures/Ghost.h"

COMPONENT(Puppet)
static const bool allowsStyles = SetStyleAccess<Puppet>(ComponentType::StyleAccess::AddsComponent);
COMPONENT(Aim)

namespace {
// Opacity of tints. Huge figures get a weaker tint, because a strong one would hide their details.
constexpr float TintOpacity = .45f, HugeTintOpacity = .2f, HugeHeight = 300;
constexpr double SquashDuration = .08;  // seconds for which a figure stays squashed after a flash
constexpr float SquashFadeTime = .13f;
constexpr float StrikeDuration = .2f, StrikeRotation = 7;  // seconds, degrees
}  // namespace

bool AnimationPlayback::IsDone() const {
    Puppet* p = puppet;
    return !p || p->currentPlayId != playId || p->hasCompleted;
}
bool AnimationPlayback::EventAwaiter::IsDone() const {
    if (AnimationPlayback(Source, PlayId).IsDone()) return true;
    const FigureAnimation* move = Source->move;
    return move && std::any_of(move->Marks.begin(), move->Marks.begin() + long(Source->nextMark),
                               [this](const FigureAnimation::Mark& mark) { return mark.Event == Name; });
}

AnimationPlayback Puppet::Start(std::string_view newMove, bool shouldLoop) {
    moveName = newMove;
    move = puppet && !moveName.empty() ? puppet->FindAnimation(moveName) : nullptr;
    isLooping = shouldLoop;
    moveTime = 0;
    nextMark = 0;
    hasCompleted = false;
    currentPlayId++;
    startStep = Time::StepCount();
    if (moveName.empty()) return {*this, currentPlayId};
    static std::set<std::string> reportedMoves;
    if (!move && reportedMoves.insert(moveName).second)
        LogAssert("A puppet has no move " + moveName + ": " + (puppet ? puppet->Name : Owner().Name));
    if (runningCallbacks) pendingStarts.push_back(moveName);
    else InvokeCallback(Started, moveName);
    return {*this, currentPlayId};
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

void Puppet::Update() {
    float clockDelta = RealTime ? Time::Step : GetAnimationClock(Owner()).Delta;
    float delta = clockDelta * (isFrozen ? 0 : TimeScale);
    bool isPlaying = !moveName.empty() && (!hasCompleted || isLooping);
    if (!isPlaying || delta <= 0 || startStep == Time::StepCount()) return;
    constexpr float tolerance = 1e-4f;  // covers rounding errors after many steps
    moveTime += delta;
    long playId = currentPlayId;
    while (move && nextMark < move->Marks.size() && move->Marks[nextMark].Time <= moveTime + tolerance) {
        InvokeCallback(EventReached, move->Marks[nextMark++].Event);
        bool wasReplaced = currentPlayId != playId;
        if (wasReplaced) return;
    }
    if (move && moveTime + tolerance < move->Length) return;
    hasCompleted = true;
    if (isLooping && move) {
        moveTime = std::max(0.f, moveTime - move->Length);
        nextMark = 0;
    } else {
        isLooping = false;
    }
    InvokeCallback(Completed, moveName);
}

void Puppet::SetSkin(std::string_view newSkin) { skin = newSkin; }

Hold Puppet::ApplyTint(::Color color) {
    static long lastId = 0;
    tints->push_back({++lastId, color});
    return Hold([tints = tints, id = lastId] { std::erase_if(*tints, [&](auto& tint) { return tint.first == id; }); });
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

Pose Puppet::GetPose() const {
    const ::FigureAnimation* shownMove = move ? move : puppet->FindAnimation("Idle");
    if (!shownMove) return {};
    bool isIdle = !move;
    float time = isIdle ? float(std::fmod(GetClockTime(), shownMove->Length)) : moveTime;
    if (isIdle || isLooping) time = std::fmod(time + phase * shownMove->Length, shownMove->Length);
    Pose pose = shownMove->GetPoseAt(time);

    float strikeProgress = float(GetClockTime() - strikeTime) / StrikeDuration;
    if (strikeProgress >= 0 && strikeProgress < 1) {
        pose.Limbs = Stance::Strikes;
        pose.Turn += StrikeRotation * (1 - strikeProgress);
    }
    float squash = std::clamp(float(flashEnd + SquashDuration - GetClockTime()) / SquashFadeTime, 0.f, 1.f);
    pose.Stretch = pose.Stretch.ScaledBy({1 + .16f * squash, 1 - .14f * squash});
    return pose;
}

const Picture& Puppet::GetSkinPicture() const {
    auto found = puppet->Skins.find(skin);
    return found == puppet->Skins.end() ? puppet->Body : found->second;
}

Vec Puppet::GetPreferredSize(float) { return puppet ? GetSkinPicture().Size() * puppet->Size * Zoom : Vec(); }

std::optional<Transform> Puppet::GetChildTransform(const Rect& area) const {
    if (!puppet) return {};
    Pose pose = GetPose();
    Vec feet{area.Center().X, area.MaxY()}, center{0, -area.H / 2};
    Vec offset{pose.Offset.X * area.H, -(pose.Offset.Y + puppet->Flies) * area.H};
    // The figure is stretched relative to its feet, and rotated around its center.
    return Transform::Create(Point() + feet + offset, pose.Stretch) *
           Transform::Create(Point() + center, {1, 1}, pose.Turn) * Transform::Create(Point() - feet - center);
}

void Puppet::DrawShadow(const Rect& area) {
    if (!puppet) return;
    static const Picture shadow = Picture::FindOrUsePlaceholder("Part/Shadow");
    Pose pose = GetPose();
    float height = puppet->Flies + std::max(0.f, pose.Offset.Y);
    float width = area.W * puppet->Shadow * 2 / (1 + height);
    Point center{area.Center().X + pose.Offset.X * area.H, area.MaxY() - area.H * .04f};
    shadow.Draw(Rect::FromCenter(center, {width * pose.Stretch.X, width * .5f}), ::Color{1, 1, 1, pose.Alpha * Tint.A});
}

void Puppet::Draw(const Rect& area, bool isGrey) {
    if (!puppet) return;
    Pose pose = GetPose();
    DrawOptions options;
    options.Tint = Tint;
    options.Tint.A *= pose.Alpha;
    options.Grey = isGrey;
    options.Flash = flashEnd > GetClockTime() ? flashColor : pose.Flash;

    Renderer::TransformScope transform(*GetChildTransform(area));
    Picture body = GetPictureInStance(GetSkinPicture(), pose.Limbs);
    ::Color tint = tints->empty() ? ::Color() : tints->back().second;
    bool isTransparent = tint.A < 1;
    if (isTransparent)
        MakeSilhouettePicture(body, tint.WithAlpha(1)).Draw(area, options);  // keeps the outlines visible
    options.Tint.A *= tint.A;
    bool isTinted = !isTransparent && tint != ::Color();
    if (isTinted && options.Flash.A == 0)
        options.Flash = tint.WithAlpha(area.H > HugeHeight ? HugeTintOpacity : TintOpacity);
    body.Draw(area, options);
}

void Aim::AimAt(Point position) {
    if (Object* parent = Owner().Parent())
        Owner().Rotation = (parent->ToLocal(position) - Owner().Position).AngleDegrees();
}

void Aim::LateUpdate() {
    if (Target) AimAt(Target->WorldPosition());
}
