"""Draws SVG in this very process: to start a program for each picture, and to unpack what it packed, took four times as long."""
import ctypes
import re
from ctypes import POINTER, byref, c_char_p, c_double, c_int, c_size_t, c_void_p

import numpy

svg_library, canvas, objects = (ctypes.CDLL(name) for name in ("librsvg-2.so.2", "libcairo.so.2", "libgobject-2.0.so.0"))


class Rectangle(ctypes.Structure):
    _fields_ = [(name, c_double) for name in ("x", "y", "width", "height")]


def declare(library, name, answer, *arguments):
    function = getattr(library, name)
    function.restype, function.argtypes = answer, arguments
    return function


new_drawing = declare(svg_library, "rsvg_handle_new_with_flags", c_void_p, c_int)
write = declare(svg_library, "rsvg_handle_write", c_int, c_void_p, c_char_p, c_size_t, c_void_p)
close = declare(svg_library, "rsvg_handle_close", c_int, c_void_p, c_void_p)
set_dpi = declare(svg_library, "rsvg_handle_set_dpi", None, c_void_p, c_double)
get_size = declare(svg_library, "rsvg_handle_get_intrinsic_size_in_pixels", c_int, c_void_p, POINTER(c_double), POINTER(c_double))
render = declare(svg_library, "rsvg_handle_render_document", c_int, c_void_p, c_void_p, POINTER(Rectangle), c_void_p)
new_surface = declare(canvas, "cairo_image_surface_create_for_data", c_void_p, c_void_p, c_int, c_int, c_int, c_int)
new_pen = declare(canvas, "cairo_create", c_void_p, c_void_p)
drop_pen = declare(canvas, "cairo_destroy", None, c_void_p)
drop_surface = declare(canvas, "cairo_surface_destroy", None, c_void_p)
drop = declare(objects, "g_object_unref", None, c_void_p)

# Blurs take and give back much memory, again and again. Kept, it needn't be asked of the system each time.
TRIM_THRESHOLD, TOP_PAD, MMAP_THRESHOLD = -1, -2, -3
for what, size in (TRIM_THRESHOLD, (1 << 31) - 1), (TOP_PAD, 1 << 28), (MMAP_THRESHOLD, 1 << 30):
    ctypes.CDLL(None).mallopt(what, size)


def size_of(svg):
    head = svg[:2000].decode(errors="ignore")
    return [float(re.search(rf'<svg[^>]* {side}="([\d.]+)', head).group(1)) for side in ("width", "height")]


def draw(svg, zoom):
    """Its pixels: rows from the top, each red, green, blue, alpha."""
    drawing = new_drawing(1)                        # as large as it likes
    if not write(drawing, svg, len(svg), None) or not close(drawing, None):
        raise ValueError("this is no drawing: " + svg[:200].decode(errors="replace"))
    set_dpi(drawing, 96)
    width, height = c_double(), c_double()
    get_size(drawing, byref(width), byref(height))
    wide, high = width.value * zoom, height.value * zoom
    pixels = numpy.zeros((int(-(-high // 1)), int(-(-wide // 1)), 4), numpy.uint8)
    surface = new_surface(pixels.ctypes.data, 0, pixels.shape[1], pixels.shape[0], pixels.shape[1] * 4)
    pen = new_pen(surface)
    drawn = render(drawing, pen, byref(Rectangle(0, 0, wide, high)), None)
    drop_pen(pen), drop_surface(surface), drop(drawing)
    if not drawn:
        raise ValueError("this cannot be drawn: " + svg[:200].decode(errors="replace"))
    alpha = pixels[:, :, 3:].astype(numpy.uint32)   # the colours come in another order, multiplied by it
    colours = (pixels[:, :, 2::-1].astype(numpy.uint32) * 255 + alpha // 2) // numpy.maximum(alpha, 1)
    return numpy.concatenate([colours.astype(numpy.uint8), pixels[:, :, 3:]], 2)
