"""The track of upright bars. It looks as the game paints panels (HudArt): cut corners, a light ring, and a bevel that is
lit from the upper left. pictures.json tells how much of it is border."""

from canvas import Canvas
from palette import BORDER_HIGHLIGHT, SURFACE_DEEP
from shapes import box

LIT, SHADED = '#4A5061', '#000000'


def pictures():
    track = Canvas(22, 22)
    track.paint(box(0, 0, 22, 20) | box(0, 0, 20, 22), BORDER_HIGHLIGHT)
    for part, colour in (box(0, 0, 18, 18), LIT), (box(0.5, -0.5, 17, 17), SHADED), (box(0, 0, 16, 16), SURFACE_DEEP):
        track.erase(part).paint(part, colour, alpha=0.95)
    yield 'Art/UI/vertical_bar_track', track
