/*
 * Draws the loaded scene as boxes joined by lines and follows it while it plays. Reset copies a
 * box for each event from the templates, Sort places them in rows, and DrawLines joins them from
 * their final positions, so that order matters. OnUpdate then reads the manager's finished and
 * playing ids to colour the boxes and move the view. A box shares its event's data through a
 * pointer, so typed ids land in that data directly.
 */
#include "tools/story/ScriptEventGraph.h"
#include "base/Lists.h"
#include "engine/interface/Image.h"
#include "engine/interface/InputField.h"
#include "foundation/helpers/ExtensionMethod.h"
#include "story/missions/MissionScriptEventManager.h"
#include "story/script/BaseScriptEventData.h"
#include <numbers>

COMPONENT(ScriptEventGraph);
COMPONENT(ScriptEventGraphNode);
COMPONENT(ScriptEventGraphLine);

namespace {
RectTransform& RectOf(const Component& inPart)
{
    return inPart.sceneObject().rectTransform();
}
} // namespace

void ScriptEventGraph::Fields(FieldList& f)
{
    f("_nodeTemplate", _nodeTemplate)("_lineTemplate", _lineTemplate)("_parent", _parent);
    f("_space", _space)("_margin", _margin);
}

void ScriptEventGraph::Reset()
{
    // exchange empties the member first, so _nodes never holds a destroyed box.
    for (const auto& node : std::exchange(_nodes, {}))
        node->sceneObject().Destroy();
    for (const auto& line : std::exchange(_lines, {}))
        line->sceneObject().Destroy();
    for (const auto& [id, event] : MissionScriptEventManager::Instance().PlayDataList())
        _nodes.emplace_back(Add(*_nodeTemplate))->Parse(event);
    Sort();
    DrawLines();
    _parent->SetAnchoredPosition({});
}

template <class T> Ref<T> ScriptEventGraph::Add(const T& inTemplate)
{
    SceneObject& copy = inTemplate.sceneObject().Copy(_parent->sceneObject());
    // Switched on by hand, so the template itself may stay inactive.
    copy.SetActive(true);
    return copy.GetComponent<T>();
}

// A box that waits for what never comes stays where it was made.
void ScriptEventGraph::Sort()
{
    // Ends the loop when a box can't be placed, for example when two events wait for each other.
    constexpr int MOST_ROWS = 1000;
    std::vector<int64_t> placed;
    int row = 0;
    float width = 0;
    for (; row < MOST_ROWS && placed.size() != _nodes.size(); ++row) {
        // The row joins placed only when it is complete, so an event never shares a row with one
        // it waits for. If 2 and 3 wait for 1, and 4 waits for both, the rows are 1, then 2 and 3,
        // then 4.
        std::vector<int64_t> ofThisRow;
        for (const auto& node : _nodes) {
            if (!node->CheckLinkingData(placed) || Lists::Has(placed, node->id()))
                continue;
            const float x = ofThisRow.size() * _space.x;
            // Rows go down, hence the negative y. With a space of {200, 100} and a margin of {10,
            // 10}, the second box of the second row lies at {210, -110}.
            RectOf(*node).SetAnchoredPosition({x + _margin.x, -_margin.y - row * _space.y});
            width = std::max(width, x);
            ofThisRow.push_back(node->id());
        }
        placed.insert(placed.end(), ofThisRow.begin(), ofThisRow.end());
    }
    _parent->SetSizeDelta({width, row * _space.y});
}

void ScriptEventGraph::DrawLines()
{
    // inPart is a fraction of the box's size, added to its position: {0.5, -1} is the middle of
    // the lower edge, {0.5, 0} that of the upper. A box of {100, 40} at {10, -10} starts its lines
    // at {60, -50}.
    const auto pointOf = [](const Component& inNode, Vec2 inPart) {
        return RectOf(inNode).AnchoredPosition() + RectOf(inNode).Size() * inPart;
    };
    for (const auto& earlier : _nodes)
        for (const auto& later : _nodes)
            if (later->CheckLinkingTarget(earlier->id())) {
                const auto line = _lines.emplace_back(Add(*_lineTemplate));
                // The first sibling, so that the boxes are drawn over the line.
                line->sceneObject().SetSiblingIndex(0);
                line->SetPositions(pointOf(*earlier, {0.5f, -1}), pointOf(*later, {0.5f, 0}));
            }
}

