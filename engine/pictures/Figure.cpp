#include "engine/pictures/Figure.h"

#include <cmath>

#include "engine/base/Files.h"
#include "engine/base/MarkupFields.h"

namespace {
constexpr float FullTurn = 6.2831853f;  // radians
float Wave(float progress) { return std::sin(progress * FullTurn); }
// Rises smoothly from 0 to 1 while `progress` goes from `from` to `to`.
float Rise(float progress, float from, float to) {
    return SmoothStep(std::clamp((progress - from) / (to - from), 0.f, 1.f));
}
// Rises smoothly from 0 to 1 until `top`, then falls back to 0 until `to`.
float Bump(float progress, float from, float top, float to) {
    return Rise(progress, from, top) - Rise(progress, top, to);
}

// Alternates between a left step, a standing pose and a right step.
void SwingLimbs(Pose& pose, float progress) {
    constexpr float threshold = .5f;
    if (Wave(progress) > threshold) pose.Limbs = LimbPosition::StepsLeft;
    if (Wave(progress) < -threshold) pose.Limbs = LimbPosition::StepsRight;
}
void ExtendArm(Pose& pose, float force) {
    if (force > .5f) pose.Limbs = LimbPosition::Strikes;
}

void AddWalkingMotion(Pose& pose, float progress, float hop, float sway) {
    SwingLimbs(pose, progress);
    pose.Offset.Y += hop * std::fabs(Wave(progress));
    pose.Turn += sway * Wave(progress);
}

constexpr Color WarningRed{1, .25f, .15f, .45f};

// All animation styles. Each function changes a pose. `progress` is the elapsed fraction of the animation, from 0 to 1.
const std::map<std::string_view, void (*)(Pose&, float progress)> animationStyles = {
    {"breathe",
     [](Pose& pose, float progress) {
         pose.Stretch = pose.Stretch.ScaledBy({1 - .018f * Wave(progress), 1 + .03f * Wave(progress)});
     }},
    {"walk", [](Pose& pose, float progress) { AddWalkingMotion(pose, progress, .035f, 4); }},
    {"run",
     [](Pose& pose, float progress) {
         AddWalkingMotion(pose, progress, .07f, 3);
         pose.Turn += 9;
     }},
    {"float",
     [](Pose& pose, float progress) {
         pose.Offset.Y += .05f * Wave(progress);
         pose.Turn += 2 * Wave(progress + .2f);
     }},
    {"flap",
     [](Pose& pose, float progress) {
         pose.Stretch = pose.Stretch.ScaledBy({1 - .1f * Wave(progress), 1 + .08f * Wave(progress)});
         pose.Offset.Y += .06f * Wave(progress + .25f);
         SwingLimbs(pose, progress);
     }},
    {"lunge",
     [](Pose& pose, float progress) {  // leans back, then lunges forward
         float back = Bump(progress, 0, .3f, .48f), out = Bump(progress, .3f, .5f, 1);
         ExtendArm(pose, out);
         pose.Offset.X += .3f * out - .1f * back;
         pose.Turn += 20 * out - 12 * back;
         pose.Stretch = pose.Stretch.ScaledBy({1 + .08f * out - .05f * back, 1 - .05f * out + .06f * back});
     }},
    {"shoot",
     [](Pose& pose, float progress) {  // recoils when the shot is fired
         float kick = Bump(progress, .46f, .54f, 1);
         pose.Offset.X -= .1f * kick;
         pose.Turn -= 9 * kick;
         pose.Stretch = pose.Stretch.ScaledBy({1 - .06f * kick, 1 + .03f * kick});
     }},
    {"cast",
     [](Pose& pose, float progress) {  // crouches, then grows with a flash
         float gather = Bump(progress, 0, .25f, .45f), grow = Bump(progress, .3f, .5f, 1);
         pose.Stretch = pose.Stretch.ScaledBy({1 + .1f * gather - .07f * grow, 1 - .12f * gather + .16f * grow});
         ExtendArm(pose, grow);
         pose.Offset.Y += .06f * grow;
         pose.Flash.A = std::max(pose.Flash.A, .3f * grow);
     }},
    {"hop",
     [](Pose& pose, float progress) {
         float air = std::clamp((progress - .15f) / .7f, 0.f, 1.f);
         float press = Bump(progress, 0, .1f, .2f) + Bump(progress, .8f, .88f, 1);
         pose.Offset.Y += 1.6f * air * (1 - air);
         if (air > 0 && air < 1) pose.Limbs = LimbPosition::StepsLeft;
         pose.Stretch = pose.Stretch.ScaledBy({1 + .12f * press, 1 - .16f * press});
     }},
    {"soar",
     [](Pose& pose, float progress) {  // crouches, then leaves the screen upwards
         float press = Bump(progress, 0, .2f, .34f), away = Rise(progress, .3f, 1);
         pose.Offset.Y += 5 * away * away;
         pose.Stretch = pose.Stretch.ScaledBy({1 + .2f * press - .2f * away, 1 - .26f * press + .3f * away});
     }},
    {"slam",
     [](Pose& pose, float progress) {  // falls from above and hits the ground
         float high = std::max(0.f, 1 - progress / .24f), flat = Bump(progress, .2f, .28f, .7f);
         ExtendArm(pose, flat);
         pose.Offset.Y += 5 * high;
         pose.Stretch = pose.Stretch.ScaledBy({1 + .3f * flat - .2f * high, 1 - .34f * flat + .3f * high});
     }},
    {"stamp",
     [](Pose& pose, float progress) {  // rises, then stamps on the ground
         float up = Bump(progress, 0, .08f, .12f), flat = Bump(progress, .1f, .14f, .3f);
         ExtendArm(pose, flat);
         pose.Offset.Y += .16f * up;
         pose.Turn += 16 * up - 8 * flat;
         pose.Stretch = pose.Stretch.ScaledBy({1 + .12f * flat, 1 - .16f * flat});
     }},
    {"threaten",
     [](Pose& pose, float progress) {  // leans forward and strikes the air for most of the time
         const float force = Bump(progress, .1f, .3f, 1);
         ExtendArm(pose, 2 * force);
         pose.Turn += 7 * force;
         pose.Stretch *= 1 + .05f * force;
     }},
    {"rear",
     [](Pose& pose, float progress) {  // like "stamp", but slower, as a warning for the player
         float up = Bump(progress, 0, .38f, .5f), flat = Bump(progress, .47f, .53f, .8f);
         if (up > 0) pose.Flash = WarningRed;
         ExtendArm(pose, flat);
         pose.Offset.Y += .2f * up;
         pose.Turn += 18 * up - 8 * flat;
         pose.Stretch = pose.Stretch.ScaledBy({1 + .14f * flat, 1 - .18f * flat});
     }},
    {"spin", [](Pose& pose, float progress) { pose.Turn += 360 * progress; }},
    {"dizzy",
     [](Pose& pose, float progress) {
         pose.Turn += 9 * Wave(progress);
         pose.Offset.X += .03f * Wave(progress + .25f);
     }},
    {"shake",
     [](Pose& pose, float progress) {
         pose.Offset.X += .05f * (1 - progress) * Wave(4 * progress);
         pose.Turn -= 8 * (1 - progress);
     }},
    {"tremble",
     [](Pose& pose, float progress) {  // intensifies over time
         pose.Offset.X += .03f * progress * Wave(9 * progress);
         pose.Turn += 5 * progress * Wave(9 * progress + .2f);
     }},
    {"warn",
     [](Pose& pose, float progress) {  // trembles, with a red rim
         pose.Offset.X += .03f * progress * Wave(9 * progress);
         pose.Flash = WarningRed.WithAlpha(.2f + .25f * std::fabs(Wave(3 * progress)));
     }},
    {"brace",
     [](Pose& pose, float progress) {  // winds up and waits, leaning back on the heels
         pose.Limbs = LimbPosition::WindsUp;
         pose.Turn -= 14 + 2 * Wave(progress);
         pose.Offset.X -= .1f;
         pose.Stretch = pose.Stretch.ScaledBy({1 - .02f * Wave(progress), 1 + .03f * Wave(progress)});
     }},
    {"windup",
     [](Pose& pose, float progress) {  // winds up before a strike in the middle of the animation
         const float back = Bump(progress, 0, .16f, .45f);
         if (back > .3f) pose.Limbs = LimbPosition::WindsUp;
         pose.Turn += (-15 - pose.Turn) * back;
         pose.Offset.X -= .1f * back;
     }},
    {"roar",
     [](Pose& pose, float progress) {  // leans forward with an open mouth
         pose.Limbs = LimbPosition::Strikes;
         pose.Turn += 5 + 1.5f * Wave(2 * progress);
     }},
    {"charge",
     [](Pose& pose, float progress) {
         AddWalkingMotion(pose, progress, .05f, 0);
         pose.Turn += 18;
     }},
    {"danger", [](Pose& pose, float) { pose.Flash = WarningRed; }},
    {"pop",
     [](Pose& pose, float progress) {  // grows from half of its size, and overshoots its size for a moment
         float grown = (.5f + .5f * Rise(progress, 0, .6f)) * (1 + .2f * Bump(progress, .3f, .6f, 1));
         pose.Stretch = pose.Stretch.ScaledBy({grown * (1 - .15f * Bump(progress, .5f, .7f, 1)), grown});
     }},
    {"shrink",
     [](Pose& pose, float progress) {
         pose.Stretch *= 1 - Rise(progress, .1f, 1);
         pose.Turn += 90 * progress * progress;
     }},
    {"rise",
     [](Pose& pose, float progress) {
         pose.Offset.Y -= .45f * (1 - Rise(progress, 0, 1));
         pose.Alpha *= Rise(progress, 0, .5f);
     }},
    {"sink",
     [](Pose& pose, float progress) {  // gets lower until nothing is visible above the ground
         pose.Offset.X += .03f * Wave(3 * progress);
         pose.Stretch = pose.Stretch.ScaledBy({1, 1 - progress * progress});
     }},
    {"appear", [](Pose& pose, float progress) { pose.Alpha *= progress; }},
    {"fade", [](Pose& pose, float progress) { pose.Alpha *= 1 - Rise(progress, .62f, .73f); }},
    {"topple",
     [](Pose& pose, float progress) {
         pose.Turn -= 88 * Rise(progress, 0, .45f) - 8 * Bump(progress, .4f, .55f, .7f);
         pose.Offset.Y += .18f * Bump(progress, 0, .2f, .45f);
     }},
    {"squash",
     [](Pose& pose, float progress) {
         float flat = Rise(progress, 0, .4f);
         pose.Stretch = pose.Stretch.ScaledBy({1 + .4f * flat, 1 - .8f * flat});
     }},
    {"flung",
     [](Pose& pose, float progress) {  // flashes, then tumbles backwards and shrinks to nothing within .2 seconds
         constexpr float flashEnd = .08f, end = .3f;
         const float flight = std::clamp((progress - flashEnd) / (end - flashEnd), 0.f, 1.f);
         pose.Offset += Vec{-.5f * flight, 1.2f * flight * (1 - flight) + .2f * flight};
         pose.Turn -= 200 * flight;
         if (progress < flashEnd) pose.Flash.A = 1;
         pose.Stretch *= 1 - flight * flight;
     }},
    {"burst",
     [](Pose& pose, float progress) {
         pose.Stretch *= 1 + .45f * Rise(progress, 0, .6f);
         pose.Flash.A = std::max(pose.Flash.A, Rise(progress, 0, .4f));
         pose.Alpha *= 1 - Rise(progress, .55f, .76f);
     }},
};

struct FigureLibrary : AssetLibrary<Figure> {
    FigureLibrary() {
        const std::string commonAnimationsFile = "assets/puppets/moves.txt";
        LoadCommonAnimations(commonAnimationsFile);
        for (auto& path : ListFiles("assets/puppets", ".txt"))
            if (path != commonAnimationsFile) LoadFigures(path);
        LogErrors();
    }

