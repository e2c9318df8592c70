/*
 * Packs and unpacks byte strings with bzip2, wholly in memory. Both directions share the loop in
 * Run, which calls the library's step function, gathers the output until the stream reports its
 * end, and throws on an error code.
 */
#include "storage/MRVZip.h"
#include "base/Text.h"
#include <bzlib.h>

namespace {
/// Bytes. A level has a few thousand.
constexpr unsigned LONGEST = 4'000'000;

/// Feeds all of inBytes through one step function until the stream ends.
template <class Step> std::string Run(bz_stream& ioStream, std::string_view inBytes, Step inStep)
{
    std::string result;
    std::vector<char> buffer(64 * 1024);
    ioStream.next_in = const_cast<char*>(inBytes.data());
    ioStream.avail_in = unsigned(inBytes.size());
    for (int state = BZ_OK; state != BZ_STREAM_END;) {
        ioStream.next_out = buffer.data();
        ioStream.avail_out = unsigned(buffer.size());
        state = inStep(&ioStream);
        const size_t written = buffer.size() - ioStream.avail_out;
        result.append(buffer.data(), written);
        // Errors are negative codes. A stream that is cut off gives none: its steps just yield
        // nothing more once the input is used up, and without the second test the loop would not
        // end.
        if (state < 0 || (state != BZ_STREAM_END && written == 0 && ioStream.avail_in == 0))
            throw std::runtime_error("The bzip2 stream is damaged");
    }
    return result;
}
} // namespace

std::string MRVZip::Compress(std::string_view inBytes)
{
    bz_stream stream{};
    // bzip2 takes levels from 1 to 9, so empty input gets 1, and 9 bytes or more get 9.
    BZ2_bzCompressInit(&stream, int(std::clamp<size_t>(inBytes.size(), 1, 9)), 0, 0);
    const std::unique_ptr<bz_stream, decltype(&BZ2_bzCompressEnd)> end(&stream, BZ2_bzCompressEnd);
    return Run(stream, inBytes, [](bz_stream* ioStream) { return BZ2_bzCompress(ioStream, BZ_FINISH); });
}

std::string MRVZip::Decompress(std::string_view inBytes)
{
    bz_stream stream{};
    BZ2_bzDecompressInit(&stream, 0, 0);
    const std::unique_ptr<bz_stream, decltype(&BZ2_bzDecompressEnd)> end(&stream, BZ2_bzDecompressEnd);
    return Run(stream, inBytes, [](bz_stream* ioStream) {
        // Tested before each step, so the result outgrows LONGEST by one buffer of 65,536 bytes at
        // most.
        if (ioStream->total_out_lo32 > LONGEST)
            throw std::runtime_error(
                Text::Format("A bzip2 stream holds more than {0} bytes", size_t(LONGEST)));
        return BZ2_bzDecompress(ioStream);
    });
}
