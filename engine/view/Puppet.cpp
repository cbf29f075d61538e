#include "engine/view/Puppet.h"

#include <cmath>
#include <set>

#include "engine/base/Log.h"
#include "engine/base/Time.h"
#include "engine/pictures/Ghost.h"

COMPONENT(Puppet)
static const bool isOpen = AllowStyles<Puppet>(ComponentType::StyleAccess::AddsComponent);
COMPONENT(Aim)

namespace {
// How much a worn colour covers. On a huge figure less is enough, and more would hide it.
constexpr float Dye = .45f, HugeDye = .2f, Huge = 300;
constexpr double BlowLasts = .08;  // seconds after the flash for which it can still be felt
constexpr float BlowFades = .13f;
constexpr float SwingSeconds = .2f, SwingLean = 7;  // in degrees
}  // namespace

bool MovePlayback::IsDone() const {
    Puppet* p = puppet;
    return !p || p->number != number || p->ended;
}
bool MovePlayback::Event::IsDone() const {
    if (MovePlayback(Source, Number).IsDone()) return true;
    const Move* played = Source->move;
    return played && std::any_of(played->Marks.begin(), played->Marks.begin() + long(Source->mark),
                                 [this](const Move::Mark& mark) { return mark.Event == Name; });
}

MovePlayback Puppet::Play(std::string_view newMove, bool loops) {
    name = newMove;
    move = puppet && !name.empty() ? puppet->FindMove(name) : nullptr;
    loop = loops;
    seconds = 0;
    mark = 0;
    ended = false;
    number++;
    startedAt = Time::StepCount();
    if (name.empty()) return {*this, number};
    static std::set<std::string> missing;
    if (!move && missing.insert(name).second)
        LogAssert("A puppet cannot do " + name + ": " + (puppet ? puppet->Name : Owner().Name));
    if (telling) waiting.push_back(name);
    else Notify(Started, name);
    return {*this, number};
}

void Puppet::Notify(const Callback<const std::string&>& callback, const std::string& name) {
    telling++;
    callback(std::string(name));  // a copy: the call may play another move
    telling--;
    if (telling || waiting.empty()) return;
    std::string started = waiting.front();
    waiting.erase(waiting.begin());
    Notify(Started, started);
}

void Puppet::OnEnable() {
    if (!Plays.empty()) Play(Plays, Loops);
}

void Puppet::Update() {
    float step = (RealTime ? Time::Step : GetClockFor(Owner()).Delta) * (still ? 0 : TimeScale);
    if (name.empty() || (ended && !loop) || step <= 0 || startedAt == Time::StepCount()) return;
    constexpr float rounding = 1e-4f;
    seconds += step;
    long playing = number;
    while (move && mark < move->Marks.size() && move->Marks[mark].Time <= seconds + rounding) {
        Notify(EventReached, move->Marks[mark++].Event);
        if (number != playing) return;
    }
    if (move && seconds + rounding < move->Length) return;
    ended = true;
    if (loop && move) {
        seconds = std::max(0.f, seconds - move->Length);
        mark = 0;
    } else loop = false;
    Notify(Completed, name);
}

void Puppet::SetSkin(std::string_view newSkin) { skin = newSkin; }

Hold Puppet::ApplyTint(::Color color) {
    static long count = 0;
    worn->push_back({++count, color});
    return Hold([worn = worn, mine = count] { std::erase_if(*worn, [&](auto& w) { return w.first == mine; }); });
}

void Puppet::Flash(float length, ::Color color) {
    // Under a hail of hits only the first flash covers the figure, so that it can still be told.
    constexpr float rest = .8f, faint = .25f;
    if (GetClockTime() < flashEnd) return;
    bool isRested = GetClockTime() >= flashEnd + rest;
    flash = isRested ? color : color.WithAlpha(color.A * faint);
    flashEnd = GetClockTime() + length;
}

