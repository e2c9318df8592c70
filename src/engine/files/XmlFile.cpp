#include "engine/files/XmlFile.h"
#include "base/Log.h"
#include "base/Text.h"
#include "engine/Asset.h"
#include "engine/files/Package.h"

XmlFile::XmlFile(std::string_view inPath, std::string_view inExtension)
    : _source(Package::PlaceOf(inPath, inExtension))
{
    if (auto text = Package::Read(inPath, inExtension)) {
        _text = std::move(*text);
        Read();
    }
}

XmlFile XmlFile::Near(std::string_view inPath, std::string_view inExtension)
{
    const auto bundled = AssetSource::ReadFile(inPath, inExtension);
    return bundled.text.empty() ? XmlFile(inPath, inExtension) : OfText(bundled.text, bundled.place);
}

XmlFile XmlFile::OfText(std::string_view inText, std::string_view inSource)
{
    XmlFile file;
    file._source = inSource;
    file._text = inText;
    file.Read();
    return file;
}

void XmlFile::Read()
{
    const auto result = _document.load_buffer(_text.data(), _text.size());
    if (result)
        return;
    Report(result.offset, result.description());
    _document.reset();
}

void XmlFile::Report(pugi::xml_node inElement, std::string_view inMessage) const
{
    Report(inElement.offset_debug(), inMessage);
}

void XmlFile::Report(ptrdiff_t inOffset, std::string_view inMessage) const
{
    const auto end = _text.begin() + std::clamp<ptrdiff_t>(inOffset, 0, _text.size());
    const auto line = std::count(_text.begin(), end, '\n') + 1;
    Log::Error(Text::Format("{0}:{1}: {2}", _source, int64_t(line), inMessage));
}
