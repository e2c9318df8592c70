/*
 * Turns XML text into trees of scene objects and keeps each tree read from the package, so that
 * later requests get the same one. A reader goes over its elements twice: first it builds objects
 * and components and sets plain values, then it binds references, since these may name objects
 * that stand further down. A nested template comes in through the same Load, so reading recurses
 * across files; the empty entry in KNOWN and the shared DEPTH put an end to templates that hold
 * themselves. Whoever needs an object of their own gets a copy of the kept tree.
 */
#include "engine/Template.h"
#include "base/Log.h"
#include "engine/files/BundledType.h"
#include "engine/files/Package.h"
#include "engine/files/XmlFile.h"

namespace {
// Templates by lower-case path. An empty entry is being read right now, or was found broken.
auto& KNOWN = *new std::unordered_map<std::string, std::unique_ptr<SceneObject>>;

/// The largest template of the game has 800 objects, 13 deep. Copies count in full: templates that hold each
/// other twice would double at each step.
constexpr int MOST_OBJECTS = 10'000, DEEPEST = 100;

/// How many elements lie around the one that is being read, also in the templates that asked for this one.
int DEPTH = 0;
// Counts one level for as long as it lives, so each way out of Fill gives the level back, the
// early return too. A copy would take off a level that it never added, hence none can be made.
struct Deeper {
    Deeper() { ++DEPTH; }
    ~Deeper() { --DEPTH; }
    Deeper(const Deeper&) = delete;
};

// Counts the object itself: 1 without children, 3 for an object with a child that has a child.
int DepthOf(const SceneObject& inObject)
{
    int below = 0;
    for (size_t i = 0; i < inObject.ChildCount(); ++i)
        below = std::max(below, DepthOf(inObject.Child(i)));
    return below + 1;
}

template <class... Names> bool IsOneOf(std::string_view inName, Names... inNames)
{
    return ((inName == inNames) || ...);
}
} // namespace

/// Reads one template file.
class TemplateReader {
public:
    explicit TemplateReader(XmlFile inFile) : _file(std::move(inFile)) {}

    // Gives nullptr when the file has no root, when the root can't be made, or when a limit was
    // passed. In the last case Fill has stopped early and the tree is only partly filled, so it is
    // thrown away before any reference is bound.
    std::unique_ptr<SceneObject> Read()
    {
        if (!_file.Root())
            return nullptr;
        auto object = ReadObject(_file.Root());
        if (!object || _isTooLarge)
            return nullptr;
        // Only now do all objects stand. What came in as a copy was bound by the reader of its own
        // template, so this list holds just the components that this file writes or changes.
        for (const Written& written : _written)
            Bind(written);
        return object;
    }

private:
    /// A component as the file writes it. References are bound when the whole tree stands.
    struct Written {
        // Both the component and the element are borrowed: the component belongs to the tree, the
        // element to the document in _file, so neither may go before binding is done.
        Component& component;
        pugi::xml_node element;
        // True when this element added the component, false when it changes one that a copied
        // template or an earlier element brought along.
        bool isFresh;
    };
    enum class EStep { VALUES, REFERENCES };

    // ---- Objects

    std::unique_ptr<SceneObject> ReadObject(pugi::xml_node inElement)
    {
        if (std::string_view(inElement.name()) == "template")
            return ReadCopy(inElement);
        // The kind has to be known before the object is made, because a transform can't become a
        // rectangle later.
        const bool isRect =
            inElement.attribute("anchors") || inElement.attribute("pivot") || inElement.attribute("size");
        std::unique_ptr<SceneObject> object(new SceneObject(inElement.attribute("name").value(), isRect));
        Fill(*object, inElement);
        return object;
    }

    // What the asset source finds goes before the package's template of the same path. A nullptr
    // makes Fill leave out this one child; at the top of a file it makes the whole template
    // broken.
    std::unique_ptr<SceneObject> ReadCopy(pugi::xml_node inElement)
    {
        const std::string_view path = inElement.attribute("path").value();
        const auto bundled = AssetSource::Find<SceneObject>(path);
        const Ref<SceneObject> original = bundled ? bundled.Get() : Template::Load(path);
        // Also empty while that template is still being read. One that holds itself ends up here,
        // and the outer reading goes on without the inner copy.
        if (!original) {
            Report(inElement, Text::Format("there is no template '{0}'", path));
            return nullptr;
        }
        // The size is checked before copying, so a tree beyond the limit is never built. With
        // 6,000 objects counted in a template that is held twice, the first copy passes and the
        // second brings the sum above 10,000.
        int count = 0;
        original->ForEachBelow([&](auto&) { ++count; });
        if (!HasRoom(inElement, count, DepthOf(*original)))
            return nullptr;
        auto object = original->CopyTree();
        // The element's own attributes and children go onto the copy; the kept original stays as
        // it was read.
        Fill(*object, inElement);
        return object;
    }

