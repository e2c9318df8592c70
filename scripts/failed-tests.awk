# Reads the logs of test processes. Prints what the failed tests wrote, their names, and the counts.
function fail(name) { printf "---- %s\n%s", name, output; names = names "FAILED " name "\n"; ++failed; hasFailed = 1 }

FNR == 1 { test = output = ""; hasFailed = 0 }
match($0, /\[ RUN      \] /) { test = substr($0, RSTART + RLENGTH); output = ""; ++begun; next }
test && /\[       OK \] / { ++passed; test = output = ""; next }
test && /\[  SKIPPED \] / { test = output = ""; next }
test && /\[  FAILED  \] / { fail(test); test = output = ""; next }
# A crash, or a finding of the sanitisers.
/^\[   EXIT   \] / {
    if (test)
        fail(test " ended its process with " $NF "; the tests behind it have not run")
    else if (!hasFailed)
        fail("a process ended with " $NF " outside of its tests")
    next
}
{ output = output $0 "\n" }

END {
    if (!begun && !failed) {
        print "No test has a name that fits " pattern
        exit 1
    }
    printf "%s%d passed, %d failed\n", names, passed, failed
    exit failed > 0 || passed == 0
}
