#include "engine/view/Puppet.h"

#include <cmath>
#include <set>
#include <span>

#include "engine/base/Log.h"
#include "engine/base/Time.h"
#include "engine/view/GroundLiquid.h"

COMPONENT(Puppet);
STYLE_ACCESS(Puppet, AddsComponent);
COMPONENT(Aim);

namespace {
constexpr float TintOpacity = .45f;
// Higher figures keep their own colors, except for a short flash when they are hit. Tints and warnings only color their
// rim.
constexpr float HugeHeight = 300;
constexpr float StrikeDuration = .2f, StrikeRotation = 7;  // seconds, degrees

// Whether the figure warns of an attack. Animations flash in a color only to warn, and in white for all other reasons.
bool IsWarning(const Pose& pose) { return pose.Flash.A > 0 && pose.Flash.WithAlpha(1) != Color(); }
}  // namespace

bool AnimationPlayback::IsDone() const {
    Puppet* player = puppet;
    if (!player) return true;
    bool wasReplaced = player->currentPlayId != playId;
    return wasReplaced || player->wasCompletedOnce;
}

bool AnimationPlayback::EventAwaiter::IsDone() const {
    if (AnimationPlayback(Source, PlayId).IsDone()) return true;
    const FigureAnimation* animation = Source->animation;
    if (!animation) return false;
    const auto reachedEvents = std::span(animation->Events).first(Source->nextEvent);
    return std::ranges::find(reachedEvents, Name, &FigureAnimation::TimedEvent::Name) != reachedEvents.end();
}

AnimationPlayback Puppet::Start(std::string_view newAnimation, bool shouldLoop) {
    const Figure* figure = puppet;
    animationName = newAnimation;
    const bool onlyStops = animationName.empty();
    animation = figure && !onlyStops ? figure->FindAnimation(animationName) : nullptr;
    isLooping = shouldLoop && animation;
    animationTime = 0;
    nextEvent = 0;
    wasCompletedOnce = false;
    currentPlayId++;
    lastStartStep = Time::SimulationStepCount();
    if (!onlyStops) {
        const bool endsInNextStep = !animation;
        if (endsInNextStep) LogMissingAnimation();
        InvokeStartedCallback();
    }
    return {*this, currentPlayId};
}

// Calls `Started`. If another callback of this puppet is running, the call is postponed until that callback returns.
void Puppet::InvokeStartedCallback() {
    const bool isInsideCallback = runningCallbacks > 0;
    if (isInsideCallback) unreportedStarts.push_back(animationName);
    else InvokeCallback(Started, animationName);
}

// Logs each missing animation only once.
void Puppet::LogMissingAnimation() const {
    static std::set<std::string> reportedAnimations;
    bool isNew = reportedAnimations.insert(animationName).second;
    const std::string& figureName = puppet ? puppet->Name : Owner().Name;
    if (isNew) LogFailedAssertion("A puppet has no animation " + animationName + ": " + figureName);
}

void Puppet::InvokeCallback(const Callback<const std::string&>& callback, const std::string& animationOrEventName) {
    runningCallbacks++;
    callback(std::string(animationOrEventName));  // a copy, because the callback can play another animation
    runningCallbacks--;
    if (runningCallbacks > 0 || unreportedStarts.empty()) return;
    const std::string startedAnimation = unreportedStarts.front();
    unreportedStarts.erase(unreportedStarts.begin());
    InvokeCallback(Started, startedAnimation);
}

void Puppet::OnEnable() {
    if (!Plays.empty()) Start(Plays, Loops);
}

// Covers rounding errors of the elapsed time after many steps.
constexpr float TimeTolerance = 1e-4f;

