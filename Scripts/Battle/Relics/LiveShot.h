// Counts the shots and blades in the air: a member of each. Copies that send copies on would fill a dense pack without
// end, so they are only made while there is room.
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
