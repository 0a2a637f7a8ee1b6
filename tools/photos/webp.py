"""Writes photos as WebP files, an eighth of a PNG picture: what a phone has to download."""
import ctypes

from rsvg import INT, POINTER, library

QUALITY = 88
webp = library('libwebp.so.7', WebPEncodeRGBA=(ctypes.c_size_t, POINTER, INT, INT, INT, ctypes.c_float, POINTER), WebPFree=(None, POINTER))


def write(path, rows):
    width, found = len(rows[0]) // 4, POINTER()
    size = webp.WebPEncodeRGBA(b''.join(rows), width, len(rows), width * 4, QUALITY, ctypes.byref(found))
    if not size:
        raise ValueError(f'{path} could not be written')
    path.write_bytes(ctypes.string_at(found, size))
    webp.WebPFree(found)
