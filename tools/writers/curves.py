"""Reads the numbers of curves.txt and interpolates between them."""
from contextlib import contextmanager

from writers.sheets import lines, plans


def read_curves(file):
    """Returns the curves of a file. Converts zone numbers, which start with 1, to IDs, which start with 0."""
    return {name: [float(v) - name.endswith(("zones", "ladder-heroes")) for v in values]
            for name, *values in lines(plans / file)}


curves = read_curves("curves.txt")


@contextmanager
def changed_by(file):
    """Replaces the usual curves with those of another file inside the `with` block."""
    usual = dict(curves)
    curves.update(read_curves(file))
    yield
    curves.update(usual)


def linear(name, z):
    """Returns a value that grows by a constant step from zone to zone."""
    start, step = curves[name]
    return start + step * z


def interpolate(first, last, share):
    return first + (last - first) * share


def fade(name, z):
    """Interpolates from the first value in zone 0 to the second one in zone 20 and later."""
    return interpolate(*curves[name], min(z / 20, 1))


def at_zone(name, z, marks="zones"):
    """Interpolates a curve that has a value for each zone of the curve `marks`."""
    marks = curves[marks]
    after = next(i for i in range(1, len(marks)) if z <= marks[i])
    share = (z - marks[after - 1]) / (marks[after] - marks[after - 1])
    return interpolate(curves[name][after - 1], curves[name][after], share)


def price(name, n):
    """Returns a + b n + c n^2, rounded so that the game can show the exact price ("1.8k" for 1,800)."""
    exact = sum(c * n ** power for power, c in enumerate(curves[name]))
    step = 10 if exact < 1000 else 100 if exact < 100_000 else 1000
    return step * round(exact / step)
