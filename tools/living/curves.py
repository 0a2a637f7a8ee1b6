"""Curves as lists of points, and the ribbons that hair, fingers and folds are made of."""
from math import cos, hypot, pi, sin


def numbers(text):
    return [float(number) for number in text.replace(',', ' ').split()]


def pairs(text):
    found = numbers(text)
    return list(zip(found[::2], found[1::2]))


def mix(a, b, share):
    return a + (b - a) * share


def between(values, t):
    """A value at t from 0 to 1 along evenly spread ones."""
    at = min(max(t, 0), 1) * (len(values) - 1)
    i = min(int(at), len(values) - 2)
    return mix(values[i], values[i + 1], at - i)


def through(points, steps=10):
    """A soft curve through all the points."""
    if len(points) < 3:
        return [(mix(points[0][0], points[-1][0], i / steps), mix(points[0][1], points[-1][1], i / steps)) for i in range(steps + 1)]
    ends = [tuple(2 * a - b for a, b in zip(points[0], points[1])), *points, tuple(2 * a - b for a, b in zip(points[-1], points[-2]))]
    curve = [points[0]]
    for a, b, c, d in zip(ends, ends[1:], ends[2:], ends[3:]):
        for i in range(1, steps + 1):
            t = i / steps
            curve.append(tuple(.5 * (2 * q + (r - p) * t + (2 * p - 5 * q + 4 * r - s) * t * t + (3 * q - p - 3 * r + s) * t ** 3)
                               for p, q, r, s in zip(a, b, c, d)))
    return curve


def closed(points, steps=8):
    """A soft closed curve through all the points."""
    around = [points[-1], *points, points[0], points[1]]
    return through(around, steps)[steps:-steps - 1]


def path(points, close=True):
    return 'M' + 'L'.join(f'{x:.1f} {y:.1f}' for x, y in points) + 'z' * close


def sides(curve, widths):
    """The points to the left and to the right of a curve; `widths` are spread evenly along it."""
    left, right = [], []
    widths = [max(wide, 0) for _, wide in through(list(enumerate(widths)), 6)]
    for i, (x, y) in enumerate(curve):
        (x0, y0), (x1, y1) = curve[max(i - 1, 0)], curve[min(i + 1, len(curve) - 1)]
        long = hypot(x1 - x0, y1 - y0) or 1
        half = between(widths, i / (len(curve) - 1)) / 2
        across = (y1 - y0) / long * half, (x0 - x1) / long * half
        left.append((x + across[0], y + across[1]))
        right.append((x - across[0], y - across[1]))
    return left, right


def ribbon(curve, widths):
    left, right = sides(curve, widths)
    return path(left + right[::-1])


def part(curve, start, end):
    """What lies between two shares of a curve."""
    last = len(curve) - 1
    count = max(10, round((end - start) * last))
    return [tuple(between(axis, mix(start, end, i / count)) for axis in zip(*curve)) for i in range(count + 1)]


def swell(count=9):
    return [sin(pi * i / (count - 1)) for i in range(count)]


def turned(x, y, degrees):
    a = degrees * pi / 180
    return x * cos(a) - y * sin(a), x * sin(a) + y * cos(a)


def mixed(one, other, share):
    """A colour between two others, "#RRGGBB"."""
    parts = zip(*([int(color[i:i + 2], 16) for i in (1, 3, 5)] for color in (one, other)))
    return '#' + ''.join(f'{round(mix(a, b, share)):02X}' for a, b in parts)
