#pragma once
#include "base/Ref.h"
#include "foundation/iso/IsoConfig.h"
#include <map>

/// A cell at which one of the player's characters plays an idle scene.
struct PCActionPoint {
    TileIndexer Index;
    std::string ScriptName;
    bool Enabled = false;
};

/// What the story has changed about the town as a whole. It lies in one flag at the server. The story sends
/// it while it is dirty. Each answer that brings flags is read anew, and a change that wasn't sent is lost
/// then.
class WorldMapUserFlagDataManager : public Tracked {
public:
    static WorldMapUserFlagDataManager& Instance();

    /// At each start: reads the flag, and from then on whenever the player's flags change.
    void Init();
    /// inEmptyNode: as for a player who has no such flag.
    void Parse(bool inEmptyNode);
    std::string ToJsonString() const;
    bool Isdirty() const { return _isDirty; }

    /// The highest area that is open.
    int OpeningAreaId() const { return _openingAreaId; }
    void SetOpeningAreaId(int inAreaId);
    /// The cell that the camera looks at when the player comes home.
    Vec2 CameraIndex() const { return _cameraIndex; }
    void SetCameraIndex(Vec2 inCameraIndex);
    const std::string& WorldMapBGMClipAtGroup() const { return _music; }
    void SetBGM(std::string inClipAtGroup);

    void SetActionPointData(TileIndexer inIndexer, std::string inScriptName, bool inEnabled);
    void RemoveActionPointData(TileIndexer inIndexer);
    std::vector<std::string> GetEnableActionPointScriptNames(const Rect& inCameraRect) const;

private:
    template <class Key> void ReceiveEvent(Key) { Parse(false); }

    std::map<TileIndexer, PCActionPoint> _actionPointDataDic;
    Vec2 _cameraIndex;
    int _openingAreaId = 0;
    std::string _music;
    bool _isDirty = false;
};
