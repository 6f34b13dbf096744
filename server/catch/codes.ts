/** Error codes of requests about catching pets. */
export const CatchErrorCode = {
  noRoom: 1000,
  closed: 1003,
  /** A room still keeps a seat for the player. */
  seatKept: 1006,
  noLegend: 1009,
  full: 1012,
  excellenceFull: 1019,
  noExcellenceRoom: 1020,
  excellenceOver: 1021,
  noExcellencePet: 1022,
  contestClosed: 1030,
  friendGone: 1031,
  friendCompetes: 1032,
  contestBegun: 1033,
  rewardTaken: 1037,
} as const;
