#include "crosspromo/Manager.h"
#include "crosspromo/Util.h"

namespace CrossPromotion {
using Server::Request;

namespace {
/// The parameters of a call about several promotions: each a list, with an entry for each promotion.
class Columns {
public:
    Columns(std::initializer_list<const char*> inNames)
    {
        for (const char* name : inNames)
            lists.emplace_back(name, "");
    }
    void Add(std::initializer_list<Text::Argument> inRow)
    {
        auto list = lists.begin();
        for (const Text::Argument& value : inRow)
            list++->second += Text::Format(isEmpty ? "{0}" : ",{0}", {value});
        isEmpty = false;
    }

    ServerWire::Parameters lists;
    bool isEmpty = true;
};
} // namespace

void Manager::Call(Callback<bool> inCallback, Request::API inApi, ServerWire::Parameters inParameters)
{
    if (_platformId && inApi != Request::getStatics)
        inParameters.emplace(inParameters.begin(), "platform_id", *_platformId);
    inParameters.emplace_back("app_id", std::to_string(_appId));
    inParameters.emplace_back("c_v", _clientVersion);
    _serverRequest->RequestAPI(inCallback, inApi, inParameters);
}

void Manager::GetStatics(Callback<bool> inCallback, const std::optional<std::string>& inStaticVersions)
{
    ServerWire::Parameters parameters;
    if (inStaticVersions)
        parameters.emplace_back("static_versions", *inStaticVersions);
    singleton->Call(inCallback, Request::getStatics, parameters);
}

void Manager::GetAllUserPromo(Callback<bool> inCallback)
{
    singleton->Call(inCallback, Request::getAllUserPromo, {});
}

void Manager::RequestUserPromo(Callback<bool> inCallback, const std::string& inXpromoId, RequestType inType,
                               Server::Path inPath)
{
    const Xpromo* promo = GetXpromo(Util::IntValue(inXpromoId));
    if (!promo)
        return inCallback(false);
    Texts ids = promo->rqre_key == RequiredKey::install ? GetGoalStagePromotionWith(promo->id) : Texts();
    std::vector<RequestType> types;
    for (const std::string& id : ids)
        types.push_back(GetSpecialOfferStatic(Util::IntValue(id)) ? RequestType::SpOffer
                                                                  : RequestType::Normal);
    std::vector paths(ids.size(), Server::Path::Auto);
    ids.push_back(inXpromoId);
    types.push_back(inType);
    paths.push_back(inPath);
    RequestUserPromos(inCallback, ids, types, paths);
}

void Manager::RequestUserPromos(Callback<bool> inCallback, const Texts& inXpromoIds,
                                const std::vector<RequestType>& inTypes,
                                const std::vector<Server::Path>& inPaths)
{
    Columns columns = {"xpromo_ids", "app_ids", "types", "paths"};
    for (size_t i = 0; i < inXpromoIds.size(); ++i)
        if (const Xpromo* promo = GetXpromo(Util::IntValue(inXpromoIds[i])))
            columns.Add({inXpromoIds[i], promo->src_app_id, int(inTypes.at(i)), int(inPaths.at(i))});
    singleton->Call(inCallback, Request::requestUserPromos, columns.lists);
}

void Manager::RequestCompleteUserPromos(Callback<bool> inCallback, const Texts& inUserPromoIds)
{
    Columns columns = {"user_promo_ids", "xpromo_ids", "app_ids"};
    for (const std::string& id : inUserPromoIds)
        if (const UserPromo* record = singleton->model.userPromoSet.Find(id))
            if (const Xpromo* promo = GetXpromo(record->promo_id))
                columns.Add({id, promo->id, promo->dest_app_id});
    singleton->Call(inCallback, Request::requestCompleteUserPromos, columns.lists);
}

void Manager::UpdateUserPromoVals(Callback<bool> inCallback)
{
    Columns columns = {"user_promo_ids", "xpromo_ids", "app_ids", "vals"};
    for (const auto& [id, record] : singleton->model.userPromoSet)
        if (const Xpromo* promo = GetXpromo(record.promo_id);
            promo && record.valueChanged && !CheckExpried(record.expired))
            columns.Add({id, promo->id, promo->dest_app_id, record.val});
    if (columns.isEmpty)
        inCallback(true);
    else
        singleton->Call(inCallback, Request::updateUserPromoVals, columns.lists);
}

void Manager::UpdateUserPromoTypes(Callback<bool> inCallback, const Texts& inUserPromoIds)
{
    Columns columns = {"user_promo_ids", "xpromo_ids", "app_ids", "types"};
    for (const std::string& id : inUserPromoIds)
        if (const UserPromo* record = singleton->model.userPromoSet.Find(id))
            columns.Add({id, record->promo_id, MyAppId(), int(RequestType::Change_Normal_To_SpOffer)});
    singleton->Call(inCallback, Request::updateUserPromoTypes, columns.lists);
}

bool Manager::ParseServerResponse(const Json& inAnswer)
{
    if (!inAnswer.IsObject())
        return false;
    if (inAnswer.Has("_stm")) {
        TimeManager::SetServerTimeStamp(inAnswer["_stm"].Double());
        TimeManager::OnServerTmChanged();
    }
    singleton->statics.Parse(inAnswer["data"], true);
    return singleton->model.Parse(inAnswer["data"]["xpromo_set"]);
}
} // namespace CrossPromotion
