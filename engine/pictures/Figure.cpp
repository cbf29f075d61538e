#include "engine/pictures/Figure.h"

#include <cmath>

#include "engine/base/Files.h"
#include "engine/base/MarkupFields.h"

namespace {
constexpr float FullTurn = 6.2831853f;
float Wave(float part) { return std::sin(part * FullTurn); }
// Rises smoothly from 0 to 1 while `part` goes from `from` to `to`.
float Rise(float part, float from, float to) { return SmoothStep(std::clamp((part - from) / (to - from), 0.f, 1.f)); }
// Rises smoothly from 0 to 1 until `top`, then falls back to 0 until `to`.
float Bump(float part, float from, float top, float to) { return Rise(part, from, top) - Rise(part, top, to); }

// Alternates between a left step, a standing pose and a right step.
void SwingLimbs(Pose& pose, float part) {
    constexpr float threshold = .5f;
    if (Wave(part) > threshold) pose.Limbs = Stance::StepsLeft;
    if (Wave(part) < -threshold) pose.Limbs = Stance::StepsRight;
}
void ExtendArm(Pose& pose, float force) {
    if (force > .5f) pose.Limbs = Stance::Strikes;
}

void AddWalkingMotion(Pose& pose, float part, float hop, float sway) {
    SwingLimbs(pose, part);
    pose.Offset.Y += hop * std::fabs(Wave(part));
    pose.Turn += sway * Wave(part);
}

// All animation styles. Each function changes a pose. `part` is the elapsed fraction of the animation, from 0 to 1.
const std::map<std::string_view, void (*)(Pose&, float part)> styles = {
    {"breathe",
     [](Pose& p, float t) {
         p.Stretch = p.Stretch.ScaledBy({1 - .018f * Wave(t), 1 + .03f * Wave(t)});
     }},
    {"walk", [](Pose& p, float t) { AddWalkingMotion(p, t, .035f, 4); }},
    {"run",
     [](Pose& p, float t) {
         AddWalkingMotion(p, t, .07f, 3);
         p.Turn += 9;
     }},
    {"float",
     [](Pose& p, float t) {
         p.Offset.Y += .05f * Wave(t);
         p.Turn += 2 * Wave(t + .2f);
     }},
    {"flap",
     [](Pose& p, float t) {
         p.Stretch = p.Stretch.ScaledBy({1 - .1f * Wave(t), 1 + .08f * Wave(t)});
         p.Offset.Y += .06f * Wave(t + .25f);
         SwingLimbs(p, t);
     }},
    {"lunge",
     [](Pose& p, float t) {  // leans back, then lunges forward
         float back = Bump(t, 0, .3f, .48f), out = Bump(t, .3f, .5f, 1);
         ExtendArm(p, out);
         p.Offset.X += .3f * out - .1f * back;
         p.Turn += 20 * out - 12 * back;
         p.Stretch = p.Stretch.ScaledBy({1 + .08f * out - .05f * back, 1 - .05f * out + .06f * back});
     }},
    {"shoot",
     [](Pose& p, float t) {  // recoils when the shot is fired
         float kick = Bump(t, .46f, .54f, 1);
         p.Offset.X -= .1f * kick;
         p.Turn -= 9 * kick;
         p.Stretch = p.Stretch.ScaledBy({1 - .06f * kick, 1 + .03f * kick});
     }},
    {"cast",
     [](Pose& p, float t) {  // crouches, then grows with a flash
         float gather = Bump(t, 0, .25f, .45f), grow = Bump(t, .3f, .5f, 1);
         p.Stretch = p.Stretch.ScaledBy({1 + .1f * gather - .07f * grow, 1 - .12f * gather + .16f * grow});
         ExtendArm(p, grow);
         p.Offset.Y += .06f * grow;
         p.Flash.A = std::max(p.Flash.A, .3f * grow);
     }},
    {"hop",
     [](Pose& p, float t) {
         float air = std::clamp((t - .15f) / .7f, 0.f, 1.f), press = Bump(t, 0, .1f, .2f) + Bump(t, .8f, .88f, 1);
         p.Offset.Y += 1.6f * air * (1 - air);
         if (air > 0 && air < 1) p.Limbs = Stance::StepsLeft;
         p.Stretch = p.Stretch.ScaledBy({1 + .12f * press, 1 - .16f * press});
     }},
    {"soar",
     [](Pose& p, float t) {  // crouches, then leaves the screen upwards
         float press = Bump(t, 0, .2f, .34f), away = Rise(t, .3f, 1);
         p.Offset.Y += 5 * away * away;
         p.Stretch = p.Stretch.ScaledBy({1 + .2f * press - .2f * away, 1 - .26f * press + .3f * away});
     }},
    {"slam",
     [](Pose& p, float t) {  // falls from above and hits the ground
         float high = std::max(0.f, 1 - t / .24f), flat = Bump(t, .2f, .28f, .7f);
         ExtendArm(p, flat);
         p.Offset.Y += 5 * high;
         p.Stretch = p.Stretch.ScaledBy({1 + .3f * flat - .2f * high, 1 - .34f * flat + .3f * high});
     }},
    {"stamp",
     [](Pose& p, float t) {  // rises, then stamps on the ground
         float up = Bump(t, 0, .08f, .12f), flat = Bump(t, .1f, .14f, .3f);
         ExtendArm(p, flat);
         p.Offset.Y += .16f * up;
         p.Turn += 16 * up - 8 * flat;
         p.Stretch = p.Stretch.ScaledBy({1 + .12f * flat, 1 - .16f * flat});
     }},
    {"rear",
     [](Pose& p, float t) {  // like "stamp", but slower, as a warning for the player
         float up = Bump(t, 0, .38f, .5f), flat = Bump(t, .47f, .53f, .8f);
         ExtendArm(p, flat);
         p.Offset.Y += .2f * up;
         p.Turn += 18 * up - 8 * flat;
         p.Stretch = p.Stretch.ScaledBy({1 + .14f * flat, 1 - .18f * flat});
     }},
    {"spin", [](Pose& p, float t) { p.Turn += 360 * t; }},
    {"dizzy",
     [](Pose& p, float t) {
         p.Turn += 9 * Wave(t);
         p.Offset.X += .03f * Wave(t + .25f);
     }},
    {"shake",
     [](Pose& p, float t) {
         p.Offset.X += .05f * (1 - t) * Wave(4 * t);
         p.Turn -= 8 * (1 - t);
     }},
    {"tremble",
     [](Pose& p, float t) {  // intensifies over time
         p.Offset.X += .03f * t * Wave(9 * t);
         p.Turn += 5 * t * Wave(9 * t + .2f);
     }},
    {"warn",
     [](Pose& p, float t) {  // trembles and flashes red
         p.Offset.X += .03f * t * Wave(9 * t);
         p.Flash = {1, .25f, .15f, .45f * t * std::fabs(Wave(3 * t))};
     }},
    {"charge",
     [](Pose& p, float t) {
         AddWalkingMotion(p, t, .05f, 0);
         p.Turn += 18;
     }},
    {"pop",
     [](Pose& p, float t) {  // grows from nothing and overshoots its size for a moment
         float grown = Rise(t, 0, .6f) * (1 + .2f * Bump(t, .3f, .6f, 1));
         p.Stretch = p.Stretch.ScaledBy({grown * (1 - .15f * Bump(t, .5f, .7f, 1)), grown});
     }},
    {"shrink",
     [](Pose& p, float t) {
         p.Stretch *= 1 - Rise(t, .1f, 1);
         p.Turn += 90 * t * t;
     }},
    {"rise",
     [](Pose& p, float t) {
         p.Offset.Y -= .45f * (1 - Rise(t, 0, 1));
         p.Alpha *= Rise(t, 0, .5f);
     }},
    {"sink",
     [](Pose& p, float t) {
         p.Offset.Y -= .45f * t * t;
         p.Alpha *= 1 - Rise(t, .3f, 1);
     }},
    {"appear", [](Pose& p, float t) { p.Alpha *= t; }},
    {"fade", [](Pose& p, float t) { p.Alpha *= 1 - Rise(t, .35f, 1); }},
    {"topple",
     [](Pose& p, float t) {
         p.Turn -= 88 * Rise(t, 0, .45f) - 8 * Bump(t, .4f, .55f, .7f);
         p.Offset.Y += .18f * Bump(t, 0, .2f, .45f);
     }},
    {"squash",
     [](Pose& p, float t) {
         float flat = Rise(t, 0, .4f);
         p.Stretch = p.Stretch.ScaledBy({1 + .4f * flat, 1 - .8f * flat});
     }},
    {"shatter",  // disappears quickly, while an effect replaces it
     [](Pose& p, float t) {
         p.Stretch *= 1 + .25f * Rise(t, 0, .1f);
         p.Alpha *= 1 - Rise(t, .06f, .16f);
     }},
    {"burst",
     [](Pose& p, float t) {
         p.Stretch *= 1 + .45f * Rise(t, 0, .6f);
         p.Flash.A = std::max(p.Flash.A, Rise(t, 0, .4f));
         p.Alpha *= 1 - Rise(t, .35f, .9f);
     }},
};

struct Figures : AssetLibrary<Figure> {
    std::map<std::string, FigureAnimation, std::less<>> Moves;
    Figures() {
        for (auto& line : LoadMarkup("assets/puppets/moves.txt", Errors)) Moves[line.Name] = ReadMove(line, {});
        for (auto& path : ListFiles("assets/puppets", ".txt"))
            if (!path.ends_with("/moves.txt"))
                for (auto& line : LoadMarkup(path, Errors)) Items[line.Name] = ReadFigure(line);
        LogErrors();
    }

