/*
 * Turns PNG, WebP and JPEG bytes into Pixels and Pixels into PNG or JPEG. DecodePicture picks the
 * decoder by the first bytes; each decoder checks the size in the head before it makes room for
 * the picture, and gives none on failure. These formats store the top row first while Pixels
 * begins with the bottom one, so each way in or out turns the rows over.
 */
#include "kit/draw/pixels.h"
#include <cstdio>
#include <cstring>
#include <jpeglib.h>
#include <png.h>
#include <setjmp.h>
#include <stdexcept>
#include <webp/decode.h>

/// A damaged head may speak of more than any memory holds.
static bool IsPossible(std::int64_t width, std::int64_t height) { return width > 0 && height > 0 && width * height <= 1 << 25; }

static std::optional<Pixels> DecodePng(std::string_view bytes)
{
    png_image image{};
    image.version = PNG_IMAGE_VERSION;
    if (!png_image_begin_read_from_memory(&image, bytes.data(), bytes.size())) return {};
    // The limit of 1 << 25 pixels means 128 MB of RGBA. Reading has begun by now, so libpng's own
    // memory must be freed on the way out.
    if (!IsPossible(image.width, image.height)) return png_image_free(&image), std::nullopt;
    // Set after the head was read, which puts the file's own format here; libpng then converts to
    // 8-bit RGBA.
    image.format = PNG_FORMAT_RGBA;
    Pixels pixels(int(image.width), int(image.height));
    // A negative row length makes libpng write the bottom row first.
    if (!png_image_finish_read(&image, nullptr, pixels.rgba.data(), -int(image.width) * 4, nullptr)) return png_image_free(&image), std::nullopt;
    return pixels;
}

static std::optional<Pixels> DecodeWebp(std::string_view bytes)
{
    int width = 0, height = 0;
    auto* data = reinterpret_cast<const std::uint8_t*>(bytes.data());
    if (!WebPGetInfo(data, bytes.size(), &width, &height) || !IsPossible(width, height)) return {};
    Pixels pixels(width, height);
    WebPDecoderConfig config;
    // This fills the whole struct with defaults, so it has to come before the options.
    WebPInitDecoderConfig(&config);
    config.options.flip = 1;
    config.options.use_threads = 1;
    config.output.colorspace = MODE_RGBA;
    // The decoder writes straight into the pixels, so there is no buffer of its own to copy or
    // free.
    config.output.is_external_memory = 1;
    config.output.u.RGBA = {pixels.rgba.data(), width * 4, pixels.rgba.size()};
    if (WebPDecode(data, bytes.size(), &config) != VP8_STATUS_OK) return {};
    return pixels;
}

/// What is changed on the way lies in here: a jump back leaves local variables undefined.
struct JpegReading { jpeg_error_mgr trouble; jmp_buf back; Pixels pixels; };

// The cast holds only as long as trouble is the first member of JpegReading, because err points to
// that member.
static void JumpBack(j_common_ptr jpeg) { longjmp(reinterpret_cast<JpegReading*>(jpeg->err)->back, 1); }

static std::optional<Pixels> DecodeJpeg(std::string_view bytes)
{
    jpeg_decompress_struct jpeg;
    JpegReading reading;
    jpeg.err = jpeg_std_error(&reading.trouble);
    reading.trouble.error_exit = JumpBack;
    reading.trouble.emit_message = [](j_common_ptr jpeg, int level) { if (level < 0) JumpBack(jpeg); };      // libjpeg would guess what is missing
    // Gives 0 at first; a later jump comes back here with 1. That way all failures below share one
    // clean-up.
    if (setjmp(reading.back)) return jpeg_destroy_decompress(&jpeg), std::nullopt;
    jpeg_create_decompress(&jpeg);
    jpeg_mem_src(&jpeg, reinterpret_cast<const unsigned char*>(bytes.data()), bytes.size());
    jpeg_read_header(&jpeg, TRUE);
    // Has to follow jpeg_read_header, which sets its own choice. JPEG knows no alpha, so it is
    // filled with 255.
    jpeg.out_color_space = JCS_EXT_RGBA;
    if (!IsPossible(jpeg.image_width, jpeg.image_height)) JumpBack(reinterpret_cast<j_common_ptr>(&jpeg));
    jpeg_start_decompress(&jpeg);
    auto& pixels = reading.pixels;
    pixels = Pixels(int(jpeg.output_width), int(jpeg.output_height));
    while (jpeg.output_scanline < jpeg.output_height) {
        // Of 4 rows, scanline 0 goes to row 3 and scanline 3 to row 0. jpeg_read_scanlines moves
        // output_scanline on.
        JSAMPROW row = pixels.At(0, pixels.height - 1 - int(jpeg.output_scanline));
        jpeg_read_scanlines(&jpeg, &row, 1);
    }
    jpeg_finish_decompress(&jpeg);
    jpeg_destroy_decompress(&jpeg);
    // pixels is a reference, so without the move the whole picture would be copied.
    return std::move(pixels);
}

