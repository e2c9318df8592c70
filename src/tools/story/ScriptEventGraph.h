#pragma once
#include "engine/SceneObject.h"

class BaseScriptEventData;
class InputField;
class Label;

/// The box of one event. What is typed into it changes the scene that plays.
class ScriptEventGraphNode : public Component {
public:
    enum EStatus { IDLE, CLEAR, PLAYING };

    void Parse(std::shared_ptr<BaseScriptEventData> inEvent);
    void SetStatus(EStatus inStatus);

    int64_t id() const;
    const std::vector<int64_t>& triggerIds() const;
    /// Whether all that it waits for is among them, and whether it waits for this one.
    bool CheckLinkingData(const std::vector<int64_t>& inPlacedIds) const;
    bool CheckLinkingTarget(int64_t inId) const;
    /// "3,4"
    std::string GetTrigerEventIdsString() const;

    void Fields(FieldList& f) override;

protected:
    void OnCreate() override;

private:
    void OnIdEdited(const std::string& inText);
    void OnTriggerIdsEdited(const std::string& inText);

    Ref<Label> _textClassName;
    Ref<InputField> _textId, _textTriggerIds;
    std::shared_ptr<BaseScriptEventData> _data;
};

/// A thin rectangle between two points of the graph.
class ScriptEventGraphLine : public Component {
public:
    void SetPositions(Vec2 inP1, Vec2 inP2);
};

/// The scene that plays, each event in a row below all that it waits for. It colours the boxes as the scene
/// goes on, and keeps the one that plays in view. Plus and minus zoom.
class ScriptEventGraph : public Component {
public:
    /// Anew, from the scene that is loaded.
    void Reset();
    void Sort();
    void DrawLines();

    void Fields(FieldList& f) override;

protected:
    void OnUpdate() override;

private:
    void Zoom(float inStep);
    template <class T> Ref<T> Add(const T& inTemplate);

    Ref<ScriptEventGraphNode> _nodeTemplate;
    Ref<ScriptEventGraphLine> _lineTemplate;
    /// What is scrolled and zoomed.
    Ref<RectTransform> _parent;
    /// From one column and row to the next, and before the first.
    Vec2 _space, _margin{10, 10};

    std::vector<Ref<ScriptEventGraphNode>> _nodes;
    std::vector<Ref<ScriptEventGraphLine>> _lines;
};
