#include "standin/promotion/PromotionServerHost.h"
#include "engine/Device.h"
#include "engine/files/Package.h"
#include <httplib.h>

PromotionServerHost::PromotionServerHost(const std::string& inListenAt, int inPort, const std::string& inFile)
    : _host(inListenAt, inPort),
      _server(inFile, _host.Address(), Device::Language() == "Korean" ? "ko" : "en")
{
    using httplib::Request, httplib::Response;
    _host.Post(
        R"(/xpromo2[eE]ntry/\w+/v[12]\.json)", [this](auto& inPath, auto& inBody, Response& outResponse) {
            outResponse.set_content(_server.Answer(Text::Split(inPath, '/')[2], inBody), "application/json");
        });
    _host.Network().Get("/(store|play)", [this](const Request& inRequest, Response& outResponse) {
        const std::string app = inRequest.get_param_value("app"),
                          device = inRequest.get_param_value("device");
        if (inRequest.path == "/play")
            _server.Play(app, device);
        const std::string page = _server.StorePage(app, device);
        outResponse.status = page.empty() ? 404 : 200;
        outResponse.set_content(page, "text/html");
    });
    _host.Network().Get(R"(/siblings/(\w+)\.png)", [](const Request& inRequest, Response& outResponse) {
        const auto picture = Package::Read("served/siblings/" + inRequest.matches[1].str(), ".png");
        outResponse.status = picture ? 200 : 404;
        outResponse.set_content(picture.value_or(""), "image/png");
    });
    _host.Open();
}