    // Returns the figure's own animation with this name, or the common animation. Returns nullptr if neither exists.
    const FigureAnimation* FindAnimation(const Figure& figure, std::string_view name) const {
        auto ownAnimation = figure.Animations.find(name);
        return ownAnimation == figure.Animations.end() ? FindCommonAnimation(name) : &ownAnimation->second;
    }

    // Adds a figure that consists of the picture with this name. Returns nullptr if there is no such picture.
    const Figure* AddFigureFromPicture(std::string_view pictureName) {
        const Picture picture = Picture::Find(pictureName);
        if (!picture) return nullptr;
        Figure& figure = Items[std::string(pictureName)];
        figure.Name = pictureName;
        figure.Body = picture;
        return &figure;
    }

private:
    void LoadCommonAnimations(const std::string& path) {
        for (auto& line : LoadMarkup(path, Errors))
            commonAnimations[line.Name] = ReadAnimation(line, FindCommonAnimation(GetFirstWord(line)));
    }

    void LoadFigures(const std::string& path) {
        for (auto& line : LoadMarkup(path, Errors)) Items[line.Name] = ReadFigure(line);
    }

    const FigureAnimation* FindCommonAnimation(std::string_view name) const {
        auto animation = commonAnimations.find(name);
        return animation == commonAnimations.end() ? nullptr : &animation->second;
    }

