#include "storage/Gzip.h"
#include "base/Log.h"
#include "base/Text.h"
#include <zlib.h>

// Tells zlib to write and read gzip's own head and end.
constexpr int GZIP_FORMAT = 16 + MAX_WBITS;

std::string Gzip::Compress(std::string_view inBytes)
{
    z_stream stream{};
    deflateInit2(&stream, Z_BEST_SPEED, Z_DEFLATED, GZIP_FORMAT, MAX_MEM_LEVEL, Z_DEFAULT_STRATEGY);
    std::string result(deflateBound(&stream, inBytes.size()), '\0');
    stream.next_in = reinterpret_cast<Bytef*>(const_cast<char*>(inBytes.data()));
    stream.avail_in = unsigned(inBytes.size());
    stream.next_out = reinterpret_cast<Bytef*>(result.data());
    stream.avail_out = unsigned(result.size());
    deflate(&stream, Z_FINISH);
    result.resize(stream.total_out);
    deflateEnd(&stream);
    return result;
}

std::optional<std::string> Gzip::Decompress(std::string_view inBytes, size_t inMost)
{
    z_stream stream{};
    inflateInit2(&stream, GZIP_FORMAT);
    const std::unique_ptr<z_stream, decltype(&inflateEnd)> end(&stream, inflateEnd);
    stream.next_in = reinterpret_cast<Bytef*>(const_cast<char*>(inBytes.data()));
    stream.avail_in = unsigned(inBytes.size());
    std::string result;
    std::vector<char> buffer(64 * 1024);
    int state;
    do {
        stream.next_out = reinterpret_cast<Bytef*>(buffer.data());
        stream.avail_out = unsigned(buffer.size());
        state = inflate(&stream, Z_NO_FLUSH);
        result.append(buffer.data(), buffer.size() - stream.avail_out);
        if (result.size() > inMost) {
            Log::Error(Text::Format("A gzip stream holds more than {0} bytes", inMost));
            return std::nullopt;
        }
    } while (state == Z_OK);
    return state == Z_STREAM_END ? std::optional(std::move(result)) : std::nullopt;
}
