#include "engine/motion/FigureData.h"
#include "base/Log.h"
#include "engine/files/BundledType.h"
#include "engine/files/XmlFile.h"
#include "engine/motion/FigurePose.h"

namespace {
constexpr std::string_view CHANNELS[] = {"angle", "x", "y", "width", "height"};
} // namespace

class FigureReader {
public:
    FigureReader(const XmlFile& inFile, FigureData& outData) : _file(inFile), _data(outData) {}

    /// False when something was reported.
    bool Read()
    {
        const auto root = _file.Root();
        if (const auto origin = root.attribute("from")) {
            const auto data = AssetSource::FindOrLoad<FigureData>(origin.value());
            if (!data)
                return Report(root, Text::Format("there is no figure '{0}'", origin.value())), false;
            _data = *data;
            _data.skins.clear();
        }
        Set(root, "speed", _data.speed);
        for (const auto& element : root.children("bone"))
            ReadBone(element, FigureData::NONE);
        for (const auto& element : root.children("slot"))
            ReadSlot(element);
        for (const auto& element : root.children("animation"))
            ReadAnimation(element);
        // Last, when all pictures are known.
        for (const auto& element : root.children("skin"))
            ReadSkin(element);
        if (_isSound)
            MeasureLimbs();
        if (_data.skins.empty())
            _data.skins.emplace_back().sprites.resize(_data._pictures.size());
        return _isSound;
    }

private:
    void ReadBone(pugi::xml_node inElement, int inParent)
    {
        const std::string_view name = inElement.attribute("name").value();
        int index = _data.FindBone(name);
        if (index == FigureData::NONE) {
            index = int(_data.bones.size());
            _data.bones.push_back({.name = std::string(name), .parent = inParent});
        }
        FigureData::Bone& bone = _data.bones[index];
        Set(inElement, "at", bone.at);
        Set(inElement, "angle", bone.angle);
        Set(inElement, "soft", bone.soft);
        if (const auto scale = inElement.attribute("scale"); const auto even = Text::ToFloat(scale.value()))
            bone.scale = {*even, *even};
        else
            Set(inElement, "scale", bone.scale);
        for (const auto& child : inElement.children("bone"))
            ReadBone(child, index);
    }

    void ReadSlot(pugi::xml_node inElement)
    {
        const std::string_view name = inElement.attribute("name").value();
        if (_data.FindSlot(name) == FigureData::NONE)
            _data.slots.push_back({.name = std::string(name)});
        FigureData::Slot& slot = _data.slots[_data.FindSlot(name)];
        if (inElement.attribute("bone") || slot.bone == FigureData::NONE)
            slot.bone = BoneOf(inElement, "bone");
        if (inElement.attribute("to"))
            slot.to = BoneOf(inElement, "to");
        if (const auto picture = inElement.attribute("picture"))
            slot.picture = PictureOf(picture.value());
        slot.isFlipped = inElement.attribute("flip").as_bool(slot.isFlipped);
        Set(inElement, "color", slot.color);
    }

    void MeasureLimbs()
    {
        const FigurePose pose(_data);
        for (FigureData::Slot& slot : _data.slots) {
            if (slot.to == FigureData::NONE)
                continue;
            const Vec2 way = pose.Point(slot.to) - pose.Point(slot.bone);
            slot.leaving = pose.FromDirection(slot.bone, way);
            slot.arriving = pose.FromDirection(slot.to, way);
        }
    }

    void ReadSkin(pugi::xml_node inElement)
    {
        const auto places = Text::Split(inElement.attribute("pictures").value(), ' ');
        FigureData::Skin& skin = _data.skins.emplace_back();
        skin.name = inElement.attribute("name").value();
        for (const std::string& picture : _data._pictures) {
            Asset<Sprite>& sprite = skin.sprites.emplace_back();
            for (const std::string& place : places)
                if (!sprite)
                    sprite = AssetSource::FindOrLoad<Sprite>(place + picture);
        }
        if (std::none_of(skin.sprites.begin(), skin.sprites.end(),
                         [](const auto& inEach) { return bool(inEach); }))
            Report(inElement,
                   Text::Format("there are no pictures at '{0}'", inElement.attribute("pictures").value()));
    }

