#pragma once
#include "foundation/lifetimes/MRVBehaviour.h"

class InGame;
class MTBoardHandler;

/// The root of the level editor: puts the game into editor mode, fetches the tables, and builds the board.
class MapToolHandler : public MRVBehaviour {
public:
    Routine Co_InitializeApp();
    /// Ends only when it has succeeded.
    Routine LoginGameServiceServer(std::string inStaticsVersions, bool reInit);
    /// As a tool, which has no account and gets the tables alone.
    static void InitForMaptool(Callback<bool> inCallback, const std::string& inLocalSavedVersion,
                               bool reinit);
    void OnInitializedServer(bool isSuccess) { _isLoginToGameServiceServer |= isSuccess; }
    bool IsReady() const { return _isReady; }

    /// A fresh level, and its board.
    void Init();
    void Clear();
    void Reset();
    void UpdateBoard();
    /// One layer of the whole board, by its `EMTMenuType`.
    void ResetBoard(int inKind);

    InGame& Puzzle() const { return *inGame; }
    /// A puzzle that has never been played in place of the present one, as each stage has in the game.
    void RenewPuzzle();

    void Fields(FieldList& f) override;

protected:
    void OnCreate() override;
    void OnUpdate() override;

private:
    Ref<MTBoardHandler> mtBoardHandler;
    Ref<InGame> inGame;
    Ref<class Camera> _camera;
    /// Keeps fingers away until the board stands.
    Ref<SceneObject> _waiting;
    bool _isLoginToGameServiceServer = false, _isReady = false;
};
