"""The teacher who keeps the shop: round glasses, hair in a bun, a book under the arm and a hand raised in welcome."""

import numpy as np

from families._people import HEADINGS, face, limb, lock, on_head, shy
from palette import GOLD, PAPER, SKIN
from shapes import polygon
from solids import Joint, Stage, ball, bone, brick, cone, hoop

DRESS = ['#123A46', '#17605F', '#1F8F7C', '#45BF9C', '#93E6BE']
APRON = ['#A8763F', '#D9AC68', '#F6DC9E', '#FFF1CB', '#FFFFFF']
HAIRS = ['#241A3A', '#3C2A5E', '#5F4590', '#8A6BC0', '#BFA3E8']
COVER = ['#5A1630', '#8E2233', '#C93A34', '#EA5F3F', '#FF9A66']


def teacher(heading):
    stage = Stage(heading)
    root = stage.root
    body = root.child(0, 20, 0)
    head = stage.steady(body.child(0, 23, 0).child(0, 17, 0, -10, shy(heading)))

    for side in (1, -1):
        stage.add(root.child(side * 5, 4, 3, 0, side * 12), ball(0, 0, 2, 4.8, 4.4, 6).cut_below(-4), COVER)
    skirt = cone(0, -15, 3, 0, 14.5, 9, 0.85).grow(1).melt(cone(0, 0, 20, 0, 9, 7.5, 0.82).grow(1), 4)
    front = lambda x, y, z: (z > 0) & (np.abs(x) < 6.5 - 0.1 * y)
    stage.add(body, skirt, DRESS, [(lambda x, y, z: front(x, y, z) & (y < 17), APRON), (lambda x, y, z: y < -13.4, GOLD)])
    stage.add(body, hoop(0, 19.5, 0, 7.6, 3, 0.95), APRON)

    # The left arm holds the book to the chest, the right hand greets.
    book = body.child(8, 11, 12, -12, 12, 10)
    stage.add(book, brick(0, 0, 0, 15, 18, 6, 1.2), COVER, [(lambda x, y, z: (np.abs(z) < 1.8) & (x < 6.5), PAPER),
              (lambda x, y, z: (z > 2) & (polygon([(-4, -5), (-1.2, 5), (1.2, 5), (4, -5), (2, -5), (1.2, -2), (-1.2, -2), (-2, -5)]).distance(x, y) < 0.3), GOLD[3])])
    for side, hand, bend in ((1, (9, 4.5, 17), (1, -0.8, -0.6)), (-1, (-20, 24, 7), (-1, -1, -0.4))):
        shoulder, hand = body.point(side * 8, 17, 0), body.point(*hand)
        stage.add(Joint(), limb(shoulder, hand, 19, root.axes @ bend, (4.4, 4.5, 4.6)), DRESS)
        way = hand - shoulder
        stage.add(Joint(hand + way / np.linalg.norm(way) * (2 if side == 1 else 4)), ball(0, 0, 0, 4.2), SKIN, light=0.08)

    face(stage, head)
    for side in (1, -1):
        lens = Joint(head.point(side * 8.4, -3.2, 17.4), head.axes @ Joint().child(turn=side * 25).child(nod=90).axes)
        stage.add(lens, hoop(0, 0, 0, 6.2, 0.75), GOLD, line=False, light=0.1)
        stage.add(head, bone((side * 14, -2, 13), (side * 18.5, -1.5, 1), 0.8), GOLD, line=False)
    stage.add(head, bone((-2, -2.4, 18.6), (2, -2.4, 18.6), 0.8), GOLD, line=False)
    hair(stage, head)
    return stage


def hair(stage, head):
    """Parted in the middle, gathered in a bun that also keeps the pencil."""
    cap = ball(0, 1.5, -1.5, 20.4, 19, 19.8) - ball(0, -15, 20, 23, 25, 20)
    for side in (1, -1):
        for start, end, width, lift in (((4, 62), (62, 2), 6, 1.6), ((20, 66), (84, 4), 6, 1.6), ((60, 50), (110, -14), 6, 1.4),
                                        ((130, 10), (150, -30), 6, 1)):
            cap = cap.melt(lock((side * start[0], start[1]), (side * end[0], end[1]), width, lift, 2), 0.8)
    stage.add(head, cap, HAIRS)
    bun = on_head(180, 44, -4)
    stage.add(head, ball(*bun, 9, 8, 9), HAIRS, light=0.05)
    x, y, z = bun
    stage.add(head, bone((x - 13, y + 4, z), (x + 10, y - 2, z + 2), 1.4), GOLD)
    stage.add(head, bone((x - 15, y + 4.6, z), (x - 13, y + 4, z), 0.6, 1.4), PAPER)


def pictures():
    for name, heading in HEADINGS.items():
        yield 'Art/Characters/NPC/Teacher/teacher_npc_rot_' + name, teacher(heading).draw()
