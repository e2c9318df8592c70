#pragma once
#include "engine/motion/Tween.h"
#include "foundation/lifetimes/MRVBehaviour.h"

class Label;
class ScrollView;
class SpriteRenderer;

/// The panel around the editor's log, with the count of the cleaners that a play test has made.
class MTLogTool : public MRVBehaviour {
public:
    void Clear();
    void OnLogClearButtonClicked();
    void SetRobotCleanerCreatedCount(int inCount);
    void ClearRobotCleanerCreatedCount();
    void SetTableViewLastLine();

    void Fields(FieldList& f) override;
    void Methods(MethodList& m) override;

protected:
    void OnStart() override;

private:
    Ref<Label> _robotCleanerCreatedCount;
    Ref<ScrollView> _tableView;
};

/// All that the editor tells its user: one text, in the colour of its last line.
class MTLogManager : public Tracked {
public:
    static MTLogManager& It();
    void Init(Ref<Label> inLogBox) { _logBox = inLogBox; }

    void Log(std::string_view inText);
    void LogWarning(std::string_view inText);
    void LogError(std::string_view inText);
    void Log(std::string_view inText, Color inColor, int inFlickerCount);
    void Clear();

    void Flicker(int inRemainFlickeringCount);
    /// inTime is that of half a blink.
    static void Flicker(SpriteRenderer& inTarget, int inCount, float inTime);

    Ref<MTLogTool> LogTool;

private:
    Ref<Label> _logBox;
};
