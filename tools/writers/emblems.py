"""Writes the recipes for the pictures of the zones."""
import re

from writers.sheets import lines, plans, root, written

zones_per_land = 7  # which share the landmarks of their land in turn
campaign_zones = 70  # event zones have higher IDs
single_objects = "🌍🌕"  # at most one of these fits into a sky


def read_picture_size(picture):
    """Returns the width and height of a picture of the maps."""
    recipes = "".join(path.read_text() for path in (root / "assets/pictures").rglob("*.txt"))
    return map(int, re.search(rf"(?m)^{picture} .*size=(\d+)x(\d+)", recipes).groups())


def object_recipe(picture, side):
    """Returns the recipe of an emoji or a map picture, scaled to fit into a square. `side` is a share of the emblem."""
    if "/" not in picture:
        return f'"{picture}" w={side}'
    width, height = read_picture_size(picture)
    scale = 1.2 * side / max(width, height)  # pictures of the maps are slimmer than emoji
    return f"{picture} w={width * scale:.2f} h={height * scale:.2f} rim=2,#2A1C30"


def landmark_recipe(zone, mark):
    """Returns the recipe of a landmark at the bottom of a square, with a shadow."""
    width, height = read_picture_size(mark) if "/" in mark else (1, 1)
    scale = .92 / max(width, height)
    picture, outline = (mark, "rim=4") if "/" in mark else (f'"{mark}"', "edge=4")
    return (f"Landmark/{zone} landmark\n"
            f"  shade   fill=#1A142E80 r=.5 soft=.3 w={min(1, 1.1 * width * scale):.2f} h=.16 y=.42\n"
            f"  mark    {picture} w={width * scale:.2f} h={height * scale:.2f} "
            f"y={.46 - height * scale / 2:.2f} {outline},#2A1C30")


def recipes(zones):
    lands = lines(plans / "emblems.txt", comment="# ")
    yield "# Written by tools/tables: change tools/balance/emblems.txt, not this file."
    for name, sky, *_ in lands:
        yield f"{name} fill={sky} r=.5 edge=14,#FFFFFF shadow=14 size=300"
    yield "landmark fill=#00000000 size=520"
    for zone in sorted(zones, key=lambda zone: zone.id):
        name, _, ground, far, near, *landmarks = lands[zone.land]
        mark = landmarks[zone.id % zones_per_land % len(landmarks)]
        outline = "" if "/" in mark else " edge=3,#2A1C30"
        second = "" if far in single_objects else f"  far     {object_recipe(far, 0.3)} x=.27 y=-.04\n"
        yield (f"Zone/{zone.id} {name}\n"
               f"  light   fill=#FFFFFF70 r=.5 soft=.2 w=.34 x=.2 y=-.24\n"
               f"  far     {object_recipe(far, 0.46)} x=-.17 y=-.12\n"
               f"{second}"
               f"  hill    fill={ground} tint=#A8B4D0 r=.5 w=1.2 h=.7 x=.34 y=.38 inside\n"
               f"  ground  fill={ground} r=.5 w=1.8 h=1 x=-.16 y=.56 inside\n"
               f"  near    {object_recipe(near, 0.3)} x=-.29 y=.03\n"
               f"  near    {object_recipe(near, 0.17)} x=.33 y=.07\n"
               f"  shade   fill=#1A142E90 r=.5 soft=.3 w=.5 h=.13 x=.03 y=.28\n"
               f"  mark    {object_recipe(mark, 0.44)} x=.03 y=.08{outline}")
        if zone.id < campaign_zones:
            yield landmark_recipe(zone.id, mark)


def write_pictures(zones):
    written[root / "assets/pictures/zones.txt"] = "\n".join(recipes(zones)) + "\n"
