/*
 * Leads the player from a title screen through the puzzle to the report of what was found. Opening
 * sends again the claims kept from earlier games, then draws a level and lays its bombs in the
 * showcase. The start button swaps the title for the puzzle, which gets the level and a callback
 * for its result. Once there is a result, the popup closes after the claim has been answered;
 * without one it closes right away and the server hears nothing.
 */
#include "puzzle/items/vesko/PopupVesko.h"
#include "app/popups/SimplePopup.h"
#include "base/Log.h"
#include "engine/interface/Label.h"
#include "foundation/GameServices.h"
#include "foundation/helpers/ProjectExtensions.h"
#include "foundation/helpers/RandomUtil.h"
#include "puzzle/items/GameEnums.h"
#include "puzzle/items/vesko/VeskoBomb.h"
#include "puzzle/items/vesko/VeskoPuzzle.h"
#include "server/client/api/Server.h"
#include "server/client/local/KeptCalls.h"
#include "server/data/statics/Statics.h"
#include "ui/PopupAttribute.h"

POPUP(PopupVesko, .local_path = "Prefabs/UI/Popup/WorldMap/Vesko/PopupVesko");

using ProjectExtensions::Locale;

namespace {
using namespace GameEnums::EItemType;
using Level = PopupVesko::VeskoLevelData;

// The names by which the table of levels calls the bombs. A new bomb needs an entry here, a reach
// in `BOMBS` of the puzzle and a kind in the showcase.
constexpr std::pair<std::string_view, int> BOMB_NAMES[] = {
    {"INGAME_MATCHING_H_4", INGAME_MATCHING_H_4}, {"INGAME_MATCHING_V_4", INGAME_MATCHING_V_4},
    {"INGAME_MATCHING_2_2", INGAME_MATCHING_2_2}, {"INGAME_MATCHING_5", INGAME_MATCHING_5},
    {"INGAME_MATCHING_6", INGAME_MATCHING_6},     {"INGAME_CRABOO", INGAME_CRABOO},
};

/// What was found, until the server has given it.
constexpr KeptCalls FOUND(EServerMethod::VESKO_RECEIVE_REWARD, "VESKO_FOUND");

// A claim is forgotten only when it is no longer open; the flag in the answer isn't looked at. One
// that is still open stays in `FOUND` and is sent at the next opening. `inOnAnswered` runs in both
// cases, so a failed call doesn't hold the popup open. The lambda copies what it uses, because the
// answer may come after this function has returned.
void Claim(const ServerCall& inReward, Callback<> inOnAnswered)
{
    inReward.SendBehindSpinner(Callback<bool>::Free([=](bool) {
        if (!inReward.IsOpen())
            FOUND.Forget(inReward);
        inOnAnswered();
    }));
    FOUND.Keep(inReward);
}

/// "3:INGAME_CRABOO:2"
Level::Bomb ReadBomb(std::string_view inText)
{
    // The example gives `INGAME_CRABOO` with a count of 2; the first part isn't used. Text with
    // fewer than three parts becomes item 0 with count 0, and an unknown name becomes item 0 with
    // its count kept. Either still takes its place in the list, so the bombs after it keep their
    // slots.
    const auto parts = Text::Split(inText, ':');
    if (parts.size() < 3)
        return {};
    const auto named = std::ranges::find(BOMB_NAMES, parts[1], &std::pair<std::string_view, int>::first);
    return {named == std::end(BOMB_NAMES) ? 0 : named->second, Text::ToInt(parts[2]).value_or(0)};
}

/// What is larger than the grid could lie nowhere.
Level::Vesko ReadShape(const ServerStatics::VeskoTypeMrv& inType)
{
    // "3x2" and "3X2" are both 3 wide and 2 high. The resize makes a second side when the text has
    // none, and it then counts as 0. The limit is the number of cells, 54, for each side alone;
    // whether the shape fits the rows and columns is checked in `SetVesko`.
    auto sides = Text::Split(Text::ToLower(inType.size), 'x');
    sides.resize(2);
    const auto side = [](const std::string& inText) {
        return std::clamp(Text::ToInt(inText).value_or(0), 0, VeskoPuzzle::MAX_BLOCK_PIECE_COUNT);
    };
    Level::Vesko shape{side(sides[0]), side(sides[1]), {}};
    // The cells may be spread over several lines of text. The map must have exactly w * h entries,
    // because `SetVesko` reads it with `at`: for "2x2" the data "1,0,1" becomes 1, 0, 1, 0, and
    // surplus cells are cut off. Anything but a bare "1" is an empty cell.
    auto cells = Text::Split(Text::Replace(Text::Replace(inType.data, "\r", ""), "\n", ""), ',');
    cells.resize(size_t(shape.w * shape.h));
    for (const std::string& cell : cells)
        shape.map.push_back(cell == "1");
    return shape;
}
} // namespace

