#pragma once
#include "engine/draw/Sprite.h"
#include "engine/motion/Keys.h"

class XmlFile;

/// Bones, pictures and motions of a figure, read from a ".figure" file. assets/README.md says how it is
/// written.
class FigureData {
public:
    /// None, with one log line, when it is missing or broken.
    static Asset<FigureData> Load(std::string_view inPath);
    static Asset<FigureData> Read(const XmlFile& inFile, std::string_view inPath);
    /// What is seen of a figure without data.
    static const FigureData& Nothing();
    const std::string& Path() const { return _path; }

    static constexpr int NONE = -1;

    struct Bone {
        std::string name;
        /// The one it is fixed to, which stands before it in the list.
        int parent = NONE;
        Vec2 at, scale{1, 1};
        float angle = 0;
        /// 0 is stiff; up to 1 it hangs looser and swings after.
        float soft = 0;
    };
    /// Drawn in the order of the list.
    struct Slot {
        std::string name;
        int bone = NONE;
        /// For limbs: the bone that the picture reaches to, and the way there as it is built, seen from
        /// either bone.
        int to = NONE;
        Vec2 leaving, arriving;
        bool isFlipped = false;
        int picture = NONE;
        Color color;
    };
    struct Skin {
        std::string name;
        /// By picture; none where the skin has nothing to show.
        std::vector<Asset<Sprite>> sprites;
    };

    enum EChannel { ANGLE, X, Y, WIDTH, HEIGHT, CHANNEL_COUNT };
    struct BoneTrack {
        int bone;
        EChannel channel;
        Curve curve;
    };
    struct SlotTrack {
        int slot;
        std::vector<std::pair<float, int>> pictures;
        /// None, or one for each part of the colour.
        std::vector<Curve> colors;
    };
    struct Mark {
        float time;
        std::string name;
    };
    struct Animation {
        std::string name;
        float length = 0;
        /// Seconds in which the motion before passes into it.
        float blend = 0.15f;
        std::vector<BoneTrack> bones;
        std::vector<SlotTrack> slots;
        /// In the order of their times.
        std::vector<Mark> marks;

        /// What a slot shows at a time, where that differs from how it is built.
        void Change(int inSlot, float inTime, int& ioPicture, Color& ioColor) const;
    };
    /// What plays in place of one that is asked for in vain; it ends on the next frame.
    static const Animation NO_ANIMATION;

    float speed = 1;
    std::vector<Bone> bones;
    std::vector<Slot> slots;
    std::vector<Skin> skins;
    std::vector<Animation> animations;

    /// None when there is none.
    const Animation* FindAnimation(std::string_view inName) const { return Find(animations, inName); }
    const Skin* FindSkin(std::string_view inName) const { return Find(skins, inName); }
    /// NONE when there is none.
    int FindBone(std::string_view inName) const { return IndexOf(bones, inName); }
    int FindSlot(std::string_view inName) const { return IndexOf(slots, inName); }

private:
    friend class FigureReader;

    template <class List> static int IndexOf(const List& inList, std::string_view inName)
    {
        for (size_t i = 0; i < inList.size(); ++i)
            if (inList[i].name == inName)
                return int(i);
        return NONE;
    }
    template <class Item> static const Item* Find(const std::vector<Item>& inList, std::string_view inName)
    {
        const int index = IndexOf(inList, inName);
        return index == NONE ? nullptr : &inList[index];
    }

    std::string _path;
    /// The names that slots and their keys use.
    std::vector<std::string> _pictures;
};
