#pragma once
#include "base/Event.h"
#include "base/Log.h"
#include <mutex>
#include <set>

namespace MrvLog {
/// Takes over the log of the app for developers with a test device: it goes into a file, and errors that
/// nobody expected are posted to their chat, to the address in the build settings. Of errors that were
/// reached by the same calls only the first is posted.
class Logger : public Tracked {
public:
    /// For the rest of the process. Only the kinds in inLogTypes are written; calls of `Log::Exception`
    /// always are.
    static void Init(Callback<bool> inCallback, bool inRemoteReport, std::span<const ELogType> inLogTypes);
    /// A paragraph for every later report.
    static void SetupAddtionalData(const std::string& inTitle, const std::string& inContents);
    static std::string GetLogFilePath(std::string_view inFileName);

    Logger(bool inRemoteReport, std::span<const ELogType> inLogTypes);
    /// Gives the log back.
    ~Logger() override;

private:
    void LogFormat(ELogType inType, std::string_view inText);
    void LogMessageReceiver(ELogType inType, std::string_view inCondition, const StackTrace& inTrace);
    void SendToRemote(std::string_view inCondition, const StackTrace& inTrace);
    void Write(std::string_view inLine);
    void Post();

    const std::string _filePath;
    bool _isRemoteReport;
    std::array<bool, 5> _logEnable{};

    // Calls come from any thread, requests are made on the game's own.
    std::mutex _mutex;
    std::set<std::string> _reportedTraces;
    std::vector<std::string> _reports;
};
} // namespace MrvLog
