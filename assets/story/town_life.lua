-- What the friends do when no mission plays. These scenes leave the camera to the player, and speak in bubbles.

-- The player doesn't wait for the end of this.
scene "first_enterance" {
    function()
        return Brumble:does("ActorBubble", {
            ContentsName = Brumble:line(1) .. "," .. Brumble:line(2), Duration = 2.6, DirectNext = true,
            AnimationName = "wave1", LoopCount = 1, DestinationAnimationName = "idle1",
        })
    end,
}

-- Between two of their scenes.
scene "pc_idle_script" { function() return wait(math.random(5, 10)) end }

-- ---- Taps

scene "CLICK_BRUMBLE" { together { Brumble:plays "wave1", Brumble:chats(1, 2, 3) } }
scene "CLICK_POKKO" { together { Pokko:plays "jump1", Pokko:chats(1, 2, 3) } }
scene "CLICK_TUNDO" { together { Tundo:plays "idle2", Tundo:chats(1, 2, 3) } }
scene "CLICK_TILLY" { together { Tilly:plays "dance1", Tilly:chats(1, 2, 3) } }
scene "CLICK_RUSTY" { together { Rusty:plays "wave1", Rusty:chats(1, 2, 3) } }
scene "TAP_ASLEEP" { Tundo:chats(1, 2) }

-- ---- The two who stay where the story left them

local function idles(who, motion)
    return function()
        local pastimes = { who:plays "idle2", who:plays(motion, 2), who:feels "music", who:thinks(1, 2) }
        return { wait(math.random(6, 14)), pastimes[math.random(#pastimes)] }
    end
end
scene "IDLE_TILLY" { idles(Tilly, "dance1") }
scene "IDLE_RUSTY" { idles(Rusty, "work1") }

-- ---- Where the three go by themselves, or when the player taps it

-- He goes there, does something, and says one of two lines.
local function visit(name, place, who, motion, times)
    local goes = who == Pokko and who.runs or who.walks
    scene(name) { goes(who, place), together { who:plays(motion, times), who:chats(1, 2) } }
end

-- One says something, and the other answers: lines 1 and 2, or 3 and 4. Who stays at one place hears them often.
local function chat(name, place, first, second)
    local function talk()
        local line = math.random(2) * 2 - 1
        return {
            together { first:plays "talk1", first:chats(line) },
            together { second:plays "talk1", second:chats(line + 1) },
        }
    end
    scene(name) { together { first:walks(place), second:walks(place) }, talk }
end

visit("AT_HOUSE", "HOUSE", Brumble, "work1", 3)
visit("AT_MAILBOX", "MAILBOX", Pokko, "jump1", 2)
visit("AT_FOUNTAIN", "FOUNTAIN", Brumble, "sit1", 2)
chat("AT_SCHOOL", "SCHOOL", Brumble, Pokko)
visit("AT_SHOP", "SHOP", Pokko, "talk1")
visit("AT_POST_OFFICE", "POST_OFFICE", Brumble, "wave1")
visit("AT_WHEEL", "WHEEL", Pokko, "cheer1", 4)
visit("AT_TENT", "TENT", Tundo, "sleep1", 2)
visit("AT_CARROTS", "CARROT_FIELD", Brumble, "work1", 3)
chat("AT_SLIDE", "SLIDE", Pokko, Tundo)
visit("AT_HUTS", "HUTS", Tundo, "idle2")
chat("AT_KIOSK", "KIOSK", Pokko, Brumble)
visit("AT_SANDCASTLE", "SANDCASTLE", Pokko, "work1", 4)
visit("AT_BOAT", "BOAT", Brumble, "sit1", 2)
chat("AT_LIGHTHOUSE", "LIGHTHOUSE", Pokko, Tundo)
visit("AT_CAMPFIRE", "CAMPFIRE", Tundo, "sit1", 2)

visit("NAP_ON_THE_ROAD", "42,70", Tundo, "sleep1", 2)
visit("WATCH_THE_SEA", "PIER", Brumble, "sit1", 2)
scene "DANCE_ON_THE_SQUARE" {
    together { Pokko:runs "FOUNTAIN", Brumble:walks "FOUNTAIN", Tundo:walks "FOUNTAIN" },
    together { Pokko:plays("dance1", 5), Brumble:plays("dance1", 4), Tundo:plays("dance1", 2), Pokko:feels "music" },
}