    void ReadAnimation(pugi::xml_node inElement)
    {
        FigureData::Animation animation;
        if (const auto like = inElement.attribute("like")) {
            if (const auto* origin = _data.FindAnimation(like.value()))
                animation = *origin;
            else
                Report(inElement, Text::Format("there is no animation '{0}'", like.value()));
        }
        animation.name = inElement.attribute("name").value();
        const bool isCycle = inElement.attribute("cycle").as_bool();
        for (const auto& element : inElement.children("bone"))
            ReadBoneKeys(element, isCycle, animation);
        for (const auto& element : inElement.children("slot"))
            ReadSlotKeys(element, isCycle, animation);
        for (const auto& element : inElement.children("event")) {
            animation.marks.push_back({0, element.attribute("name").value()});
            Set(element, "at", animation.marks.back().time);
            animation.length = std::max(animation.length, animation.marks.back().time);
        }
        std::stable_sort(animation.marks.begin(), animation.marks.end(),
                         [](const auto& inA, const auto& inB) { return inA.time < inB.time; });
        Set(inElement, "length", animation.length);
        animation.length = std::max(animation.length, 0.0f);
        Set(inElement, "blend", animation.blend);

        std::erase_if(_data.animations, [&](const auto& inEach) { return inEach.name == animation.name; });
        _data.animations.push_back(std::move(animation));
    }

    void ReadBoneKeys(pugi::xml_node inElement, bool inIsCycle, FigureData::Animation& outAnimation)
    {
        const int bone = BoneOf(inElement, "name");
        for (const auto& attribute : inElement.attributes()) {
            if (std::string_view(attribute.name()) == "name")
                continue;
            const auto channel = std::find(std::begin(CHANNELS), std::end(CHANNELS), attribute.name());
            if (channel == std::end(CHANNELS)) {
                Report(inElement, Text::Format("a bone has no '{0}' for keys", attribute.name()));
                continue;
            }
            FigureData::BoneTrack track{bone, FigureData::EChannel(channel - CHANNELS), {}};
            for (const KeyText& key : KeysOf(inElement, attribute, outAnimation)) {
                const auto value = Text::ToFloat(key.value);
                if (!value)
                    Report(inElement, Text::Format("'{0}' can't be '{1}'", attribute.name(), key.value));
                track.curve.Add(key.time, value.value_or(0), key.ease);
            }
            track.curve.Smooth(inIsCycle);
            std::erase_if(outAnimation.bones, [&](const auto& inEach) {
                return inEach.bone == track.bone && inEach.channel == track.channel;
            });
            outAnimation.bones.push_back(std::move(track));
        }
    }

    void ReadSlotKeys(pugi::xml_node inElement, bool inIsCycle, FigureData::Animation& outAnimation)
    {
        FigureData::SlotTrack track{_data.FindSlot(inElement.attribute("name").value()), {}, {}};
        if (track.slot == FigureData::NONE)
            return Report(inElement,
                          Text::Format("there is no slot '{0}'", inElement.attribute("name").value()));
        if (const auto keys = inElement.attribute("picture"))
            for (const KeyText& key : KeysOf(inElement, keys, outAnimation))
                track.pictures.emplace_back(key.time, PictureOf(key.value));
        if (const auto keys = inElement.attribute("color")) {
            track.colors.resize(4);
            for (const KeyText& key : KeysOf(inElement, keys, outAnimation)) {
                Color color;
                if (!TextForm<Color>::Read(key.value, color))
                    Report(inElement, Text::Format("'{0}' is no colour", key.value));
                const float parts[] = {color.r, color.g, color.b, color.a};
                for (size_t i = 0; i < 4; ++i)
                    track.colors[i].Add(key.time, parts[i], key.ease);
            }
            for (Curve& curve : track.colors)
                curve.Smooth(inIsCycle);
        }
        std::erase_if(outAnimation.slots, [&](const auto& inEach) { return inEach.slot == track.slot; });
        outAnimation.slots.push_back(std::move(track));
    }