void Puppet::PlayStrikePose() {
    bool isArmBack = GetClockTime() > swungAt + 2 * SwingSeconds;
    if (isArmBack) swungAt = GetClockTime();
}

Pose Puppet::GetPose() const {
    const ::Move* shown = move ? move : puppet->FindMove("Idle");
    if (!shown) return {};
    bool rests = !move, repeats = rests || loop;
    float at = rests ? float(std::fmod(GetClockTime(), shown->Length)) : seconds;
    Pose pose = shown->At(repeats ? std::fmod(at + early * shown->Length, shown->Length) : at);
    if (float swung = float(GetClockTime() - swungAt) / SwingSeconds; swung >= 0 && swung < 1) {
        pose.Limbs = Stance::Strikes;
        pose.Turn += SwingLean * (1 - swung);
    }
    float blow = std::clamp(float(flashEnd + BlowLasts - GetClockTime()) / BlowFades, 0.f, 1.f);
    pose.Stretch = pose.Stretch.ScaledBy({1 + .16f * blow, 1 - .14f * blow});
    return pose;
}

const Picture& Puppet::GetPicture() const {
    auto found = puppet->Skins.find(skin);
    return found == puppet->Skins.end() ? puppet->Body : found->second;
}

Vec Puppet::GetPreferredSize(float) { return puppet ? GetPicture().Size() * puppet->Size * Zoom : Vec(); }

std::optional<Transform> Puppet::GetChildTransform(const Rect& area) const {
    if (!puppet) return {};
    Pose pose = GetPose();
    Vec feet{area.Center().X, area.MaxY()}, middle{0, -area.H / 2};
    Vec shift{pose.Offset.X * area.H, -(pose.Offset.Y + puppet->Flies) * area.H};
    // Stretched from the feet, turned around the middle.
    return Transform::Create(Point() + feet + shift, pose.Stretch) *
           Transform::Create(Point() + middle, {1, 1}, pose.Turn) * Transform::Create(Point() - feet - middle);
}

void Puppet::DrawShadow(const Rect& area) {
    if (!puppet) return;
    Pose pose = GetPose();
    float high = puppet->Flies + std::max(0.f, pose.Offset.Y), width = area.W * puppet->Shadow * 2 / (1 + high);
    static const Picture blob = Picture::FindOrPlaceholder("Part/Shadow");
    Point at{area.Center().X + pose.Offset.X * area.H, area.MaxY() - area.H * .04f};
    blob.Draw(Rect::FromCenter(at, {width * pose.Stretch.X, width * .5f}), ::Color{1, 1, 1, pose.Alpha * Tint.A});
}

// A worn colour is laid over the figure. The less it covers, the more one sees through whoever wears it; his
// contour stays, so that nobody loses sight of him.
void Puppet::Draw(const Rect& area, bool isGrey) {
    if (!puppet) return;
    Pose pose = GetPose();
    DrawOptions look;
    look.Tint = Tint;
    look.Tint.A *= pose.Alpha;
    look.Grey = isGrey;
    look.Flash = flashEnd > GetClockTime() ? flash : pose.Flash;

    Renderer::TransformScope within(*GetChildTransform(area));
    Picture body = GetPictureInStance(GetPicture(), pose.Limbs);
    ::Color coat = worn->empty() ? ::Color() : worn->back().second;
    if (coat.A < 1) MakeGhostPicture(body, coat.WithAlpha(1)).Draw(area, look);
    look.Tint.A *= coat.A;
    bool isDyed = coat.A == 1 && coat != ::Color();
    if (isDyed && look.Flash.A == 0) look.Flash = coat.WithAlpha(area.H > Huge ? HugeDye : Dye);
    body.Draw(area, look);
}

void Aim::AimAt(Point position) {
    if (Object* above = Owner().Parent())
        Owner().Rotation = (above->ToLocal(position) - Owner().Position).AngleDegrees();
}

void Aim::LateUpdate() {
    if (Target) AimAt(Target->WorldPosition());
}
