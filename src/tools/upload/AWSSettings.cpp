/*
 * Gives a storage's settings their region name and tells which required ones are blank.
 */
#include "tools/upload/AWSSettings.h"
#include "base/Log.h"
#include "base/Text.h"

namespace AWSUploader {
std::string_view AWSSettings::regionEndPoint() const
{
    // Follows the order of `ERegionEndpoint`, whose values are the indices: `EUWest1` is 7 and
    // gives "eu-west-1". An entry added to one has to go to the same place in the other.
    constexpr std::string_view REGIONS[] = {
        "ap-northeast-1", "ap-northeast-2", "ap-south-1", "ap-southeast-1", "ap-southeast-2",
        "cn-north-1",     "eu-central-1",   "eu-west-1",  "sa-east-1",      "us-east-1",
        "us-east-2",      "us-gov-west-1",  "us-west-1",  "us-west-2"};
    const size_t place = size_t(enumRegionEndPoint);
    return REGIONS[place < std::size(REGIONS) ? place : 0];
}

bool AWSSettings::CheckEmptyValue(std::string_view inTypeName) const
{
    const std::pair<const std::string&, const char*> values[] = {
        {secretAccessKey, "[{0}] SecretAccessKey를 작성해주세요!"},
        {accessKeyId, "[{0}] AccessKeyId를 작성해주세요!"},
        {bucketName, "[{0}] BucketName을 작성해주세요!"},
        {remotePath, "[{0}] RemotePath를 작성해주세요!"}};
    bool isWhole = true;
    // Goes on after the first empty one, so that one call logs them all.
    for (const auto& [value, complaint] : values)
        if (value.empty()) {
            Log::Error(Text::Format(complaint, inTypeName));
            isWhole = false;
        }
    return isWhole;
}
} // namespace AWSUploader
