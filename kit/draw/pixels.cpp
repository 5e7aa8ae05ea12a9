#include "kit/draw/pixels.h"
#include <cstdio>
#include <cstring>
#include <jpeglib.h>
#include <png.h>
#include <setjmp.h>
#include <webp/decode.h>


static std::optional<Pixels> DecodePng(std::string_view bytes)
{
    png_image image{};
    image.version = PNG_IMAGE_VERSION;
    if (!png_image_begin_read_from_memory(&image, bytes.data(), bytes.size())) return {};
    image.format = PNG_FORMAT_RGBA;
    Pixels pixels(int(image.width), int(image.height));
    if (!png_image_finish_read(&image, nullptr, pixels.rgba.data(), -int(image.width) * 4, nullptr)) return png_image_free(&image), std::nullopt;
    return pixels;
}

static std::optional<Pixels> DecodeWebp(std::string_view bytes)
{
    int width = 0, height = 0;
    auto* data = reinterpret_cast<const std::uint8_t*>(bytes.data());
    if (!WebPGetInfo(data, bytes.size(), &width, &height)) return {};
    Pixels pixels(width, height);
    WebPDecoderConfig config;
    WebPInitDecoderConfig(&config);
    config.options.flip = 1;
    config.options.use_threads = 1;
    config.output.colorspace = MODE_RGBA;
    config.output.is_external_memory = 1;
    config.output.u.RGBA = {pixels.rgba.data(), width * 4, pixels.rgba.size()};
    if (WebPDecode(data, bytes.size(), &config) != VP8_STATUS_OK) return {};
    return pixels;
}

struct JpegTrouble { jpeg_error_mgr manager; jmp_buf back; };

static void JumpBack(j_common_ptr jpeg) { longjmp(reinterpret_cast<JpegTrouble*>(jpeg->err)->back, 1); }

static std::optional<Pixels> DecodeJpeg(std::string_view bytes)
{
    jpeg_decompress_struct jpeg;
    JpegTrouble trouble;
    jpeg.err = jpeg_std_error(&trouble.manager);
    trouble.manager.error_exit = JumpBack;
    trouble.manager.output_message = [](j_common_ptr) {};
    Pixels pixels;
    if (setjmp(trouble.back)) return jpeg_destroy_decompress(&jpeg), std::nullopt;
    jpeg_create_decompress(&jpeg);
    jpeg_mem_src(&jpeg, reinterpret_cast<const unsigned char*>(bytes.data()), bytes.size());
    jpeg_read_header(&jpeg, TRUE);
    jpeg.out_color_space = JCS_EXT_RGBA;
    jpeg_start_decompress(&jpeg);
    pixels = Pixels(int(jpeg.output_width), int(jpeg.output_height));
    while (jpeg.output_scanline < jpeg.output_height) {
        JSAMPROW row = pixels.At(0, pixels.height - 1 - int(jpeg.output_scanline));
        jpeg_read_scanlines(&jpeg, &row, 1);
    }
    jpeg_finish_decompress(&jpeg);
    jpeg_destroy_decompress(&jpeg);
    return pixels;
}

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
    png_set_write_fn(png, &out, [](png_structp png, png_bytep data, size_t size) {
        static_cast<std::string*>(png_get_io_ptr(png))->append(reinterpret_cast<char*>(data), size);
    }, nullptr);
    png_set_compression_level(png, 1);              // a picture taken is looked at once: speed counts
    png_set_IHDR(png, info, pixels.width, pixels.height, 8, PNG_COLOR_TYPE_RGBA, PNG_INTERLACE_NONE, PNG_COMPRESSION_TYPE_DEFAULT, PNG_FILTER_TYPE_DEFAULT);
    png_write_info(png, info);
    for (int y = pixels.height - 1; y >= 0; --y) png_write_row(png, pixels.At(0, y));
    png_write_end(png, info);
    png_destroy_write_struct(&png, &info);
    return out;
}

std::string EncodeJpeg(const Pixels& pixels, int quality)
{
    jpeg_compress_struct jpeg;
    jpeg_error_mgr trouble;
    jpeg.err = jpeg_std_error(&trouble);
    jpeg_create_compress(&jpeg);
    unsigned char* bytes = nullptr;
    unsigned long size = 0;
    jpeg_mem_dest(&jpeg, &bytes, &size);
    jpeg.image_width = pixels.width, jpeg.image_height = pixels.height;
    jpeg.input_components = 4, jpeg.in_color_space = JCS_EXT_RGBX;
    jpeg_set_defaults(&jpeg);
    jpeg_set_quality(&jpeg, quality, TRUE);
    jpeg_start_compress(&jpeg, TRUE);
    for (int y = pixels.height - 1; y >= 0; --y) {
        auto* row = const_cast<JSAMPROW>(pixels.At(0, y));
        jpeg_write_scanlines(&jpeg, &row, 1);
    }
    jpeg_finish_compress(&jpeg);
    jpeg_destroy_compress(&jpeg);
    std::string out(reinterpret_cast<char*>(bytes), size);
    free(bytes);
    return out;
}