    // Returns an empty string if the line has only a name.
    static std::string_view GetFirstWord(const MarkupLine& line) {
        return line.Words.empty() ? std::string_view() : line.Words.front().Text;
    }

    // The line can start with the name of another figure, which is copied. The other words are fields and the name of
    // the default picture.
    Figure ReadFigure(const MarkupLine& line) {
        const Figure* baseFigure = Find(GetFirstWord(line));
        Figure figure = baseFigure ? *baseFigure : Figure();
        for (auto& word : line.Words) {
            const bool wasAppliedAsField = SetFieldsFromMarkup(figure, word, line, "a puppet", Errors);
            const bool isBaseFigure = baseFigure && word.Text == baseFigure->Name;
            const bool isPictureName = !wasAppliedAsField && !isBaseFigure;
            if (isPictureName) ReadPicture(word.Text, line, figure.Body);
        }
        figure.Name = line.Name;
        for (auto& child : line.Children) ReadSkinOrAnimation(child, figure);
        return figure;
    }

    void ReadPicture(const std::string& pictureName, const MarkupLine& line, Picture& result) {
        bool exists = FromText(pictureName, result);
        if (!exists) Errors.push_back(line.MakeError("there is no picture " + pictureName));
    }

    void ReadSkinOrAnimation(const MarkupLine& line, Figure& figure) {
        bool isSkin = line.Words.size() == 1 && line.Words[0].Text.find('/') != std::string::npos;
        if (isSkin) ReadPicture(line.Words[0].Text, line, figure.Skins[line.Name]);
        else figure.Animations[line.Name] = ReadAnimation(line, FindAnimation(figure, GetFirstWord(line)));
    }

