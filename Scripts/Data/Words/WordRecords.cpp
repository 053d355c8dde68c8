/*
 * Joins two records of the same word into the first one, field by field. Merging the same record
 * again changes nothing.
 */
#include "Data/Words/WordRecords.h"

#include <algorithm>

void MergeProgress(VocabProgressRecord& keep, const VocabProgressRecord& incoming) {
    if (StatusRank(incoming.Status) > StatusRank(keep.Status)) keep.Status = incoming.Status;
    // The larger count and not the sum: 3 and 5 give 5, since both records may count the same
    // answers.
    keep.CorrectCount = std::max(keep.CorrectCount, incoming.CorrectCount);
    keep.WrongCount = std::max(keep.WrongCount, incoming.WrongCount);
    keep.LastSeen = std::max(keep.LastSeen, incoming.LastSeen);  // an absent one compares as the smallest
    // An absent time would win as the smallest, so min is used only when both are present.
    if (!keep.FirstSeen) keep.FirstSeen = incoming.FirstSeen;
    else if (incoming.FirstSeen) keep.FirstSeen = std::min(keep.FirstSeen, incoming.FirstSeen);
}

void MergeProgress(WrongWordRecord& keep, const WrongWordRecord& incoming) {
    keep.WrongCount = std::max(keep.WrongCount, incoming.WrongCount);
    keep.LastWrongAt = std::max(keep.LastWrongAt, incoming.LastWrongAt);
}
