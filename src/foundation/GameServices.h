#pragma once
#include "base/Callback.h"
#include "base/DateTime.h"
#include "engine/files/Bundle.h"

/// What the foundation asks of the floors above it. Who knows an answer puts it here when the game starts;
/// until then the answers are those of a game that has never met its server.
struct GameServices {
    /// Milliseconds since 1970, UTC, on the server's clock.
    std::function<double()> ServerNow = [] { return std::floor(DateTime::UtcNow().UnixMilliseconds()); };
    /// The value of a key in the server's table of settings; none when it has no such key.
    std::function<std::optional<std::string>(std::string_view inKey)> SystemValue = [](auto) {
        return std::nullopt;
    };
    /// The text of a key in the player's language; none when there is none.
    std::function<std::optional<std::string>(std::string_view inKey)> LocaleText = [](auto) {
        return std::nullopt;
    };

    /// The addresses of a data file and of an asset bundle, by their names in the server's tables: "sound".
    /// "" when they name none.
    std::function<std::string(std::string_view inGroup)> DataUrl = [](auto) { return std::string(); };
    std::function<std::string(std::string_view inId)> AssetbundleUrl = [](auto) { return std::string(); };
    /// An asset of a bundle that was downloaded from that address; none when there is none.
    std::function<AnyAsset(const std::string& inAddress, std::string_view inType, std::string_view inName)>
        BundledAsset = [](auto&, auto, auto) { return AnyAsset(); };

    struct Item {
        /// Keys of texts.
        std::string name, desc;
        int value = 0;
    };
    /// A row of the server's table of items.
    std::function<std::optional<Item>(int inId)> ItemOf = [](auto) { return std::nullopt; };

    /// Of the player who is logged in; "" without one.
    std::function<std::string()> UserId = [] { return std::string(); };
    std::function<bool()> AreHeartsFull = [] { return false; };
    /// What the heart clock counts now.
    std::function<int()> HeartCount = [] { return 0; };
    std::function<void()> StopHeartClock = [] {};
    /// Of the same player on the social platform: "KR", and the platform's name: "KAKAO".
    std::function<std::string()> CountryCode = [] { return std::string(); };
    std::function<std::string()> SocialPlatform = [] { return std::string("STANDALONE"); };
    /// Whether that player is a guest there; none as long as no social platform was chosen.
    std::function<std::optional<bool>()> IsGuest = [] { return std::nullopt; };
    struct SocialUser {
        std::string id, playerId, uuid, accessToken, carrier;
        /// `thumbnail` is the address of a picture.
        std::string nickname, thumbnail;
        /// Whether he takes messages from the game.
        bool allowedMessage = false;

        /// The nickname as others read it: without signs that fonts can't show, and never long. "" for none.
        std::string GetNickname() const;
    };
    /// As the social platform knows that player; none before the log-in there.
    std::function<std::optional<SocialUser>()> SignedInUser = [] { return std::nullopt; };
    /// A friend of his there, by the friend's id.
    std::function<std::optional<SocialUser>(std::string_view inId)> SocialFriend = [](auto) {
        return std::nullopt;
    };
    /// Whether the films that the social platform shows are silent.
    std::function<void(bool inIsMute)> MuteMovieSound = [](bool) {};

    // What the player is told: failures over whatever is on the screen. Without an app around the game,
    // messages count as read, nothing is tried again, and the ways out lead nowhere.

    /// With one button.
    std::function<void(const std::string& inText, Callback<> inOnClosed)> ShowMessage =
        [](auto&, Callback<> inOnClosed) { inOnClosed(); };
    /// The same with the sound of failure.
    std::function<void(const std::string& inText, Callback<> inOnClosed)> ShowFailure =
        [](auto&, Callback<> inOnClosed) { inOnClosed(); };
    /// Asks whether to try again.
    std::function<void(const std::string& inText, Callback<bool> inOnAnswer)> AskToRetry =
        [](auto&, Callback<bool> inOnAnswer) { inOnAnswer(false); };
    std::function<void()> GoToTitle = [] {}, GoToMarket = [] {}, Quit = [] {};

    /// Clears away the stage that is being played.
    std::function<void()> EndStage = [] {};

    /// Asks the store what its products cost now.
    std::function<void()> RefreshProducts = [] {};
    /// What each live event of that condition asks for: its `condition_val`.
    std::function<std::vector<std::string>(int inCondition)> LiveEventValues = [](int) {
        return std::vector<std::string>();
    };
    /// How many cross blocks were made in the stage that was played last.
    std::function<int()> CrossBlocksMade = [] { return 0; };
    /// The start popup of that stage opens when the popup on top has closed.
    std::function<void(const std::string& inStageId)> ReserveStageStart = [](auto&) {};

    /// The busy spinner, which keeps fingers away.
    std::function<void(bool inIsShown)> ShowLoading = [](bool) {};
    /// Whether the spinner shows, or one scene gives way to another.
    std::function<bool()> IsLoading = [] { return false; };
    /// Whether a scene change has begun and the other scene isn't there yet. A question whose popup goes
    /// meanwhile has no answer: who asked it goes as well.
    std::function<bool()> IsSceneBeingLeft = [] { return false; };
    /// Whether a scene of the story plays.
    std::function<bool()> IsStoryPlaying = [] { return false; };
};
inline GameServices Services;
