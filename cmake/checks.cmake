# Tests of the whole, beside those of the modules.

add_test(NAME idioms COMMAND ${Python3_EXECUTABLE} tools/scripts/idioms.py WORKING_DIRECTORY ${PROJECT_SOURCE_DIR})
add_test(NAME formatting COMMAND tools/scripts/format.sh --check WORKING_DIRECTORY ${PROJECT_SOURCE_DIR})

# Starts the whole client without a window, with a new device's files; the rest are the program's options.
function(add_run name)
  set(files ${PROJECT_BINARY_DIR}/runs/${name})
  add_test(NAME run_${name} COMMAND sh -c "rm -rf \"$1\" && mkdir -p \"$1\" && exec \"$0\" --headless --data \"$@\""
    $<TARGET_FILE:talvinn> ${files} --shot ${files}.png ${ARGN})
  set_tests_properties(run_${name} PROPERTIES TIMEOUT 600 ENVIRONMENT "${KNOWN_LEAKS}")
endfunction()

add_run(sample --developer --scene Sample --tap text:結果画面へ --until Sample)
# What players get, from the first start of a new device to the home screen.
add_run(home --tap picture --tap text:はじめから --tap text:同意する --tap text:開始 --until Home)
