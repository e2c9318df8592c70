-- The sleeping town. Rusty may be away with the letters while the tent, the wheel or the lanterns are done: he has no part in these.

scene "AREA01_ARRIVAL" {
    here "HOUSE",
    together { Pokko:enters "ROAD", Brumble:enters "ROAD", Tundo:enters "ROAD", Tilly:enters "ROAD", zoom(0.6, 0) },
    look("FOUNTAIN", 0),
    together { look("HOUSE", 3), zoom(0, 3), { wait(1.4), everybody("walks", "HOUSE") } },
    everybody "stays",
    Brumble:says(1), Pokko:says(2),
    together { Tundo:keeps "idle2", Tundo:feels "sleep", Tilly:feels "wonder" },
    Tundo:says(3), Brumble:says(4, "cheer1"),
    everybody("plays", "jump1"),
    strolls("ROAD", "HOUSE", "TENT", "FOUNTAIN", "SCHOOL", "SLIDE", "SHOP", "CARROT_FIELD", "POST_OFFICE", "WHEEL"),
    -- The school is seen from the square, and the fountain from the post office.
    haunt("65,73", "STROLL_SCHOOL"), haunt("60,77", "STROLL_FOUNTAIN"),
    haunt("42,70", "NAP_ON_THE_ROAD"),
}

scene "AREA01_ABORTWORK_BROKENWOOD" {
    meet("BROKEN_WOOD", Tundo:keeps "sleep1"),
    Pokko:says(1), Brumble:says(2),
    together { Brumble:plays("work1", 2), Pokko:plays("work1", 3), { star, together { remove "BROKEN_WOOD", shake(8) } } },
    together { Tundo:plays "surprise1", Tundo:feels "surprise" },
    Tundo:says(3),
    announce "AREA01_MAILBOX",
}

scene "AREA01_MAILBOX" {
    meet "MAILBOX",
    Tilly:says(1), Pokko:says(2, "cheer1"),
    together { Pokko:plays("jump1", 2), { star, build "MAILBOX" } },
}

scene "AREA01_LETTER" {
    stay "MAILBOX",
    picture "first_letter",
    Brumble:tells(1), Brumble:tells(2),
    together { Tilly:feels "wonder", Pokko:feels "wonder" },
    Tilly:says(3, nil, "letter"), Tundo:says(4, nil, "letter"),
    announce "AREA01_WEEDS", announce "AREA01_TENT",
}

scene "AREA01_WEEDS" {
    meet "FOUNTAIN",
    Tilly:says(1), Brumble:says(2),
    together { Tilly:plays("work1", 3), { star, effect("Dust", "FOUNTAIN"), mend("FOUNTAIN", "Clean_1") } },
    together { Tilly:feels "love", Pokko:plays "surprise1" },
    Pokko:says(3, nil, "paws"),
    announce "AREA01_WATER",
}

scene "AREA01_WATER" {
    meet "FOUNTAIN",
    Pokko:says(1),
    together { Pokko:plays("work1", 2), { star, shake(5), build "FOUNTAIN" } },
    together { Brumble:feels "music", Tilly:plays "dance1" },
    Brumble:says(2),
    build "DUCK",
    Tundo:says(3),
    announce "AREA01_FLOWERS", announce "AREA01_ROOF",
}

scene "AREA01_TENT" {
    meet("TENT", Tundo:keeps "sleep1"),
    Brumble:says(1), Tundo:says(2, "sit1"),
    together { Pokko:plays("work1", 3), { star, build "TENT" } },
    Pokko:says(3, "cheer1"),
    together { Tundo:feels "sleep", Brumble:feels "love" },
    haunt "42,70",
}

scene "AREA01_FLOWERS" {
    meet "FOUNTAIN",
    together { Tilly:plays("work1", 3), { star, build "FLOWERS" } },
    Tilly:says(1),
    choose "FLOWERS",
    together { look "FOUNTAIN", Tilly:plays "jump1", Tilly:feels "love" },
    Tilly:says(2), Tilly:says(3), Pokko:says(4, "cheer1"),
    announce "AREA01_CARROTS",
}

scene "AREA01_CARROTS_SOW" {
    meet "CARROT_FIELD",
    Tilly:says(1),
    together { Tilly:plays("work1", 3), Brumble:plays("work1", 2), { star, mend("CARROT_FIELD", "Grow_1") } },
    Pokko:plays "jump1",
    Pokko:says(2), Brumble:says(3),
}

scene "AREA01_CARROTS_PICK" {
    meet "CARROT_FIELD",
    build "CARROT_FIELD",
    together { Tilly:plays "surprise1", Tilly:feels "love" },
    Tilly:says(1, "cheer1", "carrot"), Tundo:says(2, nil, "paws"),
    announce "AREA01_SHOP",
}

local function hedgehog(change, motion)
    return event "UpdateObject" { ObjectName = "HEDGEHOG", EventType = change, AnimationName = motion }
end

