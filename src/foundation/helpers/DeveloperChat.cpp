#include "foundation/helpers/DeveloperChat.h"
#include "engine/network/HttpRequest.h"
#include "foundation/settings/MrvBuildSettings.h"

bool DeveloperChat::IsThere()
{
    return !MrvBuildSettings::SLACK_CHANNEL_URL().empty();
}

void DeveloperChat::Post(std::string_view inText, std::initializer_list<Attachment> inAttachments)
{
    if (!IsThere())
        return;
    Json attachments = Json::Array();
    for (const auto& [color, title, text] : inAttachments)
        attachments.Add(Json().Set("color", color).Set("title", title).Set("text", text));
    HttpRequest::Post(MrvBuildSettings::SLACK_CHANNEL_URL(),
                      Json().Set("text", inText).Set("attachments", attachments).ToText(),
                      {{"Method", "POST"}, {"Content-Type", "application/json"}})
        .Detach();
}