void ScriptEventGraph::OnUpdate()
{
    // Applies on each update while the key is held: ten updates take the scale from 1 to its limit
    // of 2.
    if (Input::IsHeld(EKey::KEYPAD_PLUS) || Input::IsHeld(EKey::EQUALS))
        Zoom(0.1f);
    if (Input::IsHeld(EKey::KEYPAD_MINUS) || Input::IsHeld(EKey::MINUS))
        Zoom(-0.1f);

    const MissionScriptEventManager& scene = MissionScriptEventManager::Instance();
    for (const auto& node : _nodes)
        node->SetStatus(Lists::Has(scene.CompletePlayDataIds(), node->id()) ? ScriptEventGraphNode::CLEAR
                                                                            : ScriptEventGraphNode::IDLE);
    // Runs after the loop above, so an id that is both finished and playing shows as playing. If
    // several play, the last one decides the view, which moves only up or down: a box at y -210
    // with scale 0.5 sets the parent to 105.
    for (const int64_t id : scene.PlayingPlayDataIds())
        for (const auto& node : _nodes)
            if (node->id() == id) {
                node->SetStatus(ScriptEventGraphNode::PLAYING);
                _parent->SetAnchoredPosition({_parent->AnchoredPosition().x,
                                              -RectOf(*node).AnchoredPosition().y * _parent->LocalScale().y});
            }
}

void ScriptEventGraph::Zoom(float inStep)
{
    const float scale = std::clamp(_parent->LocalScale().x + inStep, 0.3f, 2.f);
    _parent->SetLocalScale({scale, scale, 1});
}

// ---- A box

void ScriptEventGraphNode::Fields(FieldList& f)
{
    f("_textClassName", _textClassName)("_textId", _textId)("_textTriggerIds", _textTriggerIds);
}

void ScriptEventGraphNode::OnCreate()
{
    _textId->Ended.Add(this, &ScriptEventGraphNode::OnIdEdited);
    _textTriggerIds->Ended.Add(this, &ScriptEventGraphNode::OnTriggerIdsEdited);
}

void ScriptEventGraphNode::Parse(std::shared_ptr<BaseScriptEventData> inEvent)
{
    _data = std::move(inEvent);
    _textClassName->SetText(_data->Kind().name);
    _textId->SetText(std::to_string(id()));
    _textTriggerIds->SetText(GetTrigerEventIdsString());
}

void ScriptEventGraphNode::SetStatus(EStatus inStatus)
{
    // In the order of EStatus: black, green, yellow. A status beyond the table leaves the colour
    // as it is.
    constexpr Color COLORS[] = {{0, 0, 0, 1}, {0, 1, 0, 1}, {1, 0.92f, 0.016f, 1}};
    if (size_t(inStatus) < std::size(COLORS))
        GetComponent<Image>()->SetColor(COLORS[inStatus]);
}

int64_t ScriptEventGraphNode::id() const
{
    return _data->eventId;
}

const std::vector<int64_t>& ScriptEventGraphNode::triggerIds() const
{
    return _data->triggerEventIds;
}

bool ScriptEventGraphNode::CheckLinkingData(const std::vector<int64_t>& inPlacedIds) const
{
    // A first event passes with nothing placed, which lets Sort fill its top row.
    return _data->IsFirstEvent() || _data->CheckTrigger(inPlacedIds);
}

bool ScriptEventGraphNode::CheckLinkingTarget(int64_t inId) const
{
    return Lists::Has(triggerIds(), inId);
}

std::string ScriptEventGraphNode::GetTrigerEventIdsString() const
{
    std::string text;
    for (const int64_t id : triggerIds())
        text += (text.empty() ? "" : ",") + std::to_string(id);
    return text;
}

// Typed ids have 32 bits, those of a script may have more: a field that was only clicked changes nothing.
void ScriptEventGraphNode::OnIdEdited(const std::string& inText)
{
    // Only this event gets the new id. Trigger lists that name the old one keep it, and rows and
    // lines stay as drawn until the next Reset.
    if (inText != std::to_string(id()))
        _data->eventId = ExtensionMethod::IntValue(inText);
}

void ScriptEventGraphNode::OnTriggerIdsEdited(const std::string& inText)
{
    if (inText == GetTrigerEventIdsString())
        return;
    _data->triggerEventIds.clear();
    // Pieces that give no number are dropped, so "3,x,5" leaves 3 and 5, and an empty text leaves
    // no triggers.
    for (const std::string& piece : Text::Split(inText, ','))
        if (const auto id = Text::ToInt(piece))
            _data->triggerEventIds.push_back(*id);
}

// ---- A line

void ScriptEventGraphLine::SetPositions(Vec2 inP1, Vec2 inP2)
{
    RectTransform& rect = RectOf(*this);
    const Vec2 way = inP2 - inP1;
    // Placed by its middle, then stretched and turned, which needs a centred pivot; the thickness
    // stays that of the template. From {0, 0} to {30, -40} the middle is {15, -20}, the length 50
    // and the angle about -53 degrees.
    rect.SetAnchoredPosition((inP1 + inP2) / 2);
    rect.SetSizeDelta({way.Length(), rect.SizeDelta().y});
    rect.SetLocalAngle(std::atan2(way.y, way.x) * 180 / std::numbers::pi_v<float>);
}