    static std::optional<float> ParsePositiveNumber(const std::string& text) {
        float number = 0;
        bool isValid = ReadValue(Value(text), number) && number > 0;
        return isValid ? std::optional(number) : std::nullopt;
    }

    // `baseAnimation` is the animation whose name is the first word of the line, or nullptr if there is none. The new
    // animation is a copy of it with the changes in this line. If the line contains a length, the times of the copied
    // events are scaled.
    FigureAnimation ReadAnimation(const MarkupLine& line, const FigureAnimation* baseAnimation) {
        FigureAnimation animation = baseAnimation ? *baseAnimation : FigureAnimation();
        const size_t copiedEventCount = animation.Events.size();
        for (auto& word : line.Words) {
            const bool isBaseAnimation = baseAnimation && word.Text == baseAnimation->Name;
            if (!isBaseAnimation) ApplyWord(word.Text, line, animation);
        }
        const float timeScale = baseAnimation ? animation.Length / baseAnimation->Length : 1;
        for (size_t i = 0; i < copiedEventCount; i++) animation.Events[i].Time *= timeScale;
        for (auto& event : animation.Events) event.Time = std::min(event.Time, animation.Length);
        std::ranges::stable_sort(animation.Events, {}, &FigureAnimation::TimedEvent::Time);
        animation.Name = line.Name;
        return animation;
    }

    // Applies one word of an animation's line. Examples:
    //     attack@.24   adds the event "attack" after .24 seconds
    //     lunge        adds an animation style
    //     .5           sets the length to .5 seconds
    void ApplyWord(const std::string& word, const MarkupLine& line, FigureAnimation& animation) {
        const bool isEvent = word.find('@') != word.npos;
        const std::optional<float> length = ParsePositiveNumber(word);
        const auto style = animationStyles.find(word);
        if (isEvent) animation.Events.push_back(ReadEvent(word, line));
        else if (length) animation.Length = *length;
        else if (style != animationStyles.end()) animation.Styles.push_back(style->second);
        else Errors.push_back(line.MakeError("unknown animation or style " + word));
    }

    // Reads an event and its time, such as "attack@.24".
    FigureAnimation::TimedEvent ReadEvent(const std::string& word, const MarkupLine& line) {
        constexpr float invalidTime = -1;
        const size_t separator = word.find('@');
        float time = invalidTime;
        ReadValue(Value(word.substr(separator + 1)), time);
        if (time < 0) Errors.push_back(line.MakeError("invalid event time in " + word));
        return {time, word.substr(0, separator)};
    }

    std::map<std::string, FigureAnimation, std::less<>> commonAnimations;
};
FigureLibrary& GetLibrary() {
    static FigureLibrary library;
    return library;
}
}  // namespace

Pose FigureAnimation::GetPoseAt(float time) const {
    Pose pose;
    for (auto style : Styles) style(pose, std::min(time / Length, 1.f));
    return pose;
}

const FigureAnimation* Figure::FindAnimation(std::string_view name) const {
    return GetLibrary().FindAnimation(*this, name);
}

const Figure* Figure::Find(std::string_view name) {
    const Figure* existingFigure = GetLibrary().Find(name);
    return existingFigure ? existingFigure : GetLibrary().AddFigureFromPicture(name);
}

const std::vector<FileError>& Figure::GetLoadErrors() { return GetLibrary().Errors; }
