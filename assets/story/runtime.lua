-- What the game calls, and how steps become events. A step is an event, a list of steps that follow each other,
-- `together` with steps that run side by side, or a function that gives a step when the scene is loaded.

ScriptSet = {}
Events = nil
-- The scene that is being loaded: its name, and what verbs want to remember from step to step.
Scene = nil

function BeginEvent(name)
    Scene, Events = { name = name }, nil
end

function GetEvent(name)
    -- Half a scene is worse than none.
    if ScriptSet[name] and not Scene.isWhole then error(name .. " has a fault") end
    return Events
end

function EndEvent()
    Scene, Events = nil, nil
end

-- event "ShakeCamera" { Duration = 1 }
-- A line of a talk also names the kind of event that closes its popup. That event follows by itself after the
-- last of the lines in a row.
function event(kind, closer)
    return function(parameters) return { kind = kind, parameters = parameters, closer = closer } end
end

function together(steps)
    return { branches = steps }
end

local function append(step, before)
    Events[#Events + 1] = { eventFunctionName = step.kind, prevIds = before, events = step.parameters }
    return { #Events }
end

-- Gives the ids that whatever follows has to wait for.
local function sequence(steps, before)
    local open
    local function close()
        if open then before, open, Scene.talk = append({ kind = open }, before), nil, nil end
    end
    local function add(step)
        if type(step) == "function" then
            add(step() or {})
        elseif step.kind then
            if step.closer ~= open then close() end
            -- A line learns only now whether it is the first of a talk.
            if type(step.parameters) == "function" then step = { kind = step.kind, closer = step.closer, parameters = step.parameters() } end
            before, open = append(step, before), step.closer
        elseif step.branches then
            close()
            local ends = {}
            for _, branch in ipairs(step.branches) do
                for _, id in ipairs(sequence(branch, before)) do ends[#ends + 1] = id end
            end
            before = ends
        else
            for _, each in ipairs(step) do add(each) end
        end
    end
    add(steps)
    close()
    return before
end

function scene(name)
    return function(steps)
        if ScriptSet[name] then error(name .. " is written twice", 2) end
        ScriptSet[name] = {
            script_start = function() Events = {} end,
            RunCompiledScript = function()
                sequence(steps, {})
                Scene.isWhole = true
            end,
        }
    end
end