void Puppet::Update() {
    const float clockDelta = RealTime ? Time::Step : GetAnimationTime(Owner()).Delta;
    const float elapsedTime = clockDelta * (isFrozen ? 0 : TimeScale);
    const bool isPlaying = !animationName.empty() && (isLooping || !wasCompletedOnce);
    const bool wasStartedInThisStep = lastStartStep == Time::SimulationStepCount();
    if (!isPlaying || elapsedTime <= 0 || wasStartedInThisStep) return;

    animationTime += elapsedTime;
    const long playId = currentPlayId;
    FireReachedAnimationEvents();
    const bool wasReplaced = currentPlayId != playId;
    if (wasReplaced) return;
    const bool isMissing = !animation;
    const bool hasReachedEnd = isMissing || animationTime + TimeTolerance >= animation->Length;
    if (hasReachedEnd) HandleAnimationEnd();
}

// Calls `EventReached` for each event up to the current time. Stops if a callback starts another animation.
void Puppet::FireReachedAnimationEvents() {
    long playId = currentPlayId;
    while (currentPlayId == playId && animation && nextEvent < animation->Events.size()) {
        const FigureAnimation::TimedEvent& event = animation->Events[nextEvent];
        if (event.Time > animationTime + TimeTolerance) return;
        nextEvent++;
        InvokeCallback(EventReached, event.Name);
    }
}

// Called at the end of an animation and of each loop.
void Puppet::HandleAnimationEnd() {
    wasCompletedOnce = true;
    if (isLooping) {
        animationTime = std::max(0.f, animationTime - animation->Length);
        nextEvent = 0;
    }
    InvokeCallback(Completed, animationName);
}

void Puppet::SetSkin(std::string_view newSkin) { skin = newSkin; }

ScopedHold Puppet::ApplyTint(::Color color) {
    static long lastId = 0;
    lastId++;
    tints->push_back({lastId, color});
    return ScopedHold(
        [tints = tints, id = lastId] { std::erase_if(*tints, [id](auto& tint) { return tint.Id == id; }); });
}

void Puppet::Flash(float duration, ::Color color) {
    // During rapid hits, only the first flash is strong, so that the figure stays recognizable.
    constexpr float recoveryTime = .4f, strongFactor = .85f, weakFactor = .35f;
    if (GetCurrentTime() < flashEnd) return;
    bool hasRecovered = GetCurrentTime() >= flashEnd + recoveryTime;
    flashColor = color.WithAlpha(color.A * (hasRecovered ? strongFactor : weakFactor));
    flashEnd = GetCurrentTime() + duration;
}

void Puppet::PlayStrikePose() {
    bool isReady = GetCurrentTime() > strikeTime + 2 * StrikeDuration;
    if (isReady) strikeTime = GetCurrentTime();
}

void Puppet::PlayPainPose() {
    const bool isReady = GetCurrentTime() > painTime + PainInterval;
    if (isReady) painTime = GetCurrentTime();
}

// Returns the picture of the current skin in this pose. A figure in pain drops its arms and squeezes its eyes shut,
// unless it is about to attack.
Picture Puppet::GetPictureInPose(const Pose& pose) const {
    const Picture& picture = GetSkinPicture();
    const bool isAttacking = pose.Limbs == LimbPosition::WindsUp || pose.Limbs == LimbPosition::Strikes;
    const bool isInPain = !isAttacking && GetCurrentTime() < painTime + PainDuration;
    if (const Picture painedPicture = isInPain ? Picture::Find(picture.Name() + "/hurt") : Picture())
        return painedPicture;
    return GetPictureWithLimbPosition(HasDarkRim ? GetPictureWithDarkRim(picture) : picture, pose.Limbs);
}

// Returns the pose of the current animation, or the idle pose.
Pose Puppet::GetAnimationPose() const {
    const ::FigureAnimation* shownAnimation = animation ? animation : puppet->FindAnimation("Idle");
    if (!shownAnimation) return {};
    bool isIdle = !animation;
    float time = isIdle ? float(std::fmod(GetCurrentTime(), shownAnimation->Length)) : animationTime;
    if (isIdle || isLooping) time = std::fmod(time + phase * shownAnimation->Length, shownAnimation->Length);
    return shownAnimation->GetPoseAt(time);
}

