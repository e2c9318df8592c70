#pragma once
#include "base/Common.h"

/// Numbers and texts in one row of bytes, read and written at a position that moves on. Numbers stand with
/// their lowest byte first. What would go past the end throws std::out_of_range.
class MRVStream {
public:
    /// Empty, and grows with what is written.
    MRVStream() = default;
    /// Over these bytes; it keeps their number.
    explicit MRVStream(std::string inBytes) : _bytes(std::move(inBytes)), _canGrow(false) {}

    size_t Position() const { return _position; }
    void SetPosition(size_t inPosition) { _position = inPosition; }
    size_t Length() const { return _bytes.size(); }
    size_t BytesAvailable() const { return _bytes.size() - std::min(_position, _bytes.size()); }
    /// All of them, wherever the position is.
    const std::string& Bytes() const { return _bytes; }

    /// Lets go of the bytes; to read or write afterwards throws std::logic_error.
    void Close();
    bool CanRead() const { return _isOpen; }
    bool CanWrite() const { return _isOpen; }

    template <class Number> Number Read()
    {
        const Number number = Peek<Number>();
        _position += sizeof number;
        return number;
    }
    /// Without moving on.
    template <class Number> Number Peek() const
    {
        static_assert(std::is_arithmetic_v<Number>);
        Number number;
        std::memcpy(&number, Next(sizeof number).data(), sizeof number);
        return number;
    }
    template <class Number> void Write(Number inNumber)
    {
        static_assert(std::is_arithmetic_v<Number>);
        WriteBytes({reinterpret_cast<const char*>(&inNumber), sizeof inNumber});
    }

    /// Fewer at the end.
    std::string ReadBytes(size_t inCount);
    void WriteBytes(std::string_view inBytes);

    /// A text stands behind its length in bytes, which takes 1, 2 or 4 bytes itself: up to 255, 32,767 and
    /// 2,147,483,647. A longer text throws std::length_error.
    std::string ReadUTF(int inHeaderSize);
    void WriteUTF(std::string_view inText, int inHeaderSize);

    /// "MRVStream(position: 4, length: 10)"
    std::string ToString() const;

private:
    std::string_view Next(size_t inCount) const;

    std::string _bytes;
    size_t _position = 0;
    bool _canGrow = true, _isOpen = true;
};
