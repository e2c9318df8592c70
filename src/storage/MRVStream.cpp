#include "storage/MRVStream.h"
#include "base/Text.h"

void MRVStream::Close()
{
    *this = MRVStream("");
    _isOpen = false;
}

std::string_view MRVStream::Next(size_t inCount) const
{
    if (!_isOpen)
        throw std::logic_error("The stream is closed");
    if (inCount > BytesAvailable())
        throw std::out_of_range("The stream ends here");
    return std::string_view(_bytes).substr(std::min(_position, _bytes.size()), inCount);
}

std::string MRVStream::ReadBytes(size_t inCount)
{
    const std::string_view bytes = Next(std::min(inCount, BytesAvailable()));
    _position += bytes.size();
    return std::string(bytes);
}

void MRVStream::WriteBytes(std::string_view inBytes)
{
    // The bytes may be those of this stream.
    const std::string bytes(inBytes);
    const size_t end = _position + bytes.size();
    if (end > _bytes.size()) {
        if (!_canGrow)
            throw std::out_of_range("The stream can't grow");
        _bytes.resize(end);
    }
    _bytes.replace(_position, bytes.size(), bytes);
    _position = end;
}

std::string MRVStream::ReadUTF(int inHeaderSize)
{
    const int64_t length = inHeaderSize == 1   ? Read<uint8_t>()
                           : inHeaderSize == 2 ? Read<int16_t>()
                                               : Read<int32_t>();
    // A negative length becomes a huge one, which `Next` refuses.
    const std::string text(Next(size_t(length)));
    _position += text.size();
    return text;
}

void MRVStream::WriteUTF(std::string_view inText, int inHeaderSize)
{
    const size_t longest = inHeaderSize == 1 ? UINT8_MAX : inHeaderSize == 2 ? INT16_MAX : INT32_MAX;
    if (inText.size() > longest)
        throw std::length_error("The text is too long for its header");
    if (inHeaderSize == 1)
        Write(uint8_t(inText.size()));
    else if (inHeaderSize == 2)
        Write(int16_t(inText.size()));
    else
        Write(int32_t(inText.size()));
    WriteBytes(inText);
}

std::string MRVStream::ToString() const
{
    return Text::Format("MRVStream(position: {0}, length: {1})", _position, Length());
}
