"""The numbers of curves.txt, and what lies between them."""
from contextlib import contextmanager

from writers.sheets import lines, plans


def read_curves(file):
    """The zones that it names are numbers there, which begin with 1; the ids that they become begin with 0."""
    return {name: [float(v) - name.endswith(("zones", "ladder-heroes")) for v in values]
            for name, *values in lines(plans / file)}


curves = read_curves("curves.txt")


@contextmanager
def changed_by(file):
    """Meanwhile the curves of that file take the place of the usual ones."""
    usual = dict(curves)
    curves.update(read_curves(file))
    yield
    curves.update(usual)


def at_least(name, z):
    """A value that grows by the same step from zone to zone."""
    start, step = curves[name]
    return start + step * z


def between(first, last, share):
    return first + (last - first) * share


def fade(name, z):
    """From the first value in zone 0 to the second one from zone 20 on."""
    return between(*curves[name], min(z / 20, 1))


def at_zone(name, z, marks="zones"):
    """A curve that has a value for each of some zones."""
    marks = curves[marks]
    after = next(i for i in range(1, len(marks)) if z <= marks[i])
    share = (z - marks[after - 1]) / (marks[after] - marks[after - 1])
    return between(curves[name][after - 1], curves[name][after], share)


def price(name, n):
    """a + b n + c n^2, in steps that the game shows: "1.8k" costs 1,800."""
    exact = sum(c * n ** power for power, c in enumerate(curves[name]))
    step = 10 if exact < 1000 else 100 if exact < 100_000 else 1000
    return step * round(exact / step)
