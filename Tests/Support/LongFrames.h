// Notes the longest frames of this process and what each was busy with: a thousand times a second it looks which functions
// the thread is in, which costs about a hundredth of its time.
//
//     LongFrames::Watch([] { return Scenes::ActiveName(); });     // every frame of a GameDriver in this thread
//     for (const LongFrames::Frame& frame : LongFrames::Longest()) …
#pragma once

#include <cstddef>
#include <functional>
#include <string>
#include <vector>

namespace LongFrames {

struct Frame {
    double milliseconds = 0.0;
    std::string place;
    std::string work;  // the innermost functions that took at least a third of the frame, the outer ones first
};

inline constexpr size_t Most = 10;

void Watch(std::function<std::string()> place);  // asked when a frame is kept
std::vector<Frame> Longest();

// --- For whoever makes the frames; without Watch they do nothing ---
void Begin();
void End(double milliseconds);

}  // namespace LongFrames
