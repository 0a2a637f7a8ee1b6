"""Draws SVG to pixels and writes PNG files, with the libraries of librsvg.

Pixels are bytes: red, green, blue, opacity (not premultiplied), the top row first.
"""
import ctypes

POINTER, INT, TEXT = ctypes.c_void_p, ctypes.c_int, ctypes.c_char_p


class Error(ctypes.Structure):
    _fields_ = [('domain', ctypes.c_uint32), ('code', INT), ('message', TEXT)]


def library(name, **functions):
    loaded = ctypes.CDLL(name)
    for function, (result, *arguments) in functions.items():
        getattr(loaded, function).restype = result
        getattr(loaded, function).argtypes = arguments
    return loaded


rsvg = library('librsvg-2.so.2', rsvg_handle_new_from_data=(POINTER, TEXT, ctypes.c_size_t, POINTER),
               rsvg_handle_get_pixbuf=(POINTER, POINTER))
pixbuf = library('libgdk_pixbuf-2.0.so.0', gdk_pixbuf_get_width=(INT, POINTER), gdk_pixbuf_get_height=(INT, POINTER),
                 gdk_pixbuf_get_rowstride=(INT, POINTER), gdk_pixbuf_get_pixels=(POINTER, POINTER),
                 gdk_pixbuf_new_from_data=(POINTER, TEXT, INT, INT, INT, INT, INT, INT, POINTER, POINTER),
                 gdk_pixbuf_savev=(INT, POINTER, TEXT, TEXT, POINTER, POINTER, POINTER))
gobject = library('libgobject-2.0.so.0', g_object_unref=(None, POINTER))

# A picture takes dozens of large blocks in turn. What was freed is used again; else the system clears new pages for each.
TRIM_THRESHOLD, MMAP_THRESHOLD = -1, -3  # of malloc.h
memory = library('libc.so.6', mallopt=(INT, INT, INT))
memory.mallopt(MMAP_THRESHOLD, 32 << 20)
memory.mallopt(TRIM_THRESHOLD, 512 << 20)


def draw(svg, width, height):
    """The rows of the picture, each a bytearray."""
    data, error = svg.encode(), ctypes.POINTER(Error)()
    handle = rsvg.rsvg_handle_new_from_data(data, len(data), ctypes.byref(error))
    if not handle:
        raise ValueError(error.contents.message.decode())
    picture = rsvg.rsvg_handle_get_pixbuf(handle)
    gobject.g_object_unref(handle)
    if not picture or (pixbuf.gdk_pixbuf_get_width(picture), pixbuf.gdk_pixbuf_get_height(picture)) != (width, height):
        raise ValueError(f'could not be drawn at {width} x {height}')
    start, stride = pixbuf.gdk_pixbuf_get_pixels(picture), pixbuf.gdk_pixbuf_get_rowstride(picture)
    rows = [bytearray(ctypes.string_at(start + y * stride, width * 4)) for y in range(height)]
    gobject.g_object_unref(picture)
    return rows


def write_png(path, rows):
    width = len(rows[0]) // 4
    picture = pixbuf.gdk_pixbuf_new_from_data(data := b''.join(rows), 0, True, 8, width, len(rows), width * 4, None, None)
    error = ctypes.POINTER(Error)()
    if not pixbuf.gdk_pixbuf_savev(picture, str(path).encode(), b'png', None, None, ctypes.byref(error)):
        raise OSError(error.contents.message.decode())
    gobject.g_object_unref(picture)
    del data  # the picture pointed into it
