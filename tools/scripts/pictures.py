#!/usr/bin/env python3
"""Renews the pictures of the README: the game plays to each of these moments and takes it.

pictures.py [PROGRAM]    PROGRAM is a game that is built already; else ./play builds it.
"""
import base64
import subprocess
import sys
import tempfile
from pathlib import Path

sys.dont_write_bytecode = True
ROOT = Path(__file__).resolve().parents[2]
sys.path[:0] = [str(ROOT / 'tools' / tool) for tool in ('art', 'photos')]
import rsvg  # noqa: E402
import webp  # noqa: E402

SIZE = 1000, 562

# What a new player taps to come home, and past the news.
HOME = ['picture', 'text:はじめから', 'text:同意する', 'text:開始', 'text:閉じる']
# How many frames pass until the picture is taken, and what is tapped until then.
# Who comes to the shoot is chance.
MOMENTS = {
    'title': (45, []),
    'live': (2132, HOME + ['text:活動', 'text:閉じる', 'doors/live', 'text:決定', 'text:準備完了',
                           'text:ライブ開始']),
    'shoot': (900, HOME + ['bar/Menu5/button', 'ten/btn_gacha_root', 'text:OK']),
    'story': (2100, HOME + ['text:プロデュース', 'doors/normal', 'text:太鼓のないまつり', 'text:次へ', 'row_2/right',
                            'text:進む', 'foot/all/btn_anim_root', 'text:OK', 'foot/next/face', 'text:決定',
                            'text:進む'] + ['txt_tap'] * 18),
}


def take(program, name, folder):
    frames, taps = MOMENTS[name]
    png = folder / f'{name}.png'
    # A device of its own: nobody has played on it, and the player's files stay as they are.
    command = [program, '--headless', '--data', folder / name, '--frames', str(frames), '--shot', png]
    for what in taps:
        command += ['--tap', what]
    played = subprocess.run(command, capture_output=True, text=True)
    if played.returncode:
        sys.exit('\n'.join([f'{name} has no picture:'] + played.stderr.splitlines()[-2:]))
    width, height = SIZE
    data = base64.b64encode(png.read_bytes()).decode()
    return rsvg.draw(f'<svg xmlns="http://www.w3.org/2000/svg" width="{width}" height="{height}"><image width="{width}" '
                     f'height="{height}" preserveAspectRatio="none" href="data:image/png;base64,{data}"/></svg>', *SIZE)


def main(program=ROOT / 'play'):
    pictures = ROOT / 'docs' / 'pictures'
    pictures.mkdir(exist_ok=True)
    with tempfile.TemporaryDirectory() as folder:
        for name in MOMENTS:
            webp.write(pictures / f'{name}.webp', take(program, name, Path(folder)))


if __name__ == '__main__':
    main(*sys.argv[1:])
