/*
 * Turns buckets, keys and bytes into signed requests to an S3 storage. ListObjects, GetObject and
 * PutObject build a path and hand it to Send, which puts the address for the region before it,
 * adds the hash of the body and passes the signer along. KeysOf goes the other way and reads the
 * keys out of the XML that answers a listing.
 */
#include "tools/upload/S3Client.h"
#include "foundation/helpers/ExtensionMethod.h"
#include "foundation/settings/PackageSettings.h"
#include <openssl/sha.h>
#include <pugixml.hpp>

namespace AWSUploader {
using ExtensionMethod::Escape;

namespace {
std::string PathOf(std::string_view inBucket, std::string_view inKey)
{
    // Slashes part the path, so they are put back after escaping: bucket "art" and key "ui/a.png"
    // give "/art/ui/a.png", not "/art/ui%2Fa.png".
    return Text::Format("/{0}/{1}", Escape(inBucket), Text::Replace(Escape(inKey), "%2F", "/"));
}

std::string Sha256(std::string_view inBytes)
{
    constexpr const char* DIGITS = "0123456789abcdef";
    uint8_t sum[SHA256_DIGEST_LENGTH];
    SHA256(reinterpret_cast<const uint8_t*>(inBytes.data()), inBytes.size(), sum);
    std::string text;
    // The high half comes first and zeros are kept: 0x0A becomes "0a", and 32 bytes give 64
    // digits.
    for (const uint8_t byte : sum)
        text += {DIGITS[byte >> 4], DIGITS[byte & 15]};
    return text;
}
} // namespace

StorageSettings& StorageSettings::Instance()
{
    // Read on the first call and then kept, so later changes to the settings are not seen.
    static StorageSettings instance = ReadSettings<StorageSettings>("StorageSettings");
    return instance;
}

S3Client::S3Client(std::string inAccessKeyId, std::string inSecretAccessKey, std::string_view inRegion)
    : _signer{std::string(inRegion), std::move(inAccessKeyId), std::move(inSecretAccessKey)}
{
}

// libcurl signs the query as it stands, and the storage as it escapes it: so "/" has to be escaped as well.
HttpRequest S3Client::ListObjects(std::string_view inBucket, std::string_view inPrefix) const
{
    return Send(PathOf(inBucket, "") + "?prefix=" + Escape(inPrefix));
}

std::optional<std::vector<std::string>> S3Client::KeysOf(std::string_view inListing)
{
    pugi::xml_document document;
    // An answer with another root, such as an error, gives nullopt; a listing without matches
    // gives an empty vector.
    if (!document.load_buffer(inListing.data(), inListing.size()) || !document.child("ListBucketResult"))
        return std::nullopt;
    std::vector<std::string> keys;
    for (const pugi::xml_node object : document.child("ListBucketResult").children("Contents"))
        keys.push_back(object.child_value("Key"));
    return keys;
}

HttpRequest S3Client::GetObject(std::string_view inBucket, std::string_view inKey) const
{
    return Send(PathOf(inBucket, inKey));
}

HttpRequest S3Client::PutObject(std::string_view inBucket, std::string_view inKey, std::string inBytes) const
{
    return Send(PathOf(inBucket, inKey),
                {{"Content-Type", "application/octet-stream"}, {"x-amz-acl", "public-read"}},
                std::move(inBytes));
}

HttpRequest S3Client::Send(const std::string& inPath, HttpRequest::Headers inHeaders,
                           std::optional<std::string> inBytes) const
{
    const StorageSettings& storage = StorageSettings::Instance();
    const std::string address =
        Text::Format(_signer.region.starts_with("cn-") ? storage.addressInChina : storage.address,
                     _signer.region) +
        inPath;
    // S3 checks the body against this header. The hash has to be taken before the bytes are moved
    // away below; a GET sends the hash of no bytes.
    inHeaders.emplace_back("x-amz-content-sha256", Sha256(inBytes ? std::string_view(*inBytes) : ""));
    return inBytes ? HttpRequest::Put(address, std::move(*inBytes), inHeaders, &_signer)
                   : HttpRequest::Get(address, inHeaders, &_signer);
}
} // namespace AWSUploader
