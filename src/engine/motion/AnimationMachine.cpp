#include "engine/motion/AnimationMachine.h"
#include "base/Log.h"
#include "engine/SceneObject.h"
#include "engine/files/BundledType.h"
#include "engine/files/XmlFile.h"

namespace {
/// Of a state that ends on the next frame.
constexpr float SHORTEST = std::numeric_limits<float>::min();

using Property = AnimationMachine::ObjectProperty;

template <class T, class Get, class Set> constexpr Property Make(std::string_view inName, Get, Set)
{
    return {
        inName, FieldTypeOf<T>,
        [](const SceneObject& inObject, void* outValue) { *static_cast<T*>(outValue) = Get()(inObject); },
        [](SceneObject& inObject, const void* inValue) { Set()(inObject, *static_cast<const T*>(inValue)); }};
}

// As in templates: an interface element is placed relative to its anchors.
Vec3 PlaceOf(const SceneObject& inObject)
{
    const Transform& transform = inObject.transform();
    const RectTransform* rect = transform.AsRect();
    return rect ? Vec3(rect->AnchoredPosition(), rect->LocalPosition().z) : transform.LocalPosition();
}
void SetPlace(SceneObject& inObject, Vec3 inPlace)
{
    Transform& transform = inObject.transform();
    transform.SetLocalPosition(transform.LocalPosition() + inPlace - PlaceOf(inObject));
}

constexpr Property OBJECT_PROPERTIES[] = {
    Make<bool>(
        "active", [](auto& o) { return o.IsActiveSelf(); },
        [](auto& o, bool inIsOn) { o.SetActive(inIsOn); }),
    Make<Vec3>(
        "at", [](auto& o) { return PlaceOf(o); }, [](auto& o, Vec3 inPlace) { SetPlace(o, inPlace); }),
    Make<float>(
        "x", [](auto& o) { return PlaceOf(o).x; },
        [](auto& o, float inX) {
            SetPlace(o, {inX, PlaceOf(o).y, PlaceOf(o).z});
        }),
    Make<float>(
        "y", [](auto& o) { return PlaceOf(o).y; },
        [](auto& o, float inY) {
            SetPlace(o, {PlaceOf(o).x, inY, PlaceOf(o).z});
        }),
    Make<float>(
        "angle", [](auto& o) { return o.transform().LocalAngles().z; },
        [](auto& o, float inAngle) { o.transform().SetLocalAngle(inAngle); }),
    Make<Vec3>(
        "angles", [](auto& o) { return o.transform().LocalAngles(); },
        [](auto& o, Vec3 inAngles) { o.transform().SetLocalAngles(inAngles); }),
    Make<Vec3>(
        "scale", [](auto& o) { return o.transform().LocalScale(); },
        [](auto& o, Vec3 inScale) { o.transform().SetLocalScale(inScale); }),
    Make<Vec2>(
        "size", [](auto& o) { return o.rectTransform().SizeDelta(); },
        [](auto& o, Vec2 inSize) { o.rectTransform().SetSizeDelta(inSize); }),
};

// How many numbers a value of this type is made of: these run smoothly from key to key. 0 for types whose
// values jump.
int NumbersOf(const FieldType& inType)
{
    const std::pair<const FieldType*, int> TYPES[] = {
        {&FieldTypeOf<float>(), 1}, {&FieldTypeOf<Vec2>(), 2}, {&FieldTypeOf<Vec3>(), 3},
        {&FieldTypeOf<Color>(), 4}, {&FieldTypeOf<Rect>(), 4},
    };
    for (const auto& [type, numbers] : TYPES)
        if (type == &inType)
            return numbers;
    return 0;
}
} // namespace

/// Reads a machine, and the clips that stand in files of their own.
class MachineReader {
public:
    explicit MachineReader(AnimationMachine& outMachine) : _machine(outMachine) {}

    /// False when something was reported.
    bool Read(const XmlFile& inFile)
    {
        const auto root = inFile.Root();
        if (const auto from = root.attribute("from")) {
            const auto other = XmlFile::Near(from.value(), ".machine");
            if (other.Root())
                Read(other);
            else
                Report(inFile, root, Text::Format("there is no machine '{0}'", from.value()));
        }
        if (const auto start = root.attribute("start"))
            _machine._start = start.value();
        for (Event& event : ReadEvents(inFile, root))
            _machine._missing.events.push_back(std::move(event));
        SetLength(_machine._missing, SHORTEST);
        for (const auto& element : root.children("state"))
            ReadState(inFile, element);
        if (!_machine.Find(""))
            Report(inFile, root, Text::Format("there is no state '{0}' to start with", _machine._start));
        return _isSound;
    }

private:
    using Event = AnimationMachine::Event;
    using State = AnimationMachine::State;
    using Target = AnimationMachine::Target;
    using Track = AnimationMachine::Track;
    static constexpr float AT_END = std::numeric_limits<float>::infinity();

