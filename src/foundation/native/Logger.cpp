/*
 * Writes log messages to a file in the cache folder and reports exceptions to a remote channel.
 * Messages arrive by two ways, the handler of Log and its stream, and both end in Write and, for
 * exceptions, SendToRemote. That only queues a report; Post, run in the input phase of the frame,
 * sends the queue. One mutex guards the file, the queue and the set of traces already reported.
 */
#include "foundation/native/Logger.h"
#include "base/DateTime.h"
#include "base/StackTrace.h"
#include "engine/Device.h"
#include "engine/FrameLoop.h"
#include "engine/files/Disk.h"
#include "engine/network/HttpRequest.h"
#include "foundation/settings/MrvBuildSettings.h"
#include <fstream>

using namespace MrvLog;

namespace {
// Indexed by the value of ELogType, so the order must be that of the enum.
constexpr const char* TYPE_NAMES[] = {"Error", "Assert", "Warning", "Log", "Exception"};
constexpr const char* HEAD =
    "Log file {0}\nCreated Time: {1}\n\nPersistent Data Path: {2}\nData Path: {3}\n\n\n";

// Outlives a single Logger: paragraphs added before Init, or before a second Init, go along with
// later reports.
Json ADDITIONAL_DATA = Json::Array();

Json Paragraph(const char* inColor, std::string_view inTitle, std::string_view inText)
{
    return Json().Set("color", inColor).Set("title", inTitle).Set("text", inText);
}
} // namespace

void Logger::Init(Callback<bool> inCallback, bool inRemoteReport, std::span<const ELogType> inLogTypes)
{
    static std::unique_ptr<Logger> mrvLogger;
    // The old logger must go first: its destructor clears the handler, which would otherwise be
    // the one the new logger has just set.
    mrvLogger = nullptr;
    mrvLogger = std::make_unique<Logger>(inRemoteReport, inLogTypes);
    inCallback(true);
}

std::string Logger::GetLogFilePath(std::string_view inFileName)
{
    return Text::Format("{0}/{1}.log", Disk::CacheFolder(), inFileName);
}

void Logger::SetupAddtionalData(const std::string& inTitle, const std::string& inContents)
{
    ADDITIONAL_DATA.Add(Paragraph("5040ff", inTitle, inContents));
}

Logger::Logger(bool inRemoteReport, std::span<const ELogType> inLogTypes)
    : _filePath(GetLogFilePath(Device::PRODUCT_NAME)), _isRemoteReport(inRemoteReport)
{
    for (const ELogType type : inLogTypes)
        _logEnable[size_t(type)] = true;
    Disk::Write(_filePath, Text::Format(HEAD, _filePath, DateTime::Now().ToText(), Disk::CacheFolder(),
                                        Disk::DataFolder()));
    // The handler holds a bare pointer to this logger, which is why the destructor takes it away.
    Log::SetHandler([this](ELogType inType, std::string_view inText) { LogFormat(inType, inText); });
    Log::Stream().Add(this, &Logger::LogMessageReceiver);
    FrameLoop::Phase(FrameLoop::INPUT).Add(this, &Logger::Post);
}

Logger::~Logger()
{
    Log::SetHandler({});
}

void Logger::LogFormat(ELogType inType, std::string_view inText)
{
    // Exceptions are written here even when their type is not enabled. LogMessageReceiver writes
    // them only when it is, but reports them either way.
    if (inType == ELogType::EXCEPTION || _logEnable[size_t(inType)])
        Write(Text::Format("{0}    {1}", TYPE_NAMES[size_t(inType)], inText));
    if (inType == ELogType::EXCEPTION)
        SendToRemote(inText, StackTrace::Here());
}

// Errors that ended a callback come here past the handler.
void Logger::LogMessageReceiver(ELogType inType, std::string_view inCondition, const StackTrace& inTrace)
{
    if (_logEnable[size_t(inType)])
        Write(Text::Format("{0}    {1}\n{2}", TYPE_NAMES[size_t(inType)], inCondition, inTrace.Text()));
    if (inType == ELogType::EXCEPTION)
        SendToRemote(inCondition, inTrace);
}

void Logger::Write(std::string_view inLine)
{
    std::lock_guard lock(_mutex);
    // The file is opened and closed for each line, so a line is handed over before the next one
    // comes.
    std::ofstream(_filePath, std::ios::app) << inLine << '\n';
}

void Logger::SendToRemote(std::string_view inCondition, const StackTrace& inTrace)
{
    if (!_isRemoteReport || MrvBuildSettings::SLACK_CHANNEL_URL().empty())
        return;
    const std::string trace = inTrace.Text();
    std::lock_guard lock(_mutex);
    // A trace is reported once in the life of a logger, even if the exception's text differs the
    // next time.
    if (!_reportedTraces.insert(trace).second)
        return;
    Json attachments = Json::Array();
    attachments.Add(Paragraph("ff5040", "Exception type", inCondition));
    attachments.Add(Paragraph("50ff40", "Callstack", trace));
    for (const Json& paragraph : ADDITIONAL_DATA.Items())
        attachments.Add(paragraph);
    const std::string text = Text::Format(
        "Exception Occured : {0} v{1} {2} ( {3}, {4} )", "aos", MrvBuildSettings::CLIENT_VERSION(),
        MrvBuildSettings::DEPLOY_LEVEL(), MrvBuildSettings::BUILD_TIME(), MrvBuildSettings::BUILD_MACHINE());
    _reports.push_back(Json().Set("text", text).Set("attachments", attachments).ToText());
}

void Logger::Post()
{
    std::vector<std::string> reports;
    {
        std::lock_guard lock(_mutex);
        // Takes the whole queue under the lock and leaves an empty one, so that the requests below
        // start without the lock that Write needs as well.
        std::swap(reports, _reports);
    }
    // Nothing waits for the outcome: a report has left the queue by now and is not sent again if
    // its request fails.
    for (std::string& report : reports)
        HttpRequest::Post(MrvBuildSettings::SLACK_CHANNEL_URL(), std::move(report),
                          {{"Method", "POST"}, {"Content-Type", "application/json"}})
            .Detach();
}
