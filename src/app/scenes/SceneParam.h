#pragma once
#include "foundation/helpers/Hashtable.h"

/// Tells a scene why it was entered.
struct SceneParam {
    enum EReason { NONE, STAGE_CLEARED, STAGE_NOT_CLEARED, STAGE_START };
    EReason defaultParam = NONE;
    std::string from, to;
    /// Whatever else there is to tell, under such keys.
    std::optional<Hashtable> other;
    static constexpr const char *HASH_KEY_CLEARED_QUEST = "clearedQuest",
                                *HASH_KEY_CLEARED_EPISODE = "clearedEpisode",
                                *HASH_KEY_CLEARED_STAGE = "clearedStage";
};

/// Keeps the `SceneParam` of the last change of scenes that had a reason.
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