void PopupVesko::Fields(FieldList& f)
{
    MrvPopup::Fields(f);
    f("start", _btnStart)("close", _btnClose)("title", _txtTitle)("start_text", _txtButtonStart);
    f("title_screen", _objTitle)("puzzle", _puzzle)("showcase", _showcase);
}

void PopupVesko::PrevOpen()
{
    _txtTitle->SetText(Locale("EVENT_VESKO_TITLE"));
    _txtButtonStart->SetText(Locale("EVENT_VESKO_START"));
    _objTitle->SetActive(true);
    _puzzle->sceneObject().SetActive(false);
    for (const ServerCall& reward : FOUND.All())
        Claim(reward, {});
    Init();
}

void PopupVesko::Init()
{
    // The draw takes the row out of this local list only, so the next opening chooses among all
    // valid levels again. Without any, the showcase isn't filled and `_levelData` stays as it was.
    auto levels = Statics::Instance().vesko_level_mrv.All([](const auto& inRow) { return inRow.vaild(); });
    if (levels.empty())
        return Log::Error("No level of \"vesko_level_mrv\" is for this version of the game");
    _levelData = GeneratePuzzleLevelData(*RandomUtil::RemoveOneItemByRandom(levels));
    // One above the popup's own order, so that the bombs are drawn over it.
    _showcase->Init(_levelData, sortingLayerName(), sortingOrder() + 1);
}

PopupVesko::VeskoLevelData PopupVesko::GeneratePuzzleLevelData(const ServerStatics::VeskoLevelMrv& inRow)
{
    VeskoLevelData level;
    level.veskoImg = inRow.vesko;
    for (const std::string& bomb : Text::Split(inRow.bomb, ','))
        level.bombList.push_back(ReadBomb(bomb));
    // The name only has to occur somewhere in `img_name`, and the first such row wins. The order
    // of the rows therefore matters where one name is part of another.
    if (const auto* type = Statics::Instance().vesko_type_mrv.First(
            [&](const auto& inType) { return inType.img_name.find(inRow.vesko) != std::string::npos; }))
        level.veskoInfo = ReadShape(*type);
    return level;
}

// ---- The player

void PopupVesko::OnButtonEvent(Ref<Button> inButton)
{
    if (inButton == _btnStart)
        OnStartBtnClicked();
    else if (inButton == _btnClose)
        OnCloseBtnClicked();
}

void PopupVesko::OnStartBtnClicked()
{
    _objTitle->SetActive(false);
    _puzzle->sceneObject().SetActive(true);
    _puzzle->Init({this, &PopupVesko::OnResult}, _levelData);
}

void PopupVesko::OnResult(bool isFound, const std::vector<std::string>& inRewardIds)
{
    // A result is what makes `_isUseBomb` true, and with it `SendExitEvent` reports to the server,
    // even when he wasn't found and there are no rewards.
    _isFindVesko = isFound;
    _isUseBomb = true;
    _rewardList = inRewardIds;
    SendExitEvent();
}

// A question that is closed without an answer counts as no: so it is the yes that leaves.
void PopupVesko::OnCloseBtnClicked()
{
    SimplePopup::Alert_YesNo("EVENT_VESKO_QUIT_TITLE", {this, &PopupVesko::SendExitEvent}, {},
                             {.yesButtonText = Locale("EVENT_VESKO_QUIT_QUIT"),
                              .noButtonText = Locale("EVENT_VESKO_QUIT_CONTINUE")});
}

void PopupVesko::SendExitEvent()
{
    if (!_isUseBomb)
        return SendCloaseEvent();
    // The ids travel as one text: "12" and "15" become "12,15", and no reward at all becomes "0".
    if (_rewardList.empty())
        _rewardList.push_back("0");
    Claim(Server::vesko_receive_reward(Text::Join(_rewardList, ","), _isFindVesko),
          {this, &PopupVesko::SendCloaseEvent});
}

void PopupVesko::SendCloaseEvent()
{
    _rewardList.clear();
    // Set before `Close`. A finished game names the same button as one that was quit, so the two
    // can't be told apart by it.
    _param = {{PARAM_KEY_CLICK_BUTTON, PARAM_KEY_CLICK_CLOSE}};
    Close();
}
