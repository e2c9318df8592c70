#pragma once
#include "engine/SceneObject.h"

class Figure;
class Label;
class UrlImage;

/// The player's own card in the heart box, with the switch for messages from his friends. A guest's offers
/// him an account.
class OwnProfile : public Component {
public:
    void Show();
    void SetMoving(bool inIsMoving);
    /// Shows what the platform says, and brings the server's copy of it in step.
    void RefreshMessageBlock(bool bShowPopup);
    /// The setting is the messenger's: it asks the player.
    void OnTouchMsgBlockButton();

    void Fields(FieldList& f) override;

private:
    void RefreshStatus(bool);
    void OnCallbackSendMessageBlock(bool);

    Ref<SceneObject> OBJ_MyProfile, OBJ_guest, IMG_msgOn, IMG_msgOff;
    Ref<UrlImage> IMG_myProfile;
    Ref<Label> TXT_myProfile, TXT_myName, TXT_myLevel, TXT_msgOnOff;
    Ref<Figure> m_spine_profile, m_spine_hand;
};
