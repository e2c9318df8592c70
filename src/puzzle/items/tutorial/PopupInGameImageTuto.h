#pragma once
#include "ui/MrvPopup.h"

class Image;
class Label;

/// The scenes of a lesson that are pages with a picture, for as long as one follows the other. It answers
/// under CLOSED_BY; its cross ends the whole lesson.
class PopupInGameImageTuto : public MrvPopup {
public:
    static constexpr const char* CLOSED_BY = "CLOSED_BY";
    enum class EInGameImageTutoClosedBy { LAST_PAGE = 0, CLOSE_BUTTON = 1 };

    /// The page of the current scene.
    void SetContents();
    void LoadImage(std::string_view inPath);
    void OnStartClicked();
    void OnClose();

    void OnButtonEvent(Ref<Button> inButton) override
    {
        inButton == _btnStart ? OnStartClicked() : OnClose();
    }
    void Fields(FieldList& f) override;

protected:
    void PrevOpen() override;

private:
    void CloseBy(EInGameImageTutoClosedBy inReason);

    Ref<Button> _btnStart;
    Ref<Label> _btnText, _txtTitle, _txtContents;
    Ref<Image> _tutoImage;
};