    // Whether the template may have so many objects more. Once it may not, it is broken as a whole.
    bool HasRoom(pugi::xml_node inElement, int inCount, int inDepth)
    {
        // Exactly 10,000 objects and a depth of 100 still pass. At DEPTH 60 a tree 40 deep fits
        // and one of 41 does not. The exchange lets only the first excess be reported, however
        // many elements follow.
        _objects += inCount;
        if ((_objects > MOST_OBJECTS || DEPTH + inDepth > DEEPEST) && !std::exchange(_isTooLarge, true))
            Report(inElement, Text::Format("the template has more than {0} objects, or is deeper than {1}",
                                           MOST_OBJECTS, DEEPEST));
        return !_isTooLarge;
    }

    // Serves new objects, copies and "at" elements alike, so each of these counts as one object
    // and one level.
    void Fill(SceneObject& outObject, pugi::xml_node inElement)
    {
        // Has to come before HasRoom, which reads DEPTH and expects this element to be in it.
        const Deeper deeper;
        if (!HasRoom(inElement, 1, 0))
            return;
        for (const auto& attribute : inElement.attributes())
            if (!Set(outObject, attribute.name(), attribute.value()))
                Report(inElement, Text::Format("'{0}' can't be '{1}'", attribute.name(), attribute.value()));
        for (const auto& child : inElement.children()) {
            const std::string_view kind = child.name();
            if (IsOneOf(kind, "object", "template")) {
                // A child that can't be read is left out, and its siblings are still read.
                if (auto object = ReadObject(child))
                    outObject.Attach(std::move(object));
            } else if (kind == "at") {
                // Children are handled in file order, so the path can lead to what the copy
                // brought along or to an element further up, not to one that follows.
                const auto inner = outObject.Find(child.attribute("path").value());
                if (inner)
                    Fill(*inner, child);
                else
                    Report(child, Text::Format("there is no '{0}' inside", child.attribute("path").value()));
            } else if (child.type() == pugi::node_element) {
                // The test for the node type passes over text between the elements.
                ReadComponent(outObject, child);
            }
        }
    }

    // False stands both for a name the object doesn't know and for a value that can't be read;
    // Fill reports the two in the same words.
    static bool Set(SceneObject& outObject, std::string_view inName, std::string_view inValue)
    {
        Transform& transform = outObject.transform();
        RectTransform* rect = transform.AsRect();
        // The first argument picks the type to read and gives its start value. inSet runs only
        // after a successful read, so a bad value changes nothing.
        const auto read = [&](auto inValueOfKind, auto inSet) {
            const bool isRead = TextForm<decltype(inValueOfKind)>::Read(inValue, inValueOfKind);
            if (isRead)
                inSet(inValueOfKind);
            return isRead;
        };
        // Belongs to the element itself, which has used it already; it is accepted here so that
        // Fill doesn't report it.
        if (inName == "path")
            return true;
        if (inName == "name")
            return outObject.SetName(inValue), true;
        if (inName == "tag")
            return outObject.SetTag(inValue), true;
        if (inName == "active")
            return read(bool(), [&](bool inIsActive) { outObject._isActiveSelf = inIsActive; });
        // For an interface element x and y are relative to the anchors. They are stored that way,
        // so it makes no difference whether "anchors" stands before or after "at".
        if (inName == "at")
            return read(Vec3(), [&](Vec3 inPlace) {
                if (rect)
                    rect->SetAnchoredPosition(inPlace.XY()),
                        rect->SetLocalPosition(rect->LocalPosition() + Vec3(0, 0, inPlace.z));
                else
                    transform.SetLocalPosition(inPlace);
            });
        if (inName == "angle")
            return read(float(), [&](float inAngle) { transform.SetLocalAngle(inAngle); });
        if (inName == "angles")
            return read(Vec3(), [&](Vec3 inAngles) { transform.SetLocalAngles(inAngles); });
        // One number goes for all three axes; text that is not a single number is tried as a
        // vector. The vector starts with ones, so a part that reading leaves alone doesn't flatten
        // the object.
        if (inName == "scale")
            return read(float(), [&](float inScale) { transform.SetLocalScale(inScale); }) ||
                   read(Vec3(1, 1, 1), [&](Vec3 inScale) { transform.SetLocalScale(inScale); });
        // The rest needs a rectangle. On a copy of a plain object these attributes are reported,
        // as its kind is fixed.
        if (!rect)
            return false;
        if (inName == "pivot")
            return read(Vec2(), [&](Vec2 inPivot) { rect->SetPivot(inPivot); });
        if (inName == "size")
            return read(Vec2(), [&](Vec2 inSize) { rect->SetSizeDelta(inSize); });
        // "0.5,1" puts both anchors on one point. "0,0,1,1" is read as a Rect whose width and
        // height hold the upper anchor here, not a size.
        if (inName == "anchors")
            return read(Vec2(), [&](Vec2 inPoint) { rect->SetAnchors(inPoint, inPoint); }) ||
                   read(Rect(), [&](Rect inBoth) {
                       rect->SetAnchors({inBoth.x, inBoth.y}, {inBoth.width, inBoth.height});
                   });
        return false;
    }

