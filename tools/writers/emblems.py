"""The pictures of the zones."""
import re

from writers.sheets import lines, plans, root, written

zones_a_land = 7  # which take turns with its landmarks
campaign_zones = 70  # zones of events have greater IDs
only_ones = "🌍🌕"  # of which no sky has two


def size_of(picture):
    """Returns the width and height of a picture of the maps."""
    recipes = "".join(path.read_text() for path in (root / "assets/pictures").rglob("*.txt"))
    return map(int, re.search(rf"(?m)^{picture} .*size=(\d+)x(\d+)", recipes).groups())


def thing(word, side):
    """An emoji, or a picture of the maps in its own proportions, fitted into a square of that share of an emblem."""
    if "/" not in word:
        return f'"{word}" w={side}'
    wide, high = size_of(word)
    fit = 1.2 * side / max(wide, high)  # they are slimmer than emoji
    return f"{word} w={wide * fit:.2f} h={high * fit:.2f} rim=2,#2A1C30"


def landmark(zone, mark):
    """Returns the picture of a landmark that stands at the bottom of a square, with a shadow below."""
    wide, high = size_of(mark) if "/" in mark else (1, 1)
    fit = .92 / max(wide, high)
    word, outline = (mark, "rim=4") if "/" in mark else (f'"{mark}"', "edge=4")
    return (f"Landmark/{zone} landmark\n"
            f"  shade   fill=#1A142E80 r=.5 soft=.3 w={min(1, 1.1 * wide * fit):.2f} h=.16 y=.42\n"
            f"  mark    {word} w={wide * fit:.2f} h={high * fit:.2f} y={.46 - high * fit / 2:.2f} {outline},#2A1C30")


def emblems(zones):
    lands = lines(plans / "emblems.txt", comment="# ")
    yield "# Written by tools/tables: change tools/balance/emblems.txt, not this file."
    for name, sky, *_ in lands:
        yield f"{name} fill={sky} r=.5 edge=14,#FFFFFF shadow=14 size=300"
    yield "landmark fill=#00000000 size=520"
    for zone in sorted(zones, key=lambda zone: zone.id):
        name, _, ground, far, near, *landmarks = lands[zone.land]
        mark = landmarks[zone.id % zones_a_land % len(landmarks)]
        outline = "" if "/" in mark else " edge=3,#2A1C30"
        second = "" if far in only_ones else f"  far     {thing(far, 0.3)} x=.27 y=-.04\n"
        yield (f"Zone/{zone.id} {name}\n"
               f"  light   fill=#FFFFFF70 r=.5 soft=.2 w=.34 x=.2 y=-.24\n"
               f"  far     {thing(far, 0.46)} x=-.17 y=-.12\n"
               f"{second}"
               f"  hill    fill={ground} tint=#A8B4D0 r=.5 w=1.2 h=.7 x=.34 y=.38 inside\n"
               f"  ground  fill={ground} r=.5 w=1.8 h=1 x=-.16 y=.56 inside\n"
               f"  near    {thing(near, 0.3)} x=-.29 y=.03\n"
               f"  near    {thing(near, 0.17)} x=.33 y=.07\n"
               f"  shade   fill=#1A142E90 r=.5 soft=.3 w=.5 h=.13 x=.03 y=.28\n"
               f"  mark    {thing(mark, 0.44)} x=.03 y=.08{outline}")
        if zone.id < campaign_zones:
            yield landmark(zone.id, mark)


def write_pictures(zones):
    written[root / "assets/pictures/zones.txt"] = "\n".join(emblems(zones)) + "\n"