scene "AREA01_ROOF" {
    meet "SCHOOL",
    prop("ladder", "68,77", 1),
    -- From here he is seen above the ridge.
    Pokko:leaps("74,88", 0.5),
    Pokko:says(1, "cheer1"), Brumble:says(2),
    star, mend("SCHOOL", "Mended_1"),
    Pokko:leaps("SCHOOL", 0.5), Pokko:stays(),
    -- Somebody has a look, and goes back to sleep until the bell rings.
    hedgehog("Update", "Wake_1"), together { Tilly:feels "wonder", hedgehog("Remove", "Remove_1") },
    announce "AREA01_BELL",
}

scene "AREA01_BELL" {
    meet "SCHOOL",
    Tundo:says(1), Brumble:says(2),
    star, sound "Story_Bell",
    together { build "SCHOOL", shake(10), Tundo:plays "surprise1", Tundo:feels "worry" },
    together { build "HEDGEHOG", Tilly:plays "wave1" },
    Tilly:says(3),
    announce "AREA01_SLIDE",
}

scene "AREA01_SLIDE" {
    meet "SLIDE",
    together { Brumble:plays("work1", 2), { star, build "SLIDE" } },
    Pokko:runs "83,77", Pokko:runs "SLIDE", Pokko:plays "jump1",
    Pokko:says(1, "cheer1"), Tundo:says(2), Brumble:says(3),
    announce("AREA01_POST_OFFICE", "AREA01_SHOP"),
}

scene "AREA01_SHOP" {
    meet "SHOP",
    star, together { build "SHOP", Tilly:plays("cheer1", 2) },
    Tilly:says(1, nil, "carrot"), Brumble:says(2), Tilly:says(3),
    Pokko:feels "love",
    announce("AREA01_POST_OFFICE", "AREA01_SLIDE"),
}

scene "AREA01_POST_OFFICE" {
    meet "POST_OFFICE",
    star, build "POST_OFFICE",
    Brumble:says(1),
    Rusty:enters "POST_OFFICE",
    together { everybody("plays", "surprise1"), Rusty:feels "worry" },
    Rusty:says(2),
}

scene "AREA01_POSTMAN" {
    stay("POST_OFFICE", Rusty:enters "POST_OFFICE"),
    Rusty:tells(1),
    together { Tilly:feels "idea", Tilly:plays "jump1" },
    Tilly:says(2, nil, "paws"), Brumble:says(3), Rusty:says(4),
    together { Rusty:feels "love", everybody("plays", "cheer1", 2) },
    announce "AREA01_LETTERS", announce "AREA01_WHEEL",
}

scene "AREA01_LETTERS_WRITE" {
    meet("POST_OFFICE", Rusty:enters "POST_OFFICE"),
    star, later(),
    Pokko:says(1, nil, "letter"), Rusty:says(2),
    together { Rusty:runs "30,70", everybody("plays", "wave1") },
    Rusty:leaves(),
    -- High enough for the clock above the roof.
    here "57,85", look("57,85", 1),
}

scene "AREA01_LETTERS_ANSWER" {
    meet("POST_OFFICE", Rusty:enters "30,70"),
    Rusty:runs "POST_OFFICE", Rusty:stays(),
    Rusty:says(1, "cheer1", "letter"),
    together { look("55,88", 1.2), zoom(0.7) }, build "COTTAGES",
    together { look "POST_OFFICE", zoom(0, 0.8) },
    Tilly:says(2, nil, "carrot"),
    announce("AREA01_PARTY", "AREA01_TENT", "AREA01_LANTERNS"),
}

scene "AREA01_WHEEL" {
    meet "WHEEL",
    Pokko:says(1, "cheer1"),
    star, together { build "WHEEL", shake(8) },
    together { everybody("plays", "cheer1", 2), effect("Sparkles", "WHEEL") },
    Tundo:keeps "sleep1",
    Tundo:says(2), Brumble:says(3),
    announce "AREA01_LANTERNS",
}

scene "AREA01_LANTERNS" {
    meet "FOUNTAIN",
    star, build "LANTERNS",
    Brumble:says(1),
    choose "LANTERNS",
    together { look "FOUNTAIN", Tundo:keeps "sit1", Tundo:feels "love" },
    Tundo:says(2),
    announce("AREA01_PARTY", "AREA01_TENT", "AREA01_LETTERS"),
}

scene "AREA01_PARTY" {
    meet("FOUNTAIN", Rusty:enters "FOUNTAIN"),
    together { Rusty:plays "jump1", Rusty:feels "surprise" },
    Rusty:says(1, "cheer1"),
    event "ShowCutScene" { AssetBundleName = "cut_party", AnimationName = "Homecoming" },
    effect("Confetti", "FOUNTAIN"),
    event "ToggleObject" { ObjectName = "FOUNTAIN" },
    together { build "NEIGHBOURS", everybody("keeps", "dance1"), Rusty:keeps "dance1" },
    wait(1),
    Brumble:says(2), Tundo:says(3, "dance1"),
    event "ToggleObject" { ObjectName = "FOUNTAIN" },
    together { Rusty:keeps "idle1", Rusty:feels "idea" },
    Rusty:says(4, nil, "letter"),
    everybody("plays", "jump1"),
    event "ShowPopup" { Name = "SubtitleMissionReward", MissionId = "AREA01_PARTY" },
    haunt("57,67", "DANCE_ON_THE_SQUARE"),
}