    FigureAnimation ReadMove(const MarkupLine& line, const Figure& figure) {
        FigureAnimation move;
        float timeScale = 1;
        for (auto& word : line.Words) {
            float length = 0;
            size_t separator = word.Text.find('@');
            if (separator != std::string::npos) {
                move.Marks.push_back(ReadMark(line, word.Text, separator));
            } else if (ReadValue(Value(word.Text), length) && length > 0) {
                if (!move.Name.empty()) timeScale = length / move.Length;
                move.Length = length;
            } else if (auto style = styles.find(word.Text); style != styles.end()) {
                move.Styles.push_back(style->second);
            } else if (auto ownMove = figure.Animations.find(word.Text); ownMove != figure.Animations.end()) {
                move = ownMove->second;
            } else if (auto commonMove = Moves.find(word.Text); commonMove != Moves.end()) {
                move = commonMove->second;
            } else {
                Errors.push_back(line.MakeError("unknown move or animation style " + word.Text));
            }
        }
        for (auto& mark : move.Marks) mark.Time = std::min(mark.Time * timeScale, move.Length);
        std::stable_sort(move.Marks.begin(), move.Marks.end(), [](auto& a, auto& b) { return a.Time < b.Time; });
        move.Name = line.Name;
        return move;
    }

    FigureAnimation::Mark ReadMark(const MarkupLine& line, const std::string& word, size_t separator) {
        float time = -1;
        ReadValue(Value(word.substr(separator + 1)), time);
        if (time < 0) Errors.push_back(line.MakeError("invalid event time in " + word));
        return {time, word.substr(0, separator)};
    }