// Returns 1 while the figure flashes because of a hit. Afterwards, the strength falls to 0.
float Puppet::GetStrengthOfHit() const {
    constexpr double fadeDuration = .13;  // seconds
    return float(std::clamp((flashEnd + fadeDuration - GetCurrentTime()) / fadeDuration, 0., 1.));
}

// Returns the color of the last hit. It gets transparent after the hit.
::Color Puppet::GetCurrentFlash() const { return flashColor.WithAlpha(flashColor.A * GetStrengthOfHit()); }

// Returns the pose of the current animation, combined with a strike and the effect of a hit.
Pose Puppet::GetPose() const {
    Pose pose = GetAnimationPose();
    AddStrikeMotion(pose);
    if (Variety > 0) AddPersonalPosture(pose);
    pose.Stretch = pose.Stretch.ScaledBy(GetSquashScale());
    constexpr float recoil = .12f;  // fraction of the figure's height
    pose.Offset.X -= recoil * GetCurrentFlash().A;
    return pose;
}

// Returns the size of a member of a crowd. The members of a kind differ less than the kinds, so that players recognize
// strong enemies.
float Puppet::GetPersonalSize() const {
    constexpr float sizeRange = 2.5f;  // difference between the largest and the smallest member at a variety of 1
    return 1 + sizeRange * Variety * (phase - .5f);
}

// Makes a member of a crowd larger or smaller, slimmer or stouter than the others, and lets it lean forward.
void Puppet::AddPersonalPosture(Pose& pose) const {
    constexpr float forwardLean = 45, maxLeanChange = 40;  // degrees at a variety of 1
    const float build = float(number % 5) / 2 - 1;         // -1 to 1
    constexpr float maxBuildChange = .7f;
    const float size = GetPersonalSize(), buildChange = Variety * build * maxBuildChange;
    pose.Stretch = pose.Stretch.ScaledBy({size + buildChange, size - buildChange});
    pose.Turn += Variety * (forwardLean + maxLeanChange * (float(number % 7) / 3 - 1));
}

const Picture& Puppet::GetPersonalPicture() const {
    if (commonPicture == puppet->Body) return personalPicture;
    static constexpr std::string_view suffixes[] = {"", "/b", "/c"};
    commonPicture = puppet->Body;
    personalPicture = Picture::Find(commonPicture.Name() + std::string(suffixes[number % std::size(suffixes)]));
    if (!personalPicture) personalPicture = commonPicture;
    return personalPicture;
}

void Puppet::AddStrikeMotion(Pose& pose) const {
    const float progress = float(GetCurrentTime() - strikeTime) / StrikeDuration;
    const bool isStriking = progress >= 0 && progress < 1;
    if (!isStriking) return;
    pose.Limbs = LimbPosition::Strikes;
    pose.Turn += StrikeRotation * (1 - progress);
}

// Returns the scale of a figure that was hit. The hit squashes the figure while the figure flashes and shortly after.
Vec Puppet::GetSquashScale() const {
    constexpr float maxWidening = .16f, maxFlattening = .14f;
    const float strength = GetStrengthOfHit();
    return {1 + maxWidening * strength, 1 - maxFlattening * strength};
}

const Picture& Puppet::GetSkinPicture() const {
    auto found = puppet->Skins.find(skin);
    if (found != puppet->Skins.end()) return found->second;
    return Variety > 0 ? GetPersonalPicture() : puppet->Body;
}

Vec Puppet::GetPreferredSize(float) { return puppet ? GetSkinPicture().Size() * puppet->Size : Vec(); }

