# The story's package, in the order in which it runs. src/story/README.md tells how a scene is written.
runtime.lua
verbs.lua
places.lua
area1.lua
area2.lua
town_life.lua
