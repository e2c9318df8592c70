# Tells how far a build is, from what ninja prints: on a terminal in one line, else a line for each tenth.
# A build of a few files says nothing.
function tell(text, isWorthALine) {
    if (terminal)
        printf "\r\033[K%s", text
    else if (isWorthALine)
        print text
    hasTold = 1
    fflush()
}

/^\[[0-9]+\/[0-9]+\]/ {
    split($1, count, /[^0-9]/)
    if (count[3] < 20)
        next
    tenth = int(10 * count[2] / count[3])
    tell(sprintf("Building %d of %d", count[2], count[3]), tenth > lastTenth || !hasTold)
    lastTenth = tenth
}
/^(Rendering|Making) / { tell($0, 1) }

END {
    if (terminal && hasTold)
        printf "\r\033[K"
}