    /// The keys of an attribute; the animation is at least as long as they are.
    std::vector<KeyText> KeysOf(pugi::xml_node inElement, pugi::xml_attribute inKeys,
                                FigureData::Animation& outAnimation)
    {
        auto keys = ReadKeys(inKeys.value());
        if (!keys) {
            Report(inElement, Text::Format("'{0}' are no keys", inKeys.value()));
            return {{0, "0", EEase::UNSET}};
        }
        outAnimation.length = std::max(outAnimation.length, keys->back().time);
        return std::move(*keys);
    }

    int BoneOf(pugi::xml_node inElement, const char* inAttribute)
    {
        const std::string_view name = inElement.attribute(inAttribute).value();
        const int bone = _data.FindBone(name);
        if (bone == FigureData::NONE)
            Report(inElement, Text::Format("there is no bone '{0}'", name));
        return std::max(bone, 0);
    }

    int PictureOf(std::string_view inName)
    {
        if (inName == "none")
            return FigureData::NONE;
        auto& pictures = _data._pictures;
        const auto known = std::find(pictures.begin(), pictures.end(), inName);
        const int picture = int(known - pictures.begin());
        if (known == pictures.end())
            pictures.emplace_back(inName);
        return picture;
    }

    template <class T> void Set(pugi::xml_node inElement, const char* inAttribute, T& outValue)
    {
        const auto attribute = inElement.attribute(inAttribute);
        if (attribute && !TextForm<T>::Read(attribute.value(), outValue))
            Report(inElement, Text::Format("'{0}' can't be '{1}'", inAttribute, attribute.value()));
    }

    void Report(pugi::xml_node inElement, std::string_view inMessage)
    {
        _file.Report(inElement, inMessage);
        _isSound = false;
    }

    const XmlFile& _file;
    FigureData& _data;
    bool _isSound = true;
};

const FigureData::Animation FigureData::NO_ANIMATION = {.length = std::numeric_limits<float>::min()};

const FigureData& FigureData::Nothing()
{
    static const auto nothing = [] {
        FigureData data;
        data._path = "a figure without data";
        return data;
    }();
    return nothing;
}

void FigureData::Animation::Change(int inSlot, float inTime, int& ioPicture, Color& ioColor) const
{
    for (const SlotTrack& track : slots) {
        if (track.slot != inSlot)
            continue;
        for (const auto& [time, picture] : track.pictures)
            if (time <= inTime)
                ioPicture = picture;
        if (!track.colors.empty())
            ioColor = {track.colors[0].At(inTime), track.colors[1].At(inTime), track.colors[2].At(inTime),
                       track.colors[3].At(inTime)};
    }
}

Asset<FigureData> FigureData::Load(std::string_view inPath)
{
    static auto* figures = new AssetShelf<FigureData>;
    return figures->Get(inPath, [&]() -> Asset<FigureData> {
        const XmlFile file(inPath, ".figure");
        if (file.Source().empty())
            Log::Warning(Text::Format("there is no figure '{0}'", inPath));
        return Read(file, inPath);
    });
}

Asset<FigureData> FigureData::Read(const XmlFile& inFile, std::string_view inPath)
{
    auto data = Asset<FigureData>::Make();
    const bool isSound = inFile.Root() && FigureReader(inFile, *data).Read();
    data->_path = inPath;
    return isSound ? data : nullptr;
}

static const BundledType FIGURES(".figure", [](const BundledFile& inFile) {
    return FigureData::Read(XmlFile::OfText(inFile.bytes, inFile.place), inFile.place);
});