    Figure ReadFigure(const MarkupLine& line) {
        Figure figure;
        for (auto& word : line.Words) {
            auto base = Items.find(word.Text);
            if (base != Items.end()) figure = base->second;
            bool isHandled = SetFieldsFromMarkup(figure, word, line, "a puppet", Errors);
            if (!isHandled && base == Items.end() && !FromText(word.Text, figure.Body))
                Errors.push_back(line.MakeError("there is no picture " + word.Text));
        }
        figure.Name = line.Name;
        for (auto& part : line.Children) {
            bool isSkin = part.Words.size() == 1 && part.Words[0].Text.find('/') != std::string::npos;
            if (!isSkin) figure.Animations[part.Name] = ReadMove(part, figure);
            else if (!FromText(part.Words[0].Text, figure.Skins[part.Name]))
                Errors.push_back(part.MakeError("there is no picture " + part.Words[0].Text));
        }
        return figure;
    }
};
Figures& GetLibrary() {
    static Figures all;
    return all;
}
}  // namespace

Pose FigureAnimation::GetPoseAt(float time) const {
    Pose pose;
    for (auto style : Styles) style(pose, std::min(time / Length, 1.f));
    return pose;
}

const FigureAnimation* Figure::FindAnimation(std::string_view name) const {
    if (auto ownMove = Animations.find(name); ownMove != Animations.end()) return &ownMove->second;
    auto& commonMoves = GetLibrary().Moves;
    auto found = commonMoves.find(name);
    return found == commonMoves.end() ? nullptr : &found->second;
}

const Figure* Figure::Find(std::string_view name) {
    if (auto* found = GetLibrary().Find(name)) return found;
    Picture picture = Picture::Find(name);
    if (!picture) return nullptr;
    Figure& plain = GetLibrary().Items[std::string(name)];
    plain.Name = name;
    plain.Body = picture;
    return &plain;
}

const std::vector<FileError>& Figure::GetLoadErrors() { return GetLibrary().Errors; }