std::optional<Transform> Puppet::GetChildTransform(const Rect& area) const {
    const Figure* figure = puppet;
    if (!figure) return std::nullopt;
    const Pose pose = GetPose();
    const float flyingHeight = figure->Flies;  // lengths of poses are fractions of the figure's height
    const Vec poseOffset{pose.Offset.X * area.H, -(pose.Offset.Y + flyingHeight) * area.H};
    const Point feet{area.Center().X, area.MaxY()};
    const Vec feetToCenter{0, -area.H / 2};
    const Point center = feet + feetToCenter;

    // The figure is rotated around its center, and stretched from its feet.
    const Transform moveCenterToOrigin{.Origin = Point() - center.ToVec()};
    const Transform rotate = Transform::Create({}, {1, 1}, pose.Turn);
    const Transform moveFeetToOrigin{.Origin = Point() + feetToCenter};
    const Transform stretch = Transform::Create({}, pose.Stretch);
    const Transform moveFeetToPosition{.Origin = feet + poseOffset};
    return moveFeetToPosition * stretch * moveFeetToOrigin * rotate * moveCenterToOrigin;  // applied right to left
}

// Returns the area in which the figure is drawn. `Zoom` enlarges the figure from its feet.
Rect Puppet::GetFigureArea(const Rect& area) const {
    const Vec size = area.Size() * Zoom;
    return {area.Center().X - size.X / 2, area.MaxY() - size.Y, size.X, size.Y};
}

namespace {
constexpr float DistanceAboveFeet = .04f;  // from the shadow to the lower border, as a fraction of the figure's height

// Returns the color of the liquid in which a figure stands, or nullopt if there is none.
std::optional<Color> FindLiquidAroundFeet(const Figure& figure, const Rect& area) {
    if (figure.Flies > 0) return {};
    const Point feet{area.Center().X, area.MaxY() - area.H * DistanceAboveFeet};
    const Vec toSide{area.W * figure.Shadow, 0};
    const std::optional<Color> liquid = FindLiquidAt(feet);
    // On the bank, ripples would cover dry ground.
    return liquid && FindLiquidAt(feet - toSide) && FindLiquidAt(feet + toSide) ? liquid : std::nullopt;
}

// Draws two ripples around the feet of a figure. Both grow. At the end of `progress`, which is between 0 and 1, the
// inner one has taken the place of the outer one, which has disappeared.
void DrawRipples(Point feet, float shadowWidth, float progress, float opacity) {
    static const Picture ripple = Picture::FindOrUsePlaceholder("Part/Ripple");
    constexpr float relativeWidth = 1.15f, growth = 1.4f, innerOpacity = .7f, outerOpacity = .4f;
    const Vec proportions = ripple.Size() / ripple.Size().X;
    const float innerWidth = shadowWidth * relativeWidth * Lerp(1, growth, progress);
    auto draw = [&](float width, float ownOpacity) {
        ripple.Draw(Rect::FromCenter(feet, proportions * width), Color{1, 1, 1, ownOpacity * opacity});
    };
    draw(innerWidth, Lerp(innerOpacity, outerOpacity, progress));
    draw(innerWidth * growth, Lerp(outerOpacity, 0, progress));
}

// Draws a ripple, and sparks and a little smoke, which rise at both sides of a figure in lava. `progress` is between 0
// and 1.
void DrawSparks(Point feet, float shadowWidth, float progress, float opacity) {
    static const Picture ripple = Picture::FindOrUsePlaceholder("Part/HotRipple");
    static const Picture spark = Picture::FindOrUsePlaceholder("Part/Ember");
    static const Picture smoke = Picture::FindOrUsePlaceholder("Part/Puff");
    constexpr float positions[] = {-.75f, .6f, -.4f, .85f};  // as fractions of the shadow's width
    constexpr float sparkHeight = 1.2f, sparkSize = .36f, smokeHeight = 1.3f, smokeSize = 1, smokePosition = .8f;
    constexpr Color smokeColor{.42f, .33f, .4f, .9f};
    constexpr float rippleWidth = 1.25f, rippleGrowth = .15f;
    const Vec rippleSize = ripple.Size() * (shadowWidth / ripple.Size().X * (rippleWidth + rippleGrowth * progress));
    ripple.Draw(Rect::FromCenter(feet, rippleSize), Color{1, 1, 1, opacity});
    const Point smokeCenter = feet + Vec{smokePosition, -smokeHeight * progress} * shadowWidth;
    const Vec smokeArea = Vec{1, 1} * (shadowWidth * smokeSize * (.5f + progress / 2));
    smoke.Draw(Rect::FromCenter(smokeCenter, smokeArea), smokeColor.WithAlpha(smokeColor.A * (1 - progress) * opacity));
    float age = progress;
    for (float position : positions) {
        const Point center = feet + Vec{position, -sparkHeight * age} * shadowWidth;
        const Vec size = Vec{1, 1} * (shadowWidth * sparkSize * (1 - age));
        spark.Draw(Rect::FromCenter(center, size), Color{1, 1, 1, opacity});
        age = std::fmod(age + 1.f / std::size(positions), 1.f);
    }
}

// Hides the lowest part of a figure in a liquid.
void CoverFeet(const Figure& figure, const Rect& area, Color liquid) {
    static const Picture surface = Picture::FindOrUsePlaceholder("Part/Liquid");
    constexpr float opacity = .9f, relativeWidth = .9f;
    const Vec size = surface.Size() * (area.W * figure.Shadow * 2 * relativeWidth / surface.Size().X);
    surface.Draw(Rect::FromCenter({area.Center().X, area.MaxY()}, size), liquid.WithAlpha(liquid.A * opacity));
}
}  // namespace

