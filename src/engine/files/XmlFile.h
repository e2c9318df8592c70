#pragma once
#include "base/Common.h"
#include <pugixml.hpp>

/// An XML text that can point at its own faults.
class XmlFile {
public:
    /// A file of the package. Reads as empty when there is none; a broken one is reported as well.
    XmlFile(std::string_view inPath, std::string_view inExtension);
    /// A file of the bundle that is being read, or else of the package.
    static XmlFile Near(std::string_view inPath, std::string_view inExtension);
    /// inSource names the text in reports.
    static XmlFile OfText(std::string_view inText, std::string_view inSource);
    XmlFile(XmlFile&&) = default;

    /// The outermost element; empty when the text is broken.
    pugi::xml_node Root() const { return _document.document_element(); }
    /// The file's place on the disk.
    const std::string& Source() const { return _source; }
    /// One log line with the file and the line that the element stands on.
    void Report(pugi::xml_node inElement, std::string_view inMessage) const;

private:
    XmlFile() = default;
    void Read();
    void Report(ptrdiff_t inOffset, std::string_view inMessage) const;

    std::string _source, _text;
    pugi::xml_document _document;
};
