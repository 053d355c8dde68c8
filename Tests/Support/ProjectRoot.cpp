/*
 * Hands every caller the same string, built once from PROJECT_ROOT at the first call.
 */
#include "Tests/Support/ProjectRoot.h"

const std::string& ProjectRoot() {
    static const std::string s_root = PROJECT_ROOT;
    return s_root;
}
