#pragma once
#include "engine/Routine.h"

/// One HTTP request. It goes on by itself while frames run; its owner asks once a frame whether it is done,
/// or awaits it in a suspended step. Letting go of it abandons it.
///
///     auto request = HttpRequest::Get(address);
///     co_await request;
///     if (request.Error().empty())
///         Keep(request.Body());
class HttpRequest {
public:
    using Headers = std::vector<std::pair<std::string, std::string>>;
    /// Signs the address and the headers as S3 storages ask for it, in version 4.
    struct Signer {
        std::string region, keyId, secret;
    };
    static HttpRequest Get(const std::string& inAddress, const Headers& inHeaders = {},
                           const Signer* inSigner = nullptr);
    static HttpRequest Put(const std::string& inAddress, std::string inBody, const Headers& inHeaders = {},
                           const Signer* inSigner = nullptr);
    /// The body is sent as it is; without a header of its own it counts as a form.
    static HttpRequest Post(const std::string& inAddress, std::string inBody, const Headers& inHeaders = {});
    HttpRequest(HttpRequest&& inOther) noexcept;
    HttpRequest& operator=(HttpRequest&& inOther) noexcept;
    ~HttpRequest();

    /// Bytes. An answer that grows beyond them breaks off: it might never end.
    static constexpr size_t LONGEST = 32'000'000;
    /// Another length for this one, told in the frame of sending.
    HttpRequest UpTo(size_t inBytes) &&;

    /// Real seconds without a byte after which a request ends, but for those in which the game sleeps.
    static inline double LONGEST_SILENCE = 60;

    /// Changes between frames only; never true in the frame of sending.
    bool IsDone() const;
    /// Why there is no good answer: no connection, a cut answer, a minute without a byte, or a status from
    /// 400 on, as "404 Not Found". Empty when all went well.
    const std::string& Error() const;
    /// The bytes received so far.
    const std::string& Body() const;
    /// How much of the answer is there, 0 to 1; 0 as long as its length is not known.
    float Progress() const;
    /// A header of the answer, named without regard to letter case.
    std::optional<std::string> Header(std::string_view inName) const;

    /// For requests whose answer nobody reads: they go on until they end by themselves.
    void Detach() &&;

    /// Waits for the end, but no longer than the game's patience: 15 seconds of its time.
    Routine Co_WaitPatiently(bool& outIsInTime) const;
    auto operator co_await() const
    {
        return Until([this] { return IsDone(); });
    }

private:
    class Transfer;
    explicit HttpRequest(std::unique_ptr<Transfer> inTransfer);
    std::unique_ptr<Transfer> _transfer;
};
