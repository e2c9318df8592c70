-- The shore. The last letter is Rusty's own: to Mo, who kept the lighthouse, swam out one night, and can't find back in the dark.

local function gather(place, ...)
    return meet(place, Rusty:enters(place), ...)
end

scene "AREA02_ARRIVAL" {
    gather("FOUNTAIN", event "OpenArea" { AreaNumber = 2 }),
    music "BGM_Shore",
    here "DRIFTWOOD",
    together {
        Pokko:runs "DRIFTWOOD", Brumble:walks("DRIFTWOOD", nil, 1), Tundo:walks "DRIFTWOOD", Tilly:walks "DRIFTWOOD", Rusty:walks "DRIFTWOOD",
    },
    everybody "stays", Rusty:stays(),
    together { look("60,38", 1.4), zoom(0.6, 1.4) },
    Pokko:says(1, "cheer1"), Tundo:says(2),
    together { look "DRIFTWOOD", zoom(0, 0.8) },
    Brumble:says(3), Rusty:says(4, nil, "letter"),
    event "NextMissionPanelBegin" { MissionName = "AREA02_DRIFTWOOD", Duration = -1 },
    everybody("plays", "cheer1", 3),
    event "NextMissionPanelEnd" { MissionName = "AREA02_DRIFTWOOD" },
    strolls("DRIFTWOOD", "HUTS", "KIOSK", "SANDCASTLE", "PIER", "LIGHTHOUSE", "CAMPFIRE"),
    -- The castle is seen from the lighthouse.
    haunt("78,37", "STROLL_SANDCASTLE"),
}

scene "AREA02_DRIFTWOOD" {
    gather "DRIFTWOOD",
    Pokko:says(1), Brumble:says(2),
    together { Tundo:plays("work1", 2), { star, together { remove "DRIFTWOOD", shake(8) } } },
    together { Brumble:plays "surprise1", Pokko:feels "surprise" },
    Tundo:says(3),
    haunt("60,39", "WATCH_THE_SEA"),
    announce "AREA02_HUTS", announce "AREA02_SANDCASTLE",
}

scene "AREA02_HUTS" {
    gather "HUTS",
    star, build "HUTS",
    Tilly:says(1),
    choose "HUTS",
    together { look "HUTS", Tilly:plays "jump1" },
    Pokko:says(2, "cheer1"), Brumble:says(3),
    announce "AREA02_PARASOLS",
}

scene "AREA02_PARASOLS" {
    gather("PARASOLS", Tundo:keeps "sit1"),
    Tundo:says(1, "sit1"),
    star, build "PARASOLS",
    choose "PARASOLS",
    look "PARASOLS",
    function()
        if statics.CheckSelectedSkin "HUTS_SUN" then return Tilly:says(3) end
        return Tilly:says(2)
    end,
    Tundo:says(4),
    Tundo:keeps "sleep1",
    announce "AREA02_KIOSK",
}

scene "AREA02_SANDCASTLE_HEAP" {
    gather "SANDCASTLE",
    Pokko:says(1, "cheer1"),
    together { Pokko:plays("work1", 4), Brumble:plays("work1", 2), { star, mend("SANDCASTLE", "Grow_1") } },
    Tilly:says(2), Brumble:says(3),
}

scene "AREA02_SANDCASTLE_DONE" {
    gather "SANDCASTLE",
    build "SANDCASTLE",
    Pokko:says(1, "cheer1"),
    prop("crab", "71,35"), together { Pokko:plays "surprise1", Pokko:feels "surprise" },
    Rusty:says(2), Pokko:says(3),
}

scene "AREA02_KIOSK" {
    gather "KIOSK",
    star, together { build "KIOSK", Tilly:plays("cheer1", 2) },
    Tilly:says(1, nil, "ice"), Pokko:says(2), Tilly:says(3, nil, "carrot"),
    together { Pokko:feels "worry", Tilly:feels "love" },
}

scene "AREA02_BOTTLE" {
    gather "PIER",
    prop("bottle", "63.5,35", 1),
    together { Pokko:feels "surprise", Pokko:plays "jump1" },
    Pokko:says(1),
    picture "bottle_letter",
    Brumble:tells(2), Rusty:tells(3), Rusty:tells(4),
    Rusty:feels "worry",
    Brumble:says(5, "cheer1"),
    announce "AREA02_PIER",
}