    void ReadState(const XmlFile& inFile, pugi::xml_node inElement)
    {
        State state;
        state.name = inElement.attribute("name").value();
        state.next = inElement.attribute("next").value();
        state.speed = ReadNumber(inFile, inElement, "speed", 1);
        if (const auto path = inElement.attribute("clip")) {
            const auto clip = XmlFile::Near(path.value(), ".clip");
            if (!clip.Root())
                return Report(inFile, inElement, Text::Format("there is no clip '{0}'", path.value()));
            ReadClip(clip, clip.Root(), state);
        } else {
            ReadClip(inFile, inElement, state);
        }
        _machine._states.push_back(std::move(state));
    }

    void ReadClip(const XmlFile& inFile, pugi::xml_node inElement, State& outState)
    {
        outState.isLoop = inElement.attribute("loop").as_bool();
        for (const auto& object : inElement.children("object"))
            ReadObject(inFile, object, outState);
        outState.events = ReadEvents(inFile, inElement);
        if (!outState.isLoop)
            for (const Event& event : _machine._missing.events)
                outState.events.push_back({AT_END, event.method, event.text});
        float end = 0;
        for (const Event& event : outState.events)
            end = std::max(end, event.time == AT_END ? 0 : event.time);
        for (const Track& track : outState.tracks)
            end = std::max(end, track.end);
        SetLength(outState, std::max(ReadNumber(inFile, inElement, "length", end), 0.0f));
    }

    static void SetLength(State& outState, float inLength)
    {
        std::stable_sort(outState.events.begin(), outState.events.end(),
                         [](const Event& inA, const Event& inB) { return inA.time < inB.time; });
        outState.length = inLength;
        for (Event& event : outState.events)
            event.time = std::min(event.time, inLength);
    }

    std::vector<Event> ReadEvents(const XmlFile& inFile, pugi::xml_node inElement)
    {
        std::vector<Event> events;
        for (const auto& event : inElement.children("event")) {
            events.push_back({ReadNumber(inFile, event, "at", AT_END), event.attribute("call").value(),
                              event.attribute("text").value()});
            if (events.back().method.empty())
                Report(inFile, event, "an event needs a method to call");
        }
        return events;
    }

    void ReadObject(const XmlFile& inFile, pugi::xml_node inElement, State& outState)
    {
        const std::string path = inElement.attribute("path").value();
        for (const auto& keys : inElement.attributes()) {
            if (std::string_view(keys.name()) == "path")
                continue;
            const auto property =
                std::find_if(std::begin(OBJECT_PROPERTIES), std::end(OBJECT_PROPERTIES),
                             [&](const Property& inEach) { return inEach.name == keys.name(); });
            if (property == std::end(OBJECT_PROPERTIES))
                Report(inFile, inElement, Text::Format("an object has no '{0}'", keys.name()));
            else
                ReadTrack(inFile, inElement, keys, {path, "", keys.name(), &property->type(), property},
                          outState);
        }
        for (const auto& element : inElement.children())
            if (element.type() == pugi::node_element)
                ReadComponent(inFile, element, path, outState);
    }

    void ReadComponent(const XmlFile& inFile, pugi::xml_node inElement, const std::string& inPath,
                       State& outState)
    {
        const ComponentType* type = ComponentType::Find(inElement.name());
        const auto sample = type ? type->Make() : nullptr;
        if (!sample)
            return Report(inFile, inElement, Text::Format("there is no component '{0}'", inElement.name()));
        for (const auto& keys : inElement.attributes()) {
            const FieldType* field = nullptr;
            ForEachField(*sample, [&](const char* inName, const FieldType& inType, void*) {
                if (std::string_view(inName) == keys.name())
                    field = &inType;
            });
            if (!field || !field->readText)
                Report(inFile, inElement,
                       Text::Format("{0} has no '{1}' for keys", inElement.name(), keys.name()));
            else
                ReadTrack(inFile, inElement, keys, {inPath, inElement.name(), keys.name(), field, nullptr},
                          outState);
        }
    }

