#include "base/Log.h"
#include "engine/Scenes.h"
#include "engine/Template.h"
#include "engine/interface/Button.h"
#include "engine/interface/Label.h"
#include "puzzle/presentation/animation/InGameResourceManager.h"
#include "tools/editor/Editor.h"
#include "tools/editor/MTPalettes.h"
#include "tools/editor/board/MTBoardHandler.h"
#include "tools/editor/panels/MTTableView.h"

namespace {
/// Rows of a palette's buttons, which show what is chosen. It takes the height that they need.
///
///     <MTSwatches calls="OnObjectClicked"><items><item type="11" picture="obstacle_11" name="Pretzel"/>…
class MTSwatches : public Component {
public:
    void Fields(FieldList& f) override
    {
        f("calls", _calls)("palette", _paletteName)("columns", _columns)("items", _items);
    }

protected:
    void OnCreate() override
    {
        if (_items.empty() || _columns < 1) {
            SetEnabled(false);
            return Log::Error(Name() + ": swatches need items and columns");
        }
        constexpr float GAP = 4, CAPTION = 17;
        _palette = _paletteName.empty() ? sceneObject().GetComponentAbove<MTPalette>()
                                        : Scenes::FindObject(_paletteName)->GetComponent<MTPalette>();
        InGameResourceManager::It().LoadResources();
        RectTransform& own = sceneObject().rectTransform();
        const float width = (own.Size().x + GAP) / float(_columns), picture = std::min(width - 20, 46.f);
        const bool hasCaptions = !_items.front().name.empty();
        const Vec2 step = {width, picture + 23 + (hasCaptions ? CAPTION : 0)};
        for (int place = 0; const Item& item : _items) {
            SceneObject& swatch = *Template::Instantiate("Prefabs/MapTool/Swatch", sceneObject());
            swatch.SetName(Text::Format("{0} {1}", _calls, item.type));
            swatch.rectTransform().SetSize(step - Vec2{GAP, GAP});
            swatch.rectTransform().SetAnchoredPosition(step * Vec2(place % _columns, -(place / _columns)));
            swatch.Find("caption")->GetComponent<Label>()->SetText(item.name);
            ShowFitted(*swatch.Find("picture")->GetComponent<Image>(), item.picture, picture);
            swatch.Find("picture")->rectTransform().SetAnchoredPosition({0, -8 - picture / 2});
            swatch.GetComponent<Button>()->Clicked.Add(
                this, [this, type = item.type] { _palette->Method(_calls)(std::to_string(type)); });
            ++place;
        }
        own.SetSize({own.Size().x, step.y * float((std::ssize(_items) + _columns - 1) / _columns) - GAP});
    }

    void OnLateUpdate() override
    {
        const auto chosen = _palette->ChosenBy(_calls);
        for (size_t place = 0; place < _items.size(); ++place)
            sceneObject().Child(place).Find("chosen")->SetActive(_items[place].type == chosen);
    }

private:
    struct Item {
        int type = 0;
        std::string picture, name;
        void Fields(FieldList& f) { f("type", type)("picture", picture)("name", name); }
    };

    std::string _calls, _paletteName;
    int _columns = 4;
    std::vector<Item> _items;
    Ref<MTPalette> _palette;
};

/// Shows which of the keys 1 to 5 counts: a child for each, with a mark "chosen".
class MTLevelKeys : public Component {
protected:
    void OnLateUpdate() override
    {
        const size_t level = Editor::Board().DetectKeyboardInput();
        for (size_t key = 0; key < sceneObject().ChildCount(); ++key)
            sceneObject().Child(key).Find("chosen")->SetActive(key + 1 == level);
    }
};
} // namespace

COMPONENT(MTSwatches);
COMPONENT(MTLevelKeys);