scene "AREA02_PIER" {
    gather "PIER",
    Rusty:says(1), Tundo:says(2),
    together { Brumble:plays("work1", 2), Pokko:plays("work1", 3), { star, effect("Dust", "PIER"), build "PIER" } },
    Pokko:runs "60,29", Pokko:feels "worry",
    Pokko:says(3),
    announce "AREA02_BOAT",
}

local function sail(cell, seconds)
    return event "ObjectForceMoving" { ObjectName = "BOAT", IndexGrid = cell, AnimationName = "Idle_1", Time = seconds }
end

scene "AREA02_BOAT" {
    gather "BOAT",
    star, build "BOAT",
    Rusty:says(1, "cheer1"),
    Rusty:leaps("66,29", 0.4),
    -- The curtain falls before she reaches the island, and she comes home behind it: she can't turn.
    together {
        {
            together { sail("66,12", 2.8), Rusty:leaps("66,11", 2.8) },
            Rusty:leaves(), sail("66,30", 0), Rusty:enters("66,29", "cheer1"),
        },
        everybody("plays", "wave1"),
        { wait(1.6), later() },
    },
    Rusty:leaps("BOAT", 0.4), Rusty:stays(),
    Rusty:says(2), Tundo:says(3),
    together { everybody("plays", "surprise1"), Brumble:feels "idea" },
    announce "AREA02_PAINT",
}

scene "AREA02_PAINT" {
    gather "LIGHTHOUSE",
    Pokko:says(1), Brumble:says(2),
    prop("ladder", "83,32", 1),
    together { Pokko:plays("work1", 3), Tilly:plays("work1", 3), { star, mend("LIGHTHOUSE", "Mended_1") } },
    Tilly:says(3), Pokko:says(4),
    announce "AREA02_LIGHT",
}

scene "AREA02_LIGHT" {
    gather "LIGHTHOUSE",
    Rusty:says(1), Brumble:says(2),
    star, together { build "LIGHTHOUSE", shake(6) },
    together { everybody("plays", "cheer1", 2), effect("Sparkles", "LIGHTHOUSE") },
    Pokko:says(3), Tundo:says(4),
}

scene "AREA02_SEAL" {
    unseen({ together { everybody("enters", "LIGHTHOUSE", "sit1"), Rusty:enters "LIGHTHOUSE" }, here "LIGHTHOUSE", zoom(0, 0), look("81,31", 0) }, "0.17,0.23,0.53"),
    wait(0.6),
    Rusty:says(1),
    together { build "SEAL", effect("Sparkles", "79,30") },
    together { Rusty:plays "surprise1", everybody("plays", "jump1") },
    stop "Sparkles",
    Rusty:says(2, "cheer1"), Pokko:says(3), Tundo:says(4),
    Rusty:feels "love",
    announce "AREA02_CAMPFIRE",
}

scene "AREA02_CAMPFIRE" {
    gather "CAMPFIRE",
    Brumble:says(1), Tundo:says(2),
    star, build "CAMPFIRE",
    together { everybody("keeps", "sit1"), Rusty:keeps "sit1", Tilly:feels "music" },
    Tilly:says(3, nil, "carrot"),
    announce "AREA02_LAST_LETTER",
}

scene "AREA02_LAST_LETTER" {
    gather("CAMPFIRE", everybody("keeps", "sit1")),
    Rusty:says(1, nil, "letter"), Pokko:says(2), Rusty:says(3),
    picture "last_letter",
    Rusty:tells(4), Rusty:tells(5, "wave1"),
    effect("Confetti", "CAMPFIRE"),
    together { everybody("keeps", "dance1"), Rusty:keeps "dance1" },
    wait(1.2),
    together { zoom(1, 2.5), look("48,50", 2.5) },
    together { zoom(0, 1.5), look("CAMPFIRE", 1.5), Tundo:keeps "sleep1" },
    Brumble:says(6), Tundo:says(7, "sleep1"),
}
