#pragma once
#include "base/Fields.h"
#include "base/OrderedMap.h"

/// A player's own account of what he owns, from what he was shown and what the tables promise. It lies in his
/// home folder, so that it outlives a kill.
struct Diary {
    /// He takes the same of every choice of skins.
    static constexpr int SKIN = 1;

    /// Reads the diary that lies there; without one `stage` is 0.
    static Diary Open();
    void Save() const;

    /// With what a new player is given.
    void Begin();
    /// "1:0:50,3:3001:1"
    void Receive(std::string_view inItemIds);
    void Receive(int inItem, int inCount);
    /// True the first time.
    bool Note(const std::string& inDeed);
    bool Has(const std::string& inDeed) const { return std::ranges::count(deeds, inDeed) > 0; }

    /// Books each mission and event that the server calls done, once, at the price in its table.
    void BookMissionsAndEvents();
    /// Where the game says otherwise, a line for each.
    std::vector<std::string> Differences() const;

    void Fields(FieldList& f)
    {
        f("stage", stage)("stars", stars)("cash", cash)("hearts", hearts)("items", items)("deeds", deeds);
        f("haste", haste)("began", began)("kills", kills);
    }

    int stage = 0, stars = 0, cash = 0, hearts = 0, kills = 0;
    OrderedMap<std::string, int> items;
    std::vector<std::string> deeds;
    /// What he was asked for not waiting, by mission.
    OrderedMap<std::string, int> haste;
    /// On the server's clock, in milliseconds.
    double began = 0;
};
