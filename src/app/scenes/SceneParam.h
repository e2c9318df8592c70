#pragma once
#include "base/Common.h"

/// Tells a scene why it was entered.
struct SceneParam {
    enum EReason { NONE, STAGE_CLEARED, STAGE_NOT_CLEARED, STAGE_START };
    EReason defaultParam = NONE;
    std::string from, to;
};

/// Keeps the one of the last change that had a reason.
class SceneParamManager {
public:
    static SceneParamManager& Instance();

    const SceneParam& GetParam() const { return _param; }
    void SetParam(SceneParam inParam) { _param = std::move(inParam); }
    void Clear() { _param = {}; }
    /// For a start and a restart.
    void SetStageStartParam();
    void SetStageEndParam(bool isStageCleared);

private:
    SceneParam _param;
};
