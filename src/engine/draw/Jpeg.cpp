#include "engine/draw/Texture.h"
#include <csetjmp>
#include <jerror.h>
#include <jpeglib.h>

namespace {
/// A photo that is first blurred and then grows sharp takes about ten passes. Each goes over the whole
/// picture, so a file of few bytes could keep the game busy for long.
constexpr int MOST_PASSES = 100;

/// The library leaves by a long jump where it can't go on.
struct Errors : jpeg_error_mgr {
    std::jmp_buf exit;
    char message[JMSG_LENGTH_MAX];
};

void Leave(j_common_ptr inFile)
{
    Errors& errors = *static_cast<Errors*>(inFile->err);
    errors.format_message(inFile, errors.message);
    std::longjmp(errors.exit, 1);
}

// The library would go on after damage, and leave the rest grey. The bytes that some cameras leave between
// the parts do no harm.
void OnWarning(j_common_ptr inFile, int inLevel)
{
    if (inLevel < 0 && inFile->err->msg_code != JWRN_EXTRANEOUS_DATA)
        Leave(inFile);
}

void OnProgress(j_common_ptr inFile)
{
    if (reinterpret_cast<j_decompress_ptr>(inFile)->input_scan_number <= MOST_PASSES)
        return;
    Errors& errors = *static_cast<Errors*>(inFile->err);
    std::snprintf(errors.message, sizeof errors.message, "it has more than %d passes", MOST_PASSES);
    std::longjmp(errors.exit, 1);
}

// Nothing is made here that a long jump would leave behind.
bool ReadInto(Png::Picture& outPicture, std::string_view inBytes, Errors& outErrors)
{
    jpeg_decompress_struct file{};
    file.err = jpeg_std_error(&outErrors);
    outErrors.error_exit = Leave;
    outErrors.emit_message = OnWarning;
    if (setjmp(outErrors.exit)) {
        jpeg_destroy_decompress(&file);
        return false;
    }
    jpeg_create_decompress(&file);
    jpeg_progress_mgr progress{.progress_monitor = OnProgress};
    file.progress = &progress;
    jpeg_mem_src(&file, reinterpret_cast<const uint8_t*>(inBytes.data()), inBytes.size());
    jpeg_read_header(&file, TRUE);
    if (std::max(file.image_width, file.image_height) > Texture::LARGEST)
        ERREXIT1(&file, JERR_IMAGE_TOO_BIG, Texture::LARGEST);
    file.out_color_space = JCS_EXT_RGBA;
    jpeg_start_decompress(&file);
    outPicture.width = int(file.output_width);
    outPicture.height = int(file.output_height);
    const size_t row = size_t(outPicture.width) * 4;
    outPicture.pixels.resize(row * outPicture.height);
    while (file.output_scanline < file.output_height) {
        uint8_t* place = &outPicture.pixels[row * (file.output_height - 1 - file.output_scanline)];
        jpeg_read_scanlines(&file, &place, 1);
    }
    jpeg_finish_decompress(&file);
    jpeg_destroy_decompress(&file);
    return true;
}
} // namespace

std::optional<Png::Picture> Jpeg::Read(std::string_view inBytes, std::string& outError)
{
    Errors errors;
    Png::Picture picture;
    if (ReadInto(picture, inBytes, errors))
        return picture;
    outError = errors.message;
    return std::nullopt;
}
