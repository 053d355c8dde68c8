"""The letters of the damage numbers: 8 pixels high, strokes 2 pixels wide."""

LETTERS = {}


def _row(names, drawing):
    """Letters side by side, separated by blank columns of at least two spaces."""
    lines = drawing.strip("\n").split("\n")
    assert len(lines) == 8, names
    cells = [line.split() for line in lines]
    for index, name in enumerate(names):
        LETTERS[name] = [line[index] for line in cells]
        assert len({len(row) for row in LETTERS[name]}) == 1, name


_row("01234", """
.####.  ..##  .####.  #####.  ...###
######  .###  ######  ######  ..####
##..##  ####  ##..##  ....##  .##.##
##..##  ..##  ...###  .####.  ##..##
##..##  ..##  ..###.  .####.  ######
##..##  ..##  .###..  ....##  ######
######  ..##  ######  ######  ....##
.####.  ..##  ######  #####.  ....##
""")
_row("56789", """
######  .####.  ######  .####.  .####.
######  #####.  ######  ######  ######
##....  ##....  ....##  ##..##  ##..##
#####.  #####.  ...##.  .####.  ######
######  ######  ..##..  ######  .#####
....##  ##..##  ..##..  ##..##  ....##
######  ######  ..##..  ######  .#####
#####.  .####.  ..##..  .####.  .####.
""")
_row("+-ABC", """
......  .....  .####.  #####.  .####.
..##..  .....  ######  ######  ######
..##..  .....  ##..##  ##..##  ##..##
######  #####  ##..##  #####.  ##....
######  #####  ######  ######  ##....
..##..  .....  ######  ##..##  ##..##
..##..  .....  ##..##  ######  ######
......  .....  ##..##  #####.  .####.
""")
_row("DEFGH", """
#####.  ######  ######  .#####  ##..##
######  ######  ######  ######  ##..##
##..##  ##....  ##....  ##....  ##..##
##..##  #####.  #####.  ##.###  ######
##..##  #####.  #####.  ##.###  ######
##..##  ##....  ##....  ##..##  ##..##
######  ######  ##....  ######  ##..##
#####.  ######  ##....  .#####  ##..##
""")
_row("IJKLM", """
##  ....##  ##..##  ##...  ##....##
##  ....##  ##.###  ##...  ###..###
##  ....##  #####.  ##...  ########
##  ....##  ####..  ##...  ########
##  ....##  ####..  ##...  ##.##.##
##  ##..##  #####.  ##...  ##....##
##  ######  ##.###  #####  ##....##
##  .####.  ##..##  #####  ##....##
""")
_row("NOPQR", """
##...##  .#####.  #####.  .#####.  #####.
###..##  #######  ######  #######  ######
####.##  ##...##  ##..##  ##...##  ##..##
#######  ##...##  ##..##  ##...##  ##..##
##.####  ##...##  ######  ##.#.##  #####.
##..###  ##...##  #####.  ##.####  #####.
##...##  #######  ##....  ######.  ##.###
##...##  .#####.  ##....  .###.##  ##..##
""")
_row("STUVW", """
.#####  ######  ##..##  ##..##  ##....##
######  ######  ##..##  ##..##  ##....##
##....  ..##..  ##..##  ##..##  ##....##
#####.  ..##..  ##..##  ##..##  ##.##.##
.#####  ..##..  ##..##  ##..##  ########
....##  ..##..  ##..##  ######  ########
######  ..##..  ######  .####.  ###..###
#####.  ..##..  .####.  ..##..  ##....##
""")
_row("XYZ", """
##..##  ##..##  ######
##..##  ##..##  ######
######  ######  ...###
.####.  .####.  ..###.
.####.  ..##..  .###..
######  ..##..  ###...
##..##  ..##..  ######
##..##  ..##..  ######
""")


def contours(rows):
    """Closed outlines around the set pixels, clockwise, corners only; y up from the lowest row."""
    height = len(rows)
    edges = {}

    def add(start, end):
        if start in edges.get(end, ()):
            edges[end].remove(start)
        else:
            edges.setdefault(start, []).append(end)

    for row, line in enumerate(rows):
        for x, mark in enumerate(line):
            if mark == "#":
                y = height - 1 - row
                corners = [(x, y), (x, y + 1), (x + 1, y + 1), (x + 1, y)]
                for index in range(4):
                    add(corners[index], corners[(index + 1) % 4])

    result = []
    while any(edges.values()):
        start = next(point for point, ends in edges.items() if ends)
        path, point, step = [start], start, None
        while True:
            # Where two pixels touch at a corner the outline turns right and stays with its own pixel.
            ends = edges[point]
            right = step and (point[0] + step[1], point[1] - step[0])
            end = right if right in ends else ends[0]
            ends.remove(end)
            step = (end[0] - point[0], end[1] - point[1])
            point = end
            if point == start:
                break
            path.append(point)
        count = len(path)
        result.append([p for i, p in enumerate(path)
                       if (path[i - 1][0] == p[0]) != (path[(i + 1) % count][0] == p[0])])
    return result
