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

-- The pause between two scenes of Pokko, Brumble and Tundo.
scene "pc_idle_script" { function() return wait(math.random(5, 10)) end }

-- ---- Taps

scene "CLICK_BRUMBLE" { together { Brumble:plays "wave1", Brumble:chats(1, 2, 3) } }
scene "CLICK_POKKO" { together { Pokko:plays "jump1", Pokko:chats(1, 2, 3) } }
scene "CLICK_TUNDO" { together { Tundo:plays "idle2", Tundo:chats(1, 2, 3) } }
scene "CLICK_RUSTY" { together { Rusty:plays "wave1", Rusty:chats(1, 2, 3) } }
scene "TAP_ASLEEP" { Tundo:chats(1, 2) }

local function goes(who, place)
    return (who == Pokko and who.runs or who.walks)(who, place)
end

-- Deals the cards in random order, but none again before two thirds of the others: so nobody repeats himself
-- within minutes.
local function deck(cards)
    return function()
        local card = table.remove(cards, math.random((#cards + 2) // 3))
        cards[#cards + 1] = card
        return card
    end
end

-- ---- What Tilly and Rusty do while they are seen

local function idles(who, motion)
    local pastimes = {}
    for thought = 1, 6 do
        for _, each in ipairs { who:plays "idle2", who:plays(motion, 2), who:feels "music", who:thinks(thought) } do
            pastimes[#pastimes + 1] = each
        end
    end
    local pastime = deck(pastimes)
    return function() return { wait(math.random(6, 14)), pastime() } end
end

-- What waits for the player, once after each stage that he has won: her lines 7 and 8. The new missions, which hang above
-- the town when he gets it back, go first. What a popup or a tap on her has cut short she says again.
local told, hint = {}, nil
local function news()
    local isCalm = statics.CalmSeconds > 3
    if hint and isCalm then told[hint] = statics.StageId end
    hint = nil
    for number, waits in ipairs { statics.CanSpendStars, statics.CanTradeButterflies } do
        if waits and told[number] ~= statics.StageId then
            if not isCalm then return wait(1) end
            hint = number
            return Tilly:chats(6 + number)
        end
    end
end
local idle = idles(Tilly, "dance1")
scene "IDLE_TILLY" { function() return news() or idle() end }
scene "CLICK_TILLY" { function() hint = nil end, together { Tilly:plays "dance1", Tilly:chats(1, 2, 3) } }
scene "IDLE_RUSTY" { idles(Rusty, "work1") }

-- ---- Strolls: one of the three passes the time at a place, or two meet there

local function alone(who, motion, times, feeling)
    return function(place) return { goes(who, place), together { who:plays(motion, times), who:feels(feeling) } } end
end

-- Each of the two has a line of that number. Tilly ends her hint first.
local function talk(number, first, second)
    return function(place)
        if (first == Rusty or second == Rusty) and not statics.CheckCompleteMission "AREA01_POSTMAN" then return end
        if (first == Tilly or second == Tilly) and hint then return end
        return {
            together { goes(first, place), goes(second, place) },
            together { first:plays "talk1", first:chats(number) },
            together { second:plays "talk1", second:chats(number) },
        }
    end
end

local pastime = deck {
    alone(Pokko, "dance1", 3, "music"), alone(Pokko, "jump1", 3, "wonder"), alone(Pokko, "cheer1", 3, "surprise"),
    alone(Brumble, "sit1", 2, "love"), alone(Brumble, "work1", 2, "idea"), alone(Brumble, "dance1", 2, "music"),
    alone(Tundo, "sleep1", 2, "sleep"), alone(Tundo, "sit1", 2, "wonder"), alone(Tundo, "dance1", 1, "music"),
    talk(1, Pokko, Tundo), talk(2, Tilly, Pokko), talk(3, Pokko, Brumble), talk(4, Rusty, Brumble), talk(5, Tundo, Brumble),
    talk(6, Tilly, Tundo), talk(7, Pokko, Rusty), talk(8, Brumble, Tilly), talk(9, Rusty, Tundo), talk(10, Pokko, Tilly),
    talk(11, Brumble, Pokko), talk(12, Tundo, Tilly), talk(13, Tundo, Pokko), talk(14, Brumble, Rusty), talk(15, Brumble, Tundo),
}
for place in pairs(Places) do
    scene("STROLL_" .. place) {
        function()
            -- The lines are the same everywhere.
            Scene.name = "STROLL"
            local steps
            repeat steps = pastime()(place) until steps
            return steps
        end,
    }
end

-- ---- Where the three go by themselves, or when the player taps it

-- He goes there, does something, and says one of three lines.
local function visit(name, place, who, motion, times)
    local line = deck { 1, 2, 3 }
    scene(name) { goes(who, place), function() return together { who:plays(motion, times), who:chats(line()) } end }
end

-- One says something, and the other answers: lines 1 and 2, or 3 and 4.
local function chat(name, place, first, second)
    local lines = deck { 1, 3 }
    local function talk()
        local line = lines()
        return {
            together { first:plays "talk1", first:chats(line) },
            together { second:plays "talk1", second:chats(line + 1) },
        }
    end
    scene(name) { together { goes(first, place), goes(second, place) }, talk }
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

visit("NAP_ON_THE_ROAD", "40,67", Tundo, "sleep1", 2)
visit("WATCH_THE_SEA", "PIER", Brumble, "sit1", 2)
scene "DANCE_ON_THE_SQUARE" {
    together { Pokko:runs "FOUNTAIN", Brumble:walks "FOUNTAIN", Tundo:walks "FOUNTAIN" },
    together { Pokko:plays("dance1", 5), Brumble:plays("dance1", 4), Tundo:plays("dance1", 2), Pokko:feels "music" },
}
