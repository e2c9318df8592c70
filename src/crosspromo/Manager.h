#pragma once
#include "crosspromo/Request.h"
#include "crosspromo/data/Statics.h"
#include "crosspromo/data/TimeManager.h"

namespace CrossPromotion {
/// All that the game knows of the maker's other games and of the player's promotions. There is one from the
/// first `Init` on; who may come before that asks `IsInitialized`. The rows and records that it hands out
/// hold until the server's next answer.
///
/// A promotion is offered by its source game, requested there, fulfilled in its destination, reported by that
/// game, announced once by each of the two, and at last confirmed by the source, which gives the reward.
class Manager : public Component {
public:
    using Xpromo = Static::Xpromo;
    using SpecialOffer = Static::SpecialOffer;
    using UserPromo = Server::UserPromo;
    using Texts = std::vector<std::string>;
    using InitCallback = Callback<bool /*isSuccess*/>;
    using ShowCompletePopup = Callback<const std::vector<int>& /*successPromoIds*/>;
    using SessionCallback = Callback<bool /*isExistCompletePromo*/>;
    /// Asked when a request has failed. False: its caller isn't called back, and the requests that wait
    /// behind it go on only when another one is made.
    using CheckError = std::function<bool(const Server::Request::RequestData&)>;

    // ---- Life, and the way of a promotion: Manager.cpp

    static void Init(InitCallback inOnInit, DEPLOY inDeploy, std::optional<std::string> inPlatformId,
                     int inAppId, std::string inClientVersion, std::string inDeviceId,
                     ANDROID_MARKET inMarket, CheckError inCheckError = {});
    /// Tables and records have both come.
    static bool IsInitialized();
    static void AddListener_ShowCompletePopup(ShowCompletePopup inCallback);
    static void AddListener_SessionCallback(SessionCallback inCallback);
    static DEPLOY Deploy() { return singleton->_deploy; }
    static ANDROID_MARKET Market() { return singleton->_market; }
    static int MyAppId() { return singleton->_appId; }

    /// Fetches the records anew, reports what is fulfilled, and announces what is completed.
    static void StartSession();
    static void EndSession() {}

    /// What the player has done in this game. True when any promotion has been fulfilled since the start.
    static bool ApplyXPromoValue(Type inType, int inValue);
    static bool SendInstallEvent() { return ApplyXPromoValue(Type::INSTALL, 1); }
    static bool SendStageClearEvent(int inCurrentStage);
    static bool SendStagePlayEvent(int inPlayCnt) { return ApplyXPromoValue(Type::STAGE_PLAY, inPlayCnt); }
    static void IncreasePlayCount(const UserPromo& inUserPromo, int inPromoValue);
    static int GetPlayCount(const std::string& inUserPromoId);
    /// False when there is nothing to report.
    static bool SendToServerCompleteXPromo();
    /// The completed ones that the player hasn't read of on this device.
    static std::vector<UserPromo> CheckExistCompleteXPromotion();
    /// The player has read of this one.
    static void RegistShowedPromo(const std::string& inUserPromoId);
    static void SendXPromoRewardConfirmDone(const std::vector<UserPromo>& inUserPromos);
    static void SendXPromoRewardConfirmDone(const UserPromo& inOne)
    {
        SendXPromoRewardConfirmDone(std::vector{inOne});
    }

    // ---- The calls of the server: ManagerCalls.cpp

    static void GetStatics(Callback<bool> inCallback, const std::optional<std::string>& inStaticVersions);
    static void GetAllUserPromo(Callback<bool> inCallback);
    /// With an installation the goal stages of that game begin as well.
    static void RequestUserPromo(Callback<bool> inCallback, const std::string& inXpromoId, RequestType inType,
                                 Server::Path inPath);
    static void RequestUserPromos(Callback<bool> inCallback, const Texts& inXpromoIds,
                                  const std::vector<RequestType>& inTypes,
                                  const std::vector<Server::Path>& inPaths);
    static void RequestCompleteUserPromos(Callback<bool> inCallback, const Texts& inUserPromoIds);
    /// Tells the server the values that have changed.
    static void UpdateUserPromoVals(Callback<bool> inCallback = {});
    /// Makes ordinary requests into those of a special offer.
    static void UpdateUserPromoTypes(Callback<bool> inCallback, const Texts& inUserPromoIds);
    static bool ParseServerResponse(const Json& inAnswer);

    // ---- Looking up; nullptr when there is none: ManagerTables.cpp

