/*
 * Plays the native side without a phone: each request is logged and answered with success before
 * `request` returns.
 */
#include "foundation/native/MorvanePlugin.h"
#include "base/Log.h"
#include "engine/Device.h"
#include "foundation/native/MorvaneResponseHandler.h"

void MorvanePluginForEditor::request(const MrvNativeCall& inCall)
{
    Log::Info("[MORVANE] " + inCall.getParamString());
    Json reply;
    // SHOW_ALERT, for example, gives {"action":"SHOW_ALERT","result":{"status":0}}, with no data
    // beyond the status.
    reply.Set("action", NameOf(inCall.action)).At("result").Set("status", 0);
    MorvaneResponseHandler::Instance().OnMorvaneResponseComplete(reply.ToText());
}

std::string MorvanePluginForEditor::GetNetworkStatus()
{
    switch (Device::Network()) {
    case Device::ENetwork::MOBILE:
        return ENetworkType::MOBILE;
    case Device::ENetwork::LOCAL:
        return ENetworkType::WIFI;
    default:
        return ENetworkType::NOT_CONNECTED;
    }
}
