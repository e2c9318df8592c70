#include "engine/TestFrames.h"
#include "engine/files/Disk.h"
#include "engine/network/HttpRequest.h"
#include "engine/network/TestServer.h"
#include <csignal>
#include <filesystem>

namespace {
/// The game or its servers, as one starts them in a terminal, for a player with a data folder of his own.
class Started {
public:
    Started(const std::string& inPlayer, const std::string& inSwitches)
    {
        const auto game = std::filesystem::read_symlink("/proc/self/exe").parent_path() / "game";
        const std::string command = Text::Format(R"(echo $$; XDG_DATA_HOME="{0}/{1}" exec "{2}" {3} 2>&1)",
                                                 Disk::DataFolder(), inPlayer, game.string(), inSwitches);
        _output = popen(command.c_str(), "r");
        _process = Text::ToInt(Line()).value();
    }
    ~Started()
    {
        kill(_process, SIGKILL);
        pclose(_output);
    }
    std::string Line()
    {
        char line[1000] = "";
        return std::string(Text::Trim(fgets(line, sizeof line, _output) ? line : ""));
    }
    /// The port in "The game server listens at http://127.0.0.1:8080. It may be killed at any time."
    std::string Port()
    {
        const auto parts = Text::Split(Line(), ':');
        return parts.size() == 3 ? parts[2].substr(0, parts[2].find('.')) : "none";
    }

private:
    FILE* _output;
    pid_t _process;
};
} // namespace

TEST(OwnServers, OtherPlayersAndProgramsMayHoldAnyPort)
{
    Started first("amy", "--server"), second("ben", "--server");
    const std::string port = first.Port();
    EXPECT_NE(port, "none");
    EXPECT_NE(second.Port(), "none");

    const TestServer program(TestServer::Ok("<html>"));
    const std::string held = Text::Split(program.Address(""), ':').back();
    const std::string game = "--no-window --frames 1 --port ";
    EXPECT_EQ(Started("ben", game + held).Line(),
              Text::Format("Nobody can listen at 127.0.0.1:{0}: Address already in use.", held));
    EXPECT_TRUE(Started("ben", game + port).Line().starts_with("info: ")) << "he plays at Amy's server";
}

// The tables would send the players there.
TEST(OwnServers, NobodyIsSentToAnAddressThatIsNone)
{
    for (const char* address : {"0.0.0.0", "::1"})
        EXPECT_TRUE(Started("amy", Text::Format("--server --listen {0}", address))
                        .Line()
                        .starts_with("No player finds the way to " + std::string(address)));
    EXPECT_TRUE(Started("amy", "--server --port 70000").Line().starts_with("What does '70000' mean here?"));
}

// A start with root's rights may have left a folder that is root's.
TEST(OwnServers, WhoCannotKeepHisTownReadsWhereItShouldBe)
{
    const std::string folder = Disk::DataFolder() + "/amy";
    ASSERT_TRUE(Disk::Write(folder, "not a folder"));
    EXPECT_EQ(
        Started("amy", "--server").Line(),
        Text::Format("The file of the players can't be opened: {0}/puzzle-game/data/players.db.", folder));
}
