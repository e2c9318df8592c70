#pragma once
#include "engine/Asset.h"
#include "engine/motion/Keys.h"

class SceneObject;
class XmlFile;

/// The states of something animated and the clips they play, read from a ".machine" file. assets/README.md
/// says how it is written.
class AnimationMachine {
public:
    /// None, with one log line, when it is missing or broken.
    static Asset<AnimationMachine> Load(std::string_view inPath);
    static Asset<AnimationMachine> Read(const XmlFile& inFile, std::string_view inPath);
    /// What an animator without a machine plays: all its states are missing.
    static const AnimationMachine& Nothing();
    const std::string& Path() const { return _path; }

    /// A property that scene objects have without a component: their place, their scale, whether they are
    /// active.
    struct ObjectProperty {
        std::string_view name;
        const FieldType& (*type)();
        void (*get)(const SceneObject& inObject, void* outValue);
        void (*set)(SceneObject& inObject, const void* inValue);
    };
    /// What keys can change.
    struct Target {
        std::string object, component, property;
        const FieldType* type;
        /// None for the field of a component.
        const ObjectProperty* ofObject;
    };
    struct Track {
        size_t target;
        float end;
        /// One for each number of the value.
        std::vector<Curve> curves;
        /// For values that jump from key to key.
        std::vector<std::pair<float, std::shared_ptr<void>>> steps;
    };
    struct Event {
        float time;
        std::string method, text;
    };
    struct State {
        std::string name, next;
        float length = 0, speed = 1;
        bool isLoop = false;
        std::vector<Track> tracks;
        /// In the order of their times.
        std::vector<Event> events;
    };

    const std::vector<Target>& Targets() const { return _targets; }
    /// The one with an empty name is the first to play. None when there is none of that name.
    const State* Find(std::string_view inName) const;
    /// What plays in place of a state that is asked for in vain, so that nobody waits for its end for ever.
    const State& Missing() const { return _missing; }
    /// Logs a message the first time that it comes.
    void ReportOnce(std::string_view inMessage) const;

private:
    friend class MachineReader;
    std::string _path, _start;
    std::vector<Target> _targets;
    std::vector<State> _states;
    State _missing;
    mutable std::vector<std::string> _reported;
};