    static const Xpromo* GetXpromo(int inPromoId) { return singleton->statics.xpromo.Find(inPromoId); }
    static const Static::App* GetXpromoApp(int inAppId) { return singleton->statics.app.Find(inAppId); }
    static const Static::Systems* GetSystemValue(std::string_view inKey);
    /// Unless it has expired.
    static const UserPromo* GetUserPromo(int inPromoId);
    /// The key itself when there is none.
    static std::string GetUIText(std::string_view inKey);
    static std::string GetDestAppName(int inDestAppId);
    /// What the player is told when that promotion is completed.
    static std::string GetXPromoContents(const std::string& inPromoId);
    static std::vector<Static::XpromoOrder> GetXpromoOrderList();
    static int GetFrequency(int inTargetAppId);
    static const Static::AppWeights* GetAppWeight(const Xpromo& inXpromo);
    static const Xpromo* GetInstallPromotion(int inAppId);
    static std::vector<const Xpromo*> GetNonDailyPromotion(int inAppId);
    static Texts GetGoalStagePromotionWith(int inInstallPromoId);
    /// The one that runs now; and the one under which the player has begun the promotion, whenever it ran.
    static const SpecialOffer* GetSpecialOfferStatic(int inPromoId);
    static const SpecialOffer* GetUserSpecialOfferPromo(int inPromoId);
    /// -1 when this game is older than that version, 1 when it is newer.
    static int CompareVersion(std::optional<std::string_view> inTargetVersion);
    static bool CheckExpried(std::string_view inDateStringLocal);

    // ---- What to show: ManagerChoice.cpp

    static bool IsAvailableXPromotion(int inXpromoId);
    static bool IsSpecialOfferEnabled();
    static const SpecialOffer* GetValidSpecialOffer();
    /// With -1 a game is drawn; there may be none to draw.
    static std::optional<BannerInfo> GetXPromotionBannerInfo(BannerInfo::Position inPosition,
                                                             int inTargetAppId);
    /// One for each game but that of the offer; placeholders come last.
    static std::vector<Xpromo> GetValidCrossPromotionInfoList(int inSpOfferXPromoId);
    /// Stands for a game that has no promotion now: its id is 0, and it is never available.
    static std::optional<Xpromo> GetEmptyPromotion(int inTargetAppId,
                                                   BannerInfo::Position = BannerInfo::SHOP);
    /// The best liked first.
    static std::vector<int> GetRecommendXPromoApps();

    // ---- The way to another game: ManagerApps.cpp

    /// Starts it, or its build of the other market, or shows its page in the store.
    static void GoToApp(int inAppId);
    static bool ExecAnotherMarketApp(int inAppId);
    static void OpenURL_IOS(int inAppId);
    static std::optional<std::string> GetMarketUrl_AOS(int inAppId);
    static std::optional<std::string> GetPackageId(int inAppId, bool inIsAnotherMarket);

    static inline Ref<Manager> singleton;
    Statics statics;
    Server::Model model;
    CheckError CheckErrorListener;
    Server::Request& serverRequest() const { return *_serverRequest; }

private:
    void OnStaticsFetched(bool inIsSuccess);
    void EndInit(bool inIsSuccess);
    void OnRefreshed(bool);
    void OnReported(bool);
    void UpdateUserPromoSetByType(const UserPromo& inUserPromo);
    /// Adds which game asks, and for which player.
    void Call(Callback<bool> inCallback, Server::Request::API inApi, ServerWire::Parameters inParameters);
    int ChoosePromotion(int inTargetAppId);

    Ref<Server::Request> _serverRequest;
    InitCallback OnInit;
    ShowCompletePopup OnShowCompletePopup;
    SessionCallback OnSessionCallback;
    std::optional<std::string> _platformId;
    int _appId = 6;
    std::string _clientVersion;
    DEPLOY _deploy = DEPLOY::DEV;
    ANDROID_MARKET _market = ANDROID_MARKET::GOOGLE;
    bool isInitDone = false;
    int _currentStage = 0;
    /// The fulfilled ones, by `Type`.
    OrderedMap<std::string, UserPromo> userPromoSetByType[RequiredKey::MAX];
    /// The promotions that ran when the first banner was asked for, by destination and requirement.
    std::optional<OrderedMap<int, OrderedMap<std::string, std::vector<int>>>> _xpromoTargetDic;
    /// The records of which the player has read.
    Texts _showPromoReward;
};
} // namespace CrossPromotion
