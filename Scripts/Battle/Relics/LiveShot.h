// Counts the shots and blades in the air, each of which has one as a member. In a dense pack copies would make more and
// more copies, so they are only created while there are fewer than MostWithCopies.
#pragma once

class LiveShot {
public:
    LiveShot() { ++s_count; }
    ~LiveShot() { --s_count; }
    LiveShot(const LiveShot&) = delete;
    LiveShot& operator=(const LiveShot&) = delete;

    static constexpr int MostWithCopies = 400;
    static bool HasRoomForCopy() { return s_count < MostWithCopies; }

private:
    static inline int s_count = 0;
};