    void ReadTrack(const XmlFile& inFile, pugi::xml_node inElement, pugi::xml_attribute inKeys,
                   Target inTarget, State& outState)
    {
        const auto keys = ReadKeys(inKeys.value());
        if (!keys)
            return Report(inFile, inElement, Text::Format("'{0}' are no keys", inKeys.value()));
        const FieldType& type = *inTarget.type;
        Track track{.target = Place(inTarget), .end = keys->back().time};
        track.curves.resize(NumbersOf(type));
        for (const KeyText& key : *keys) {
            const auto value = type.make();
            // One number scales all sides alike.
            const bool isEven = inTarget.ofObject && inTarget.property == "scale" && Text::ToFloat(key.value);
            const std::string text = isEven ? Text::Format("{0},{0},{0}", key.value) : std::string(key.value);
            if (!type.readText(value.get(), text))
                Report(inFile, inElement, Text::Format("'{0}' can't be '{1}'", inTarget.property, key.value));
            for (size_t i = 0; i < track.curves.size(); ++i)
                track.curves[i].Add(key.time, static_cast<const float*>(value.get())[i], key.ease);
            if (track.curves.empty())
                track.steps.emplace_back(key.time, value);
        }
        for (Curve& curve : track.curves)
            curve.Smooth(outState.isLoop);
        outState.tracks.push_back(std::move(track));
    }

    size_t Place(const Target& inTarget)
    {
        auto& targets = _machine._targets;
        const auto known = std::find_if(targets.begin(), targets.end(), [&](const Target& inEach) {
            return inEach.object == inTarget.object && inEach.component == inTarget.component &&
                   inEach.property == inTarget.property;
        });
        const size_t place = known - targets.begin();
        if (known == targets.end())
            targets.push_back(inTarget);
        return place;
    }

    float ReadNumber(const XmlFile& inFile, pugi::xml_node inElement, const char* inName, float inDefault)
    {
        const auto attribute = inElement.attribute(inName);
        const auto number = attribute ? Text::ToFloat(attribute.value()) : inDefault;
        if (!number)
            Report(inFile, inElement, Text::Format("'{0}' can't be '{1}'", inName, attribute.value()));
        return number.value_or(inDefault);
    }

    void Report(const XmlFile& inFile, pugi::xml_node inElement, std::string_view inMessage)
    {
        inFile.Report(inElement, inMessage);
        _isSound = false;
    }

    AnimationMachine& _machine;
    bool _isSound = true;
};

Asset<AnimationMachine> AnimationMachine::Load(std::string_view inPath)
{
    static auto* machines = new AssetShelf<AnimationMachine>;
    return machines->Get(inPath, [&]() -> Asset<AnimationMachine> {
        const XmlFile file(inPath, ".machine");
        if (file.Source().empty())
            Log::Warning(Text::Format("there is no animation machine '{0}'", inPath));
        return Read(file, inPath);
    });
}

Asset<AnimationMachine> AnimationMachine::Read(const XmlFile& inFile, std::string_view inPath)
{
    auto machine = Asset<AnimationMachine>::Make();
    machine->_path = inPath;
    return inFile.Root() && MachineReader(*machine).Read(inFile) ? machine : nullptr;
}

static const BundledType MACHINES(".machine", [](const BundledFile& inFile) {
    return AnimationMachine::Read(XmlFile::OfText(inFile.bytes, inFile.place), inFile.place);
});

const AnimationMachine::State* AnimationMachine::Find(std::string_view inName) const
{
    const std::string_view name = inName.empty() ? _start : inName;
    // A machine's own states stand behind those that it takes over.
    const auto state = std::find_if(_states.rbegin(), _states.rend(),
                                    [&](const State& inEach) { return inEach.name == name; });
    return state == _states.rend() ? nullptr : &*state;
}

const AnimationMachine& AnimationMachine::Nothing()
{
    static const auto nothing = [] {
        AnimationMachine machine;
        machine._path = "an animator without a machine";
        machine._missing.length = SHORTEST;
        return machine;
    }();
    return nothing;
}

void AnimationMachine::ReportOnce(std::string_view inMessage) const
{
    const auto line = Text::Format("{0}: {1}", _path, inMessage);
    if (std::find(_reported.begin(), _reported.end(), line) != _reported.end())
        return;
    _reported.push_back(line);
    Log::Warning(line);
}