    // ---- Components

    void ReadComponent(SceneObject& outObject, pugi::xml_node inElement)
    {
        const ComponentType* type = ComponentType::Find(inElement.name());
        if (!type)
            return Report(inElement, Text::Format("there is no component '{0}'", inElement.name()));
        // What a template already has is changed, not added again.
        const auto existing = outObject.GetComponent(inElement.name());
        Component& component = existing ? *existing : outObject.AddComponent(*type);
        // The default is the present state, so an element without the attribute leaves a copied
        // component as it is.
        component.SetEnabled(inElement.attribute("enabled").as_bool(component.IsEnabled()));
        ReadFields(component, inElement, component, EStep::VALUES, !existing);
        ReportUnknown(component, inElement);
        // Noted for existing components too, since the element may give them new references.
        _written.push_back({component, inElement, !existing});
    }

    void Bind(const Written& inWritten)
    {
        ReadFields(inWritten.component, inWritten.element, inWritten.component, EStep::REFERENCES,
                   inWritten.isFresh);
    }

    template <class Record>
    void ReadFields(Record& outRecord, pugi::xml_node inElement, Component& inComponent, EStep inStep,
                    bool inIsFresh)
    {
        ForEachField(outRecord, [&](const char* inName, const FieldType& inType, void* outField) {
            ReadField(inName, inType, outField, inElement, inComponent, inStep, inIsFresh);
        });
    }

    // Called in both steps; the kind of field decides in which of them something happens.
    // References wait for the second and texts are read in the first, while lists and records may
    // hold both and are entered each time.
    void ReadField(const char* inName, const FieldType& inType, void* outField, pugi::xml_node inElement,
                   Component& inComponent, EStep inStep, bool inIsFresh)
    {
        const auto attribute = inElement.attribute(inName);
        const auto child = inElement.child(inName);
        if (inType.refer) {
            // Without an attribute, a new component looks for the field's own name: TXT_count
            // binds to an object called TXT_count. A component that was there before keeps what it
            // has.
            if (inStep == EStep::REFERENCES && (attribute || inIsFresh))
                Refer(inType, outField, attribute ? attribute.value() : inName, inComponent, inElement);
        } else if (inType.readText) {
            if (inStep == EStep::VALUES && attribute && !inType.readText(outField, attribute.value()))
                Report(inElement, Text::Format("'{0}' can't be '{1}'", inName, attribute.value()));
        } else if (inType.element) {
            ReadList(inType, outField, attribute, child, inComponent, inStep);
        } else if (inType.fields && child) {
            // Without an element of its own the record keeps its values, and nothing inside it is
            // bound.
            ReadRecord(inType, outField, child, inComponent, inStep);
        }
    }

    void ReadRecord(const FieldType& inType, void* outRecord, pugi::xml_node inElement,
                    Component& inComponent, EStep inStep)
    {
        EachField list([&](const char* inName, const FieldType& inFieldType, void* outField) {
            // Never fresh: a reference inside a record is bound only when it is written out, not
            // by its own name.
            ReadField(inName, inFieldType, outField, inElement, inComponent, inStep, false);
        });
        inType.fields(outRecord, list);
    }

    // The first step appends the items, the second goes over the same texts and elements and
    // reaches the items by index. Both must therefore take a place for each entry, in the same
    // order: in a list that starts empty, two texts and one element get the places 0, 1 and 2 in
    // both steps.
    void ReadList(const FieldType& inType, void* outList, pugi::xml_attribute inTexts,
                  pugi::xml_node inElements, Component& inComponent, EStep inStep)
    {
        const FieldType& item = *inType.element;
        size_t index = 0;
        const auto place = [&]() -> void* {
            return inStep == EStep::VALUES ? inType.append(outList) : inType.at(outList, index++);
        };
        if (inTexts)
            for (const std::string& text : Text::Split(inTexts.value(), ',')) {
                void* itemPlace = place();
                if (item.refer && inStep == EStep::REFERENCES)
                    Refer(item, itemPlace, text, inComponent, inElements);
                else if (item.readText && inStep == EStep::VALUES)
                    item.readText(itemPlace, text);
            }
        for (const auto& element : inElements.children()) {
            void* itemPlace = place();
            // Records are entered in both steps, because they can hold values as well as
            // references.
            if (item.fields)
                ReadRecord(item, itemPlace, element, inComponent, inStep);
            else if (item.readText && inStep == EStep::VALUES)
                item.readText(itemPlace, element.text().get());
        }
    }

