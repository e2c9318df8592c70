#pragma once
#include "Traveller.h"
#include "app/PlayedGame.h"
#include "app/scenes/AppManager.h"
#include "base/HeardLog.h"

/// The game as players get it, in the hands of a `Traveller`.
class PlayedRoad : public PlayedGame {
protected:
    using ETrouble = GameServerHost::ETrouble;

    PlayedRoad()
    {
        MrvBuildSettings::Instance().deploy = MrvBuildSettings::SERVICE;
        ApiSpec::Instance().ServerUrl() = host.Address() + "/";
        Services.Quit = [this] { _hasQuit = true; };
        lessons.isSkipping = false;
        OpenTitle(traveller.diary.stage > 0);
    }

    void TravelUntil(const std::function<bool()>& inIsThere)
    {
        try {
            traveller.TravelUntil(inIsThere);
        } catch (const std::runtime_error& error) {
            Save(Text::Format("road-lost-{0}", model.currentStage()));
            FAIL() << error.what();
        }
    }
    /// A failed log-in ends the game.
    void StartAgainAfterQuit()
    {
        if (std::exchange(_hasQuit, false))
            AppManager::GoToTitle(false);
    }
    /// The loader of pictures warns of each that it fetches.
    static std::vector<std::string> Complaints(const HeardLog& inLog)
    {
        auto lines = inLog.Troubles();
        std::erase_if(lines, [](auto& inLine) { return inLine.starts_with("Download http"); });
        return lines;
    }

    Traveller traveller;
    const ServerModel& model = ServerModel::Instance();

private:
    bool _hasQuit = false;
};
