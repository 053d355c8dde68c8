/*
 * Lays out the figures of a run as one line of a table and reads from the system how much memory
 * the process takes.
 */
#include "Tests/Support/RunReport.h"

#include <fmt/format.h>
#include <malloc.h>
#include <unistd.h>

#include <fstream>

std::string RunReport::Heading() {
    return "book  time task end                    level seen mastered misspelled gold diamonds relics worst ms  MB";
}

// The widths follow the columns of Heading, so change both together; 125.7 seconds come out as
// 2:05.
std::string RunReport::Line() const {
    return fmt::format("{:>4} {:2}:{:02}  {}/{} {:<22} {:>5} {:>4} {:>8} {:>10} {:>4} {:>8} {:>6} {:>8.1f} {:>3.0f}",
                       book, static_cast<int>(seconds) / 60, static_cast<int>(seconds) % 60, task, tasks, end, level,
                       seen, mastered, misspelled, gold, diamonds, relics, worstFrame, memory);
}

// The second number of statm counts resident pages; an unreadable file gives 0.
double RunReport::MemoryNow() {
    std::ifstream file("/proc/self/statm");
    double all = 0.0, resident = 0.0;
    file >> all >> resident;
    return resident * static_cast<double>(sysconf(_SC_PAGESIZE)) / 1e6;
}

double RunReport::ObjectsNow() { return static_cast<double>(mallinfo2().uordblks) / 1e6; }
