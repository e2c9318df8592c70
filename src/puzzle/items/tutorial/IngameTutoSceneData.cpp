/*
 * Fills the parts of a lesson's scene from their JSON nodes and gathers them into the scene. The
 * `Init` methods overwrite what their part held, and the special bubble builds on the normal one.
 * The scene's own methods append: holes may repeat, while the number lists go through
 * `Lists::AddOnce`.
 */
#include "puzzle/items/tutorial/IngameTutoSceneData.h"
#include "base/Lists.h"
#include "foundation/helpers/StringHelper.h"
#include "foundation/settings/GameConfig.h"

static std::string TextOf(const Json& inValue)
{
    return std::string(StringHelper::TrimQuotation(inValue.Text()));
}

// Assigns all three fields, so a hole that is filled again keeps nothing of its last use.
void InGameTutoPunchInfoData::Init(int inIndex)
{
    *this = {inIndex, GameConfig::BLOCK_WIDTH, GameConfig::BLOCK_HEIGHT};
}

void InGameTutoPunchInfoData::Init(const Json& inNode)
{
    // The cell's size comes first and is then overridden. A node with index 5 and width 200 alone
    // gives a hole 200 wide and `BLOCK_HEIGHT` high.
    Init(inNode["index"].Int());
    if (inNode.Has("width"))
        Width = inNode["width"].Int();
    if (inNode.Has("height"))
        Height = inNode["height"].Int();
}

void InGameTutoNormalBubbleData::Init(const Json& inNode)
{
    const auto pair = [&](const char* inX, const char* inY) {
        return Vec2{float(inNode[inX].Int()), float(inNode[inY].Int())};
    };
    Pos = pair("x", "y");
    Size = pair("width", "height");
    TextSize = pair("text_width", "text_height");
    PosType = inNode["pos_type"].Int();
    TextId = TextOf(inNode["text_id"]);
    SoundId = TextOf(inNode["sound_id"]);
    DelayOpen = inNode["delay_open"].Float();
    ShowNextIcon = inNode["show_next_icon"].Bool();
    ShowTail = inNode["show_tail"].Bool();
    FlipTail = inNode["flip_tail"].Bool();
}

void InGameTutoSpecialBubbleData::Init(const Json& inNode)
{
    // The base must be named here, or the method would call itself without end.
    InGameTutoNormalBubbleData::Init(inNode);
    Type = inNode["type"].Int();
    // The loop only appends, so a second `Init` would otherwise add to the old pictures.
    ImageIds.clear();
    for (const Json& id : inNode["image_id"].Items())
        ImageIds.push_back(id.Int());
}

void InGameTutoCharacterData::Init(const Json& inNode)
{
    *this = {inNode["type"].Int(), TextOf(inNode["label"])};
}

void InGameTutoFingerData::Init(const Json& inNode)
{
    *this = {inNode["index"].Int(), TextOf(inNode["label"])};
}

void InGameTutoImagePopupData::Init(const Json& inNode)
{
    *this = {inNode["type"].Int(), TextOf(inNode["title_id"]), TextOf(inNode["image_path"]),
             TextOf(inNode["button_text_id"]), TextOf(inNode["desc_text_id"])};
}

// ---- The scene

void IngameTutoSceneData::AddPunchInfo(InGameTutoPunchInfoData inHole)
{
    PunchData.push_back(inHole);
    // Whoever wants a hole without the dark has to reset this after the last hole is added.
    DimmedRequired = true;
}

void IngameTutoSceneData::AddSwappedIndex(int inIndex)
{
    Lists::AddOnce(SwappedIndice, inIndex);
}

void IngameTutoSceneData::AddTouchableIndex(int inIndex)
{
    Lists::AddOnce(TouchableIndice, inIndex);
}

void IngameTutoSceneData::AddSceneTransitionTrigger(int inStatus)
{
    Lists::AddOnce(SceneTransitionTrigger, inStatus);
}

void IngameTutoSceneData::AddPredefinedProcess(int inId)
{
    Lists::AddOnce(PredefinedProcess, inId);
}

// The new value is built in full from the old fields before it is assigned. What isn't named
// returns to its default: `Delay` to 0, `IsConnectedDimmed` to false, the lists and parts to
// empty.
void IngameTutoSceneData::Clear()
{
    *this = {.TutoId = TutoId,
             .DimmedRequired = DimmedRequired,
             .TransitionLockingTime = TransitionLockingTime,
             .AutoClose = AutoClose};
}
