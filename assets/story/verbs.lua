-- The words that scenes are written in. They supply speeds, times and durations.

local WALK, RUN, BUBBLE = 210, 380, 2.6
local CREAM = "0.99,0.92,0.8"
local FEELINGS = { surprise = 0, love = 1, wonder = 2, music = 3, sleep = 4, worry = 5, idea = 6 }

local function xy(cell)
    local x, y = cell:match("([^,]+),([^,]+)$")
    return tonumber(x), tonumber(y)
end

-- How far to the right a cell is seen.
local function across(cell)
    local x, y = xy(cell)
    return x - y
end

-- A place by its name, or a cell.
local function middle(where)
    return Places[where] and Places[where].at or where
end

local function towards(cell, where)
    return where and across(cell) < across(middle(where)) and "BOTTOM_RIGHT" or "BOTTOM_LEFT"
end

-- ---- The friends

local Friend = {}
Friend.__index = Friend

local function friend(name, seat)
    return setmetatable({ name = name, id = "CHAR_" .. name, seat = seat }, Friend)
end
-- Each has his own cell at every place, so that no two ever meet on one.
Pokko, Brumble, Tundo, Tilly, Rusty = friend("POKKO", 1), friend("BRUMBLE", 2), friend("TUNDO", 3), friend("TILLY", 4), friend("RUSTY", 5)

function Friend:does(kind, parameters)
    parameters.ActorName = self.id
    return event(kind)(parameters)
end

function Friend:line(number)
    return ("%s_%s_%s"):format(Scene.name, number, self.name)
end

-- Notes that he is now there; gives his cell, and the way he looks from it.
function Friend:reaches(where)
    local cell = Places[where] and Places[where][self.seat] or where
    if not cell:find(",") then error(("%s has no cell at %s"):format(self.name, where)) end
    Scene[self] = cell
    return cell, towards(cell, Places[where] and where or Scene.place)
end

-- He is there at once, and the town remembers it.
function Friend:enters(where, motion)
    return function()
        local cell, direction = self:reaches(where)
        return self:does("ActorCreation", { IndexGrid = cell, Direction = direction, AnimationName = motion or "idle1" })
    end
end

local function going(speed)
    return function(self, where, motion, isFollowed)
        return function()
            local cell, direction = self:reaches(where)
            return self:does("ActorMoving", {
                IndexGrid = cell, Speed = speed * (self == Tundo and 0.8 or 1), AnimationName = "walk1", CameraFollowing = isFollowed,
                DestinationAnimationName = motion or "idle1", DestinationDirection = direction,
            })
        end
    end
end
Friend.walks, Friend.runs = going(WALK), going(RUN)

-- In a straight line, whatever stands in the way.
function Friend:leaps(where, seconds)
    return function()
        local cell, direction = self:reaches(where)
        return self:does("ActorForceMoving", {
            IndexGrid = cell, Time = seconds, AnimationName = "cheer1", DestinationAnimationName = "idle1", DestinationDirection = direction,
        })
    end
end

-- The town remembers where he has walked to.
function Friend:stays()
    return function() return self:does("FixedActorStatus", { IndexGrid = Scene[self], Fixed = 0 }) end
end

function Friend:leaves()
    return self:does("ActorVisible", { Visible = 0 })
end

-- So many times, and then he rests.
function Friend:plays(motion, times)
    return self:does("ActorAnimation", { Animations = ("%s:%d:NONE,idle1:0:NONE"):format(motion, times or 1) })
end

-- Until he does something else.
function Friend:keeps(motion)
    return self:does("ActorAnimation", { AnimationName = motion })
end

function Friend:feels(feeling)
    return self:does("ActorBubble", { BubbleType = "Emotion", ContentsName = tostring(FEELINGS[feeling]), Duration = 0.9 })
end

local function bubble(kind)
    return function(self, ...)
        local numbers = { ... }
        return function()
            local keys = {}
            for place, number in ipairs(numbers) do keys[place] = self:line(number) end
            return self:does("ActorBubble", { BubbleType = kind, ContentsName = table.concat(keys, ","), Duration = BUBBLE })
        end
    end
end
-- One of these lines, in a bubble.
Friend.chats, Friend.thinks = bubble("Speech"), bubble("Thought")

-- In the talk box, across from whoever spoke before. The first of a talk takes the side on which he stands.
function Friend:says(number, motion, topic)
    return event("TalkBox", "TalkBoxEnd")(function()
        local talk = Scene.talk or { side = Scene[self] and towards(Scene[self], Scene.place) == "BOTTOM_LEFT" and 5 or 0 }
        if talk.speaker and talk.speaker ~= self then talk.side, talk.listener = 5 - talk.side, talk.speaker end
        Scene.talk, talk.speaker = talk, self
        -- What both speak of stays where it is.
        if topic ~= talk.topic then talk.topic, talk.from = topic, talk.side == 0 and "LEFT" or "RIGHT" end
        local portraits = ("%s:%s:True:%d"):format(self.id, motion or "talk1", talk.side)
        if talk.listener then portraits = ("%s,%s:idle1:False:%d"):format(portraits, talk.listener.id, 5 - talk.side) end
        return {
            ActorName = self.id, ContentsName = self:line(number), Motion = portraits,
            Background = topic and ("%s:%s"):format(topic, talk.from),
        }
    end)
end