    // A name is looked for below the component's object; "." is that object, and "/" starts at the template's
    // top.
    void Refer(const FieldType& inType, void* outField, std::string_view inPath, Component& inComponent,
               pugi::xml_node inElement)
    {
        if (inPath == "none")
            return;
        const SceneObject* start = &inComponent.sceneObject();
        Ref<SceneObject> target;
        // The tree hangs on no parent while it is being bound, so the climb ends at the top of
        // this template.
        if (inPath.starts_with('/')) {
            while (start->_parent)
                start = start->_parent;
            target = start->Find(inPath.substr(1));
        } else {
            // The exact path goes first; only when it leads nowhere is the name searched for at
            // any depth.
            target = inPath == "." ? start->Find("") : start->Find(inPath);
            if (!target)
                target = start->FindAnywhere(inPath);
        }
        if (!target)
            return Report(inElement, Text::Format("{0} finds no '{1}' below '{2}'", inElement.name(), inPath,
                                                  inComponent.Name()));
        // The field takes the first thing that fits its type: the object, then its transform, then
        // its components in their order. With two fitting components the earlier one wins.
        if (inType.refer(outField, &*target) || inType.refer(outField, &target->transform()))
            return;
        for (const auto& component : target->Components())
            if (inType.refer(outField, component.get()))
                return;
        Report(inElement, Text::Format("'{0}' is no {1}", inPath, inType.name()));
    }

    // Only reports; what is known has been read by then. "enabled" is listed by hand because
    // ReadComponent reads it itself.
    void ReportUnknown(Component& inComponent, pugi::xml_node inElement)
    {
        std::vector<std::string_view> names = {"enabled"};
        ForEachField(inComponent,
                     [&](const char* inName, const FieldType&, void*) { names.push_back(inName); });
        const auto check = [&](std::string_view inName) {
            if (std::find(names.begin(), names.end(), inName) == names.end())
                Report(inElement, Text::Format("{0} has no field '{1}'", inElement.name(), inName));
        };
        for (const auto& attribute : inElement.attributes())
            check(attribute.name());
        for (const auto& child : inElement.children())
            if (child.type() == pugi::node_element)
                check(child.name());
    }

    void Report(pugi::xml_node inElement, std::string_view inMessage) { _file.Report(inElement, inMessage); }

    XmlFile _file;
    std::vector<Written> _written;
    // Grows only. Nested copies are added in full, though their own readers have counted them
    // before.
    int _objects = 0;
    bool _isTooLarge = false;
};

// Bundled templates go through the same reader, from text in memory. They are not entered in
// KNOWN, so UnloadAll doesn't touch them.
static const BundledType TEMPLATES(".xml", [](const BundledFile& inFile) -> Asset<SceneObject> {
    return std::shared_ptr(TemplateReader(XmlFile::OfText(inFile.bytes, inFile.place)).Read());
});

Ref<SceneObject> Template::Load(std::string_view inPath)
{
    // Spellings that differ only in case share one entry.
    const std::string key = Text::ToLower(inPath);
    // An empty entry gives nullptr too, so a broken template is not read again until UnloadAll.
    if (const auto known = KNOWN.find(key); known != KNOWN.end())
        return known->second.get();
    // A missing template gets no entry; each request looks for it and logs again.
    if (!Exists(inPath)) {
        Log::Warning(Text::Format("there is no template '{0}'", inPath));
        return nullptr;
    }
    // Must stand before reading begins: a template that names itself, directly or through others,
    // finds this entry and gets nullptr instead of being read without end.
    KNOWN[key] = nullptr;
    // What it names comes from the package, also when a template of a bundle has asked for it.
    const AssetSource::Within package(nullptr);
    auto object = TemplateReader(XmlFile(inPath, ".xml")).Read();
    // The entry is looked up anew, as reading may have added others. A failed reading leaves it
    // empty, which marks the template as broken.
    return (KNOWN[key] = std::move(object)).get();
}

// Changes made to the tree that Load returns show in the copies made after them.
Ref<SceneObject> Template::Instantiate(std::string_view inPath, Ref<SceneObject> inParent, EKeep inKeep)
{
    const auto original = Load(inPath);
    return original ? Ref<SceneObject>(original->Copy(inParent, inKeep)) : nullptr;
}

bool Template::Exists(std::string_view inPath)
{
    return !Package::PlaceOf(inPath, ".xml").empty();
}

// The marks of broken templates go as well, so these get another try.
void Template::UnloadAll()
{
    KNOWN.clear();
}
