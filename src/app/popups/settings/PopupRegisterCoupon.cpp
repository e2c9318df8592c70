/*
 * Takes a typed code to the server and tells the player what came of it. The end of editing fills
 * inputText, the confirm button starts Redeem, and OnAnswered reads the outcome from ServerModel,
 * where it looks for coupon_result and reward_list. Both are emptied before the call goes out,
 * since the callback itself brings no more than a bool.
 */
#include "app/popups/settings/PopupRegisterCoupon.h"
#include "app/popups/SimplePopup.h"
#include "events/rewards/PopupCommonReward.h"
#include "foundation/GameServices.h"
#include "foundation/helpers/ExtensionMethod.h"
#include "foundation/helpers/ProjectExtensions.h"
#include "server/client/api/Server.h"
#include "server/client/model/ServerModel.h"
#include "ui/PopupManager.h"

using namespace ServerDatas::CouponResultID;

POPUP(PopupRegisterCoupon, .local_path = "Prefabs/UI/Popup/WorldMap/Setting_Notice/PopupRegisterCoupon");

namespace {
void Refuse(const char* inWhy)
{
    SimplePopup::Alert(inWhy, {}, {.titleText = "FAILED_TO_REGISTER_COUPON"});
}
} // namespace

void PopupRegisterCoupon::Fields(FieldList& f)
{
    MrvPopup::Fields(f);
    f("BTN_confirm", BTN_confirm)("IF_couponNum", IF_couponNum);
}

void PopupRegisterCoupon::OnButtonEvent(Ref<Button> inButton)
{
    inButton == BTN_confirm ? Redeem() : Close();
}

void PopupRegisterCoupon::Redeem()
{
    // This is the text as it stood when editing last ended. An empty one is refused here, without
    // a call to the server.
    if (inputText.empty())
        return Refuse("E_COUPON_INVALID_NUMBER");
    Log::Info(Text::Format("[POPUP_REGISTER_COUPON] Coupon number is {0}", inputText));
    // What earlier answers have left must not pass for this one's.
    ServerModel::Instance().coupon_result = {};
    ServerModel::Instance().reward_list.clear();
    // When an answer got lost, the same code is sent as the same call: the server then repeats its answer,
    // and doesn't take the coupon for a used one.
    static ServerCall LATEST;
    const ServerCall call = Server::coupon_use(inputText);
    // LATEST is static and so outlives this popup: a call that is still open can be taken up again
    // after closing and reopening. Another code means other parameters, and so a new call.
    if (!LATEST.IsOpen() || LATEST.Parameters() != call.Parameters())
        LATEST = call;
    LATEST.SendBehindSpinner({this, &PopupRegisterCoupon::OnAnswered});
}

void PopupRegisterCoupon::OnAnswered(bool inIsSuccess)
{
    // Emptied after a failure too, so a retry means typing the code again. Redeem then compares
    // parameters, and the retyped code matches the open call.
    IF_couponNum->SetText("");
    inputText.clear();
    const ServerModel& model = ServerModel::Instance();
    const int result = ExtensionMethod::IntValue(model.coupon_result->result);
    // A SUCCESS with an empty reward_list is told as network trouble, because the reward popup is
    // filled from front(), which needs at least one entry.
    if (!inIsSuccess || !model.coupon_result || (result == SUCCESS && model.reward_list.empty()))
        SimplePopup::Alert("E_NOT_SMOOTH_NETWORK");
    else if (result == SUCCESS)
        PopupManager::Instance().Show<PopupCommonReward>(
            {}, {},
            {{"item_ids", model.reward_list.front().item_ids},
             {"titleText", ProjectExtensions::Locale("COUPON_REWARD_TITLE")}});
    else
        Refuse(result == ERROR_USED      ? "E_COUPON_ERROR_USED"
               : result == ERROR_EXPIRED ? "E_COUPON_ERROR_EXPIRED"
                                         : "E_COUPON_WRONG_NUMBER");
}