// Goes by the content, not by a file name. RIFF holds other kinds of files too; WebPGetInfo turns
// those away.
std::optional<Pixels> DecodePicture(std::string_view bytes)
{
    if (bytes.starts_with("\x89PNG")) return DecodePng(bytes);
    if (bytes.starts_with("RIFF")) return DecodeWebp(bytes);
    if (bytes.starts_with("\xff\xd8")) return DecodeJpeg(bytes);
    return {};
}

std::string EncodePng(const Pixels& pixels)
{
    std::string out;
    auto* png = png_create_write_struct(PNG_LIBPNG_VER_STRING, nullptr, nullptr, nullptr);
    auto* info = png_create_info_struct(png);
    // libpng hands over its output piece by piece, and each piece is added to the string. It is
    // complete only after png_write_end.
    png_set_write_fn(png, &out, [](png_structp png, png_bytep data, size_t size) {
        static_cast<std::string*>(png_get_io_ptr(png))->append(reinterpret_cast<char*>(data), size);
    }, nullptr);
    png_set_compression_level(png, 1);              // speed counts: a child may be painting on it
    // Without filters libpng needn't try several on each row.
    png_set_filter(png, PNG_FILTER_TYPE_BASE, PNG_FILTER_NONE);
    png_set_IHDR(png, info, pixels.width, pixels.height, 8, PNG_COLOR_TYPE_RGBA, PNG_INTERLACE_NONE,
        PNG_COMPRESSION_TYPE_DEFAULT, PNG_FILTER_TYPE_DEFAULT);
    png_write_info(png, info);
    for (int y = pixels.height - 1; y >= 0; --y) png_write_row(png, pixels.At(0, y));
    png_write_end(png, info);
    png_destroy_write_struct(&png, &info);
    return out;
}

std::string EncodeJpeg(const Pixels& pixels, int quality)
{
    // The standard error handler of libjpeg ends the process, so an empty picture is refused
    // before it gets that far.
    if (pixels.width < 1 || pixels.height < 1) throw std::invalid_argument("a picture without width or height can't be stored");
    jpeg_compress_struct jpeg;
    jpeg_error_mgr trouble;
    jpeg.err = jpeg_std_error(&trouble);
    jpeg_create_compress(&jpeg);
    unsigned char* bytes = nullptr;
    unsigned long size = 0;
    jpeg_mem_dest(&jpeg, &bytes, &size);
    jpeg.image_width = pixels.width, jpeg.image_height = pixels.height;
    // The fourth byte is skipped: alpha is lost, and clear pixels show whatever colour they hold.
    jpeg.input_components = 4, jpeg.in_color_space = JCS_EXT_RGBX;
    jpeg_set_defaults(&jpeg);
    // Only after jpeg_set_defaults, which would set the quality back to its own.
    jpeg_set_quality(&jpeg, quality, TRUE);
    jpeg_start_compress(&jpeg, TRUE);
    for (int y = pixels.height - 1; y >= 0; --y) {
        auto* row = const_cast<JSAMPROW>(pixels.At(0, y));
        jpeg_write_scanlines(&jpeg, &row, 1);
    }
    jpeg_finish_compress(&jpeg);
    jpeg_destroy_compress(&jpeg);
    // libjpeg sets bytes and size by the time it has finished. The buffer comes from malloc and
    // belongs to the caller, hence the copy and the free.
    std::string out(reinterpret_cast<char*>(bytes), size);
    free(bytes);
    return out;
}
