#pragma once
#include "base/Fields.h"
#include "engine/network/HttpRequest.h"

namespace AWSUploader {
/// Where the storage is reached: "StorageSettings" in the package. {0} stands for the region.
struct StorageSettings {
    static StorageSettings& Instance();
    void Fields(FieldList& f) { f("address", address)("address_in_china", addressInChina); }

    std::string address, addressInChina;
};

/// The little that the uploader needs of an S3 storage.
class S3Client {
public:
    S3Client() = default;
    S3Client(std::string inAccessKeyId, std::string inSecretAccessKey, std::string_view inRegion);

    /// The storage names the first thousand.
    HttpRequest ListObjects(std::string_view inBucket, std::string_view inPrefix) const;
    /// Those of such an answer; none when it is no listing.
    static std::optional<std::vector<std::string>> KeysOf(std::string_view inListing);
    HttpRequest GetObject(std::string_view inBucket, std::string_view inKey) const;
    /// Everybody may read it.
    HttpRequest PutObject(std::string_view inBucket, std::string_view inKey, std::string inBytes) const;

    /// A signed request for a path with its query, both escaped; with bytes it puts them there.
    HttpRequest Send(const std::string& inPath, HttpRequest::Headers inHeaders = {},
                     std::optional<std::string> inBytes = {}) const;

private:
    HttpRequest::Signer _signer;
};
} // namespace AWSUploader
