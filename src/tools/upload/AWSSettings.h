#pragma once
#include "base/Common.h"

namespace AWSUploader {
enum class ERegionEndpoint {
    APNortheast1,
    APNortheast2,
    APSouth1,
    APSoutheast1,
    APSoutheast2,
    CNNorth1,
    EUCentral1,
    EUWest1,
    SAEast1,
    USEast1,
    USEast2,
    USGovCloudWest1,
    USWest1,
    USWest2
};

/// A folder in a storage, and the account that may write there. The caller brings the two keys; they are
/// neither saved nor logged.
struct AWSSettings {
    ERegionEndpoint enumRegionEndPoint = ERegionEndpoint::APNortheast1;
    std::string secretAccessKey, accessKeyId, bucketName;
    /// Without a "/" at its end.
    std::string remotePath;

    /// "ap-northeast-1"
    std::string_view regionEndPoint() const;
    /// True when nothing is empty; what is, is logged under that name.
    bool CheckEmptyValue(std::string_view inTypeName) const;
};
} // namespace AWSUploader