-- Alone, with the town dimmed. His lines have no least length: after a quick tap he would hide until it is over.
function Friend:tells(number, motion)
    return event("TalkDialog", "TalkDialogEnd")(function()
        return {
            ActorName = self.id, ContentsName = self:line(number), ActorStatusName = motion, ContentsAlign = "MiddleLeft",
            ActorSide = self == Rusty and "Right" or "Left", DelayTime = 0,
        }
    end)
end

-- everybody("plays", "cheer1", 2): the four friends, each a moment after the other.
function everybody(verb, ...)
    local steps = {}
    for place, who in ipairs { Pokko, Tilly, Brumble, Tundo } do
        local does = who[verb] or error("there is no verb " .. verb, 2)
        steps[place] = { wait(0.08 * (place - 1)), does(who, ...) }
    end
    return together(steps)
end

-- ---- The camera

function wait(seconds)
    return event "DelayTime" { DelayTime = seconds }
end

-- At a place, a cell or a character; so that it is seen above a talk.
function look(where, seconds)
    local isCell = middle(where):find(",")
    return event "CameraMoving" {
        IndexGrid = isCell and middle(where), TargetName = not isCell and where or nil, Duration = seconds or 0.8, Ease = "InOutSine",
        DetailPosition = "0," .. (Places[where] and Places[where].up or 0),
    }
end

-- 0 is the closest view, 1 the widest.
function zoom(ratio, seconds)
    return event "CameraZoom" { ZoomScale = ratio, Duration = seconds or 1, Ease = "InOutSine" }
end

function shake(strength)
    return event "ShakeCamera" { Duration = 0.5, Strength = strength, Vibrato = 24 }
end

-- These steps happen behind a curtain.
function unseen(steps, colour)
    return {
        event "CameraFade" { FadeType = "Out", FadeColor = colour or CREAM, Duration = 0.25 },
        steps,
        wait(0.15),
        event "CameraFade" { FadeType = "In", FadeColor = colour or CREAM, Duration = 0.35 },
    }
end

-- The scene plays here from now on, and here the player finds the friends when he comes home.
function here(place)
    return function()
        Scene.place = place
        return event "EnteranceCameraPosition" { IndexGrid = middle(place) }
    end
end

local function everybodyAt(place, steps)
    local width = (Places[place] or error("there is no place " .. place, 3)).zoom or 0
    return {
        here(place),
        together { zoom(width, 0), Pokko:enters(place), Brumble:enters(place), Tundo:enters(place), Tilly:enters(place) },
        look(place, 0),
        steps,
    }
end

-- How a mission begins: the four friends are at the place, wherever they had wandered, and these steps have happened.
function meet(place, ...) return unseen(everybodyAt(place, { ... })) end

-- The same for one that follows another by itself at the same place: they stand there already, and nothing is hidden.
function stay(place, ...) return { everybodyAt(place, { ... }) } end

-- ---- The town

local function group(name, change, once, rest)
    return event "UpdateObjectGroup" {
        GroupName = name, EventType = change, AnimationName = once, CompleteAnimationName = rest, MinTimeSpace = 0.15, MaxTimeSpace = 0.3,
    }
end

-- Builds it, wakes it, or lets it come.
function build(name) return group(name, "Update", "Wake_1", "Idle_1") end
-- Half the work.
function mend(name, rest) return group(name, "Update", "Mend_1", rest) end
function remove(name) return group(name, "Remove", "Remove_1") end
function choose(name) return event "SelectObjectSkin" { GroupId = name } end

-- "Sparkles", "Dust" or "Confetti", until the scene ends or they are stopped.
function effect(name, where)
    return event "ParticleUpdater" { CustumeId = name, ParticleName = name, IndexGrid = middle(where) }
end

function stop(name)
    return event "ParticleRemover" { CustumeIds = name }
end

-- "ladder", "bottle" or "crab", until the scene ends. What plays once is waited for.
function prop(name, cell, times)
    return event "DecoUpdater" { CustumeId = name, DecoName = "Thing", SkinName = "default", AnimationName = name, IndexGrid = cell, LoopCount = times }
end

-- The player's star falls from the upper left onto the place of the scene.
function star()
    local x, y = xy(middle(Scene.place))
    return {
        effect("Star", (x + 6) .. "," .. (y + 26)),
        sound "Story_Star",
        event "ParticleMoving" { CustumeId = "Star", IndexGrid = middle(Scene.place), Height = 1.5, Duration = 0.7, Ease = "InSine" },
        stop "Star",
    }
end

-- A cell near which the player's friends play that scene by themselves; without a scene, no more.
function haunt(cell, name)
    return event "UpdateActionPoint" { IndexGrid = cell, ScriptName = name, EventType = name and "Update" or "Remove" }
end

-- From now on friends pass the time at these places, and meet there.
function strolls(...)
    local haunts = {}
    for number, place in ipairs { ... } do haunts[number] = haunt(middle(place), "STROLL_" .. place) end
    return haunts
end

-- ---- In front of the town

function sound(name) return event "PlaySound" { SoundName = name .. "@sfx_ui" } end
function music(name) return event "ChangeBGM" { SoundName = name .. "@bgm" } end
function later() return event "PlayToWaitAMinute" {} end

function picture(name)
    return event "PictureEvent" { PictureName = name, DelayTime = 0.6, TouchAlerts = "STORY_WAIT" }
end

-- Names the next mission; not while one of the others that it needs is still to be done.
function announce(mission, ...)
    local needs = { ... }
    return function()
        for _, other in ipairs(needs) do
            if not statics.CheckCompleteMission(other) then return end
        end
        return event "NextMissionPanelBegin" { MissionName = mission, Duration = 1.3 }
    end
end