void Puppet::DrawShadow(const Rect& ownArea) {
    if (!puppet || !HasShadow) return;
    const Rect area = GetFigureArea(ownArea);
    static const Picture shadow = Picture::FindOrUsePlaceholder("Part/Shadow");
    constexpr float flatness = .36f;  // height of the shadow, as a fraction of its width
    const Pose pose = GetPose();
    const float flyingHeight = puppet->Flies, relativeShadowRadius = puppet->Shadow;
    const float heightAboveGround = flyingHeight + std::max(0.f, pose.Offset.Y);  // as a fraction of the height
    const float width = area.W * relativeShadowRadius * 2 / (1 + heightAboveGround);
    const Point center{area.Center().X + pose.Offset.X * area.H, area.MaxY() - area.H * DistanceAboveFeet};
    const float opacity = pose.Alpha * Tint.A;
    if (const std::optional<::Color> liquid = FindLiquidAroundFeet(*puppet, area)) {
        constexpr double rippleDuration = 1.6;  // seconds
        const double ripples = GetCurrentTime() / rippleDuration + phase;
        const auto draw = IsLava(*liquid) ? DrawSparks : DrawRipples;
        draw(center, width, float(ripples - std::floor(ripples)), opacity);
        return;
    }
    const ::Color tint{1, 1, 1, opacity};
    shadow.Draw(Rect::FromCenter(center, {width * pose.Stretch.X, width * flatness}), tint);
}

::Color Puppet::GetCurrentTint(bool isOnlyOnRim) const {
    const auto latestFirst = *tints | std::views::reverse;
    const auto tint = std::ranges::find(latestFirst, isOnlyOnRim, &ActiveTint::IsOnlyOnRim);
    return tint == latestFirst.end() ? ::Color() : tint->Color;
}

// Returns the color that is drawn over the figure: a flash or, without a flash, the current tint. Alpha is the
// intensity.
::Color Puppet::GetOverlayColor(const Pose& pose, float figureHeight) const {
    const bool isHuge = figureHeight > HugeHeight;
    // Intensity below which the usual color is visible again. During rapid hits, only the first flash of a huge figure
    // is stronger.
    const float minFlash = isHuge ? .3f : .1f;
    if (const ::Color flash = GetCurrentFlash(); flash.A > minFlash) return flash;
    const ::Color poseFlash = isHuge || IsWarning(pose) ? ::Color(1, 1, 1, 0) : pose.Flash;
    const ::Color tint = GetCurrentTint(/*isOnlyOnRim=*/false);
    const bool isTinted = tint != ::Color();
    return isTinted && poseFlash.A == 0 ? tint.WithAlpha(TintOpacity) : poseFlash;
}

