-- Where scenes play: what the camera looks `at`, how far `up` from that and how wide, and the cells of Pokko, Brumble,
-- Tundo, Tilly and Rusty. These are free whatever has been built, and nothing hides them. x runs up to the right, y up
-- to the left: two friends cover each other unless their x - y differs by 3. Each also wanders by himself, and then meets
-- those who were left at other places: from their cells his own has to differ by 2 in x - y, or by 5 in x + y.
Places = {
    ROAD         = { at = "33,71", "31,71", "28,71", "25,71", "34,69", "37,69" },
    HOUSE        = { at = "39,74", "39,68", "38,72", "34,71", "43,69", "46,68", up = 40 },
    MAILBOX      = { at = "42,72", "46,71", "38,72", "34,71", "42,70", "38,69" },
    BROKEN_WOOD  = { at = "49,69", "47,67", "48,71", "45,72", "41,71", "36,69" },
    FOUNTAIN     = { at = "60,70", "59,66", "55,69", "56,73", "64,68", "57,67", up = -30 },
    SCHOOL       = { at = "70,78", "69,70", "63,75", "70,76", "73,71", "78,73", up = 40 },
    SHOP         = { at = "71,59", "75,55", "70,56", "67,56", "73,56", "66,58", up = 20 },
    POST_OFFICE  = { at = "53,80", "58,78", "49,78", "59,76", "55,78", "52,78", up = 40 },
    WHEEL        = { at = "86,79", "83,77", "86,76", "83,80", "89,76", "89,73", up = 90, zoom = 0.3 },
    TENT         = { at = "38,61", "41,59", "35,62", "38,60", "35,65", "42,57" },
    CARROT_FIELD = { at = "81,59", "84,57", "78,57", "77,60", "81,57", "84,54" },
    SLIDE        = { at = "78,75", "81,74", "76,73", "75,76", "81,71", "73,77" },

    DRIFTWOOD    = { at = "60,46", "60,47", "57,47", "63,47", "65,46", "60,53" },
    HUTS         = { at = "46,44", "49,43", "46,43", "43,43", "52,43", "54,42" },
    PARASOLS     = { at = "47,40", "49,43", "46,43", "43,43", "52,43", "39,42" },
    KIOSK        = { at = "69,44", "72,42", "62,42", "66,42", "69,42", "60,43" },
    SANDCASTLE   = { at = "72,38", "69,37", "69,40", "66,40", "77,36", "73,35" },
    PIER         = { at = "60,35", "60,39", "57,39", "62,38", "67,37", "64,37" },
    BOAT         = { at = "62,32", "59,30", "59,33", "59,36", "57,37", "61,29" },
    LIGHTHOUSE   = { at = "83,33", "86,30", "80,34", "78,35", "75,35", "83,30", up = 130, zoom = 0.3 },
    CAMPFIRE     = { at = "35,39", "36,36", "32,40", "37,42", "39,36", "31,42" },
}