// Returns the color of the rim. Alpha is the intensity, and 0 means that the figure keeps its own rim.
::Color Puppet::GetRimColor(const Pose& pose, float figureHeight) const {
    constexpr float flashIntensity = 2.2f;
    const bool isHuge = figureHeight > HugeHeight;
    const ::Color tint = GetCurrentTint(/*isOnlyOnRim=*/true);
    if (isHuge && pose.Flash.A != 0) return pose.Flash.WithAlpha(std::min(1.f, pose.Flash.A * flashIntensity));
    const ::Color flash = GetCurrentFlash();
    if (isHuge && flash.A > 0) return flash.WithAlpha(std::min(1.f, flash.A * flashIntensity));
    return tint.WithAlpha(tint.A < 1 ? 1 : 0);
}

// Draws a rim around a picture, which has to be drawn afterwards.
static void DrawRim(const Picture& picture, const Rect& area, Color color, float widthFactor = 1) {
    constexpr float minWidth = 4, relativeWidth = .012f;  // in pixels, as a fraction of the picture's height
    const float width = std::max(minWidth, area.H * relativeWidth) * widthFactor;
    DrawOptions silhouette;
    silhouette.Flash = color.WithAlpha(1);
    silhouette.Tint.A = color.A;
    for (const Vec direction : {Vec{-1, -1}, Vec{1, -1}, Vec{1, 1}, Vec{-1, 1}})
        picture.Draw(area.Translated(direction * width), silhouette);
}

// Draws a wide red and white rim, which players notice even in a crowd.
static void DrawWarningRim(const Picture& picture, const Rect& area, float opacity) {
    constexpr Color red{1, .16f, .08f}, white;
    constexpr float redWidth = 2.4f, whiteWidth = 1.1f;  // factors for the usual width
    DrawRim(picture, area, red.WithAlpha(opacity), redWidth);
    DrawRim(picture, area, white.WithAlpha(opacity), whiteWidth);
}

// Draws a silhouette behind a transparent figure, which keeps the figure visible in a crowd.
static void DrawLightSilhouette(const Picture& picture, const Rect& area, float opacity) {
    constexpr float maxOpacity = .75f;
    DrawRim(picture, area, {1, 1, 1, maxOpacity * opacity});
}

void Puppet::Draw(const Rect& ownArea, bool isGrey) {
    const Rect area = GetFigureArea(ownArea);
    const std::optional<Transform> poseTransform = GetChildTransform(area);
    const bool hasFigure = poseTransform.has_value();
    if (!hasFigure) return;
    const Pose pose = GetPose();
    DrawOptions options;
    const float opacity = Tint.A * pose.Alpha;
    constexpr float transparentOpacity = .2f;
    options.Tint = Tint.WithAlpha(isTransparent ? opacity * transparentOpacity : opacity);
    options.Grey = isGrey;
    options.Flash = GetOverlayColor(pose, area.H);

    {
        Renderer::TransformScope transform(*poseTransform);
        const Picture body = GetPictureInPose(pose);
        const bool isHuge = area.H > HugeHeight;
        if (IsWarning(pose) && !isHuge && !HasDarkRim) DrawWarningRim(body, area, options.Tint.A);
        else if (isTransparent) DrawLightSilhouette(body, area, opacity);
        else if (const ::Color rimColor = GetRimColor(pose, area.H); rimColor.A > 0)
            DrawRim(body, area, rimColor.WithAlpha(rimColor.A * options.Tint.A));
        body.Draw(area, options);
    }
    if (const auto liquid = FindLiquidAroundFeet(*puppet, area))
        CoverFeet(*puppet, area, liquid->WithAlpha(liquid->A * options.Tint.A));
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
