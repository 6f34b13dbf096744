/** Why a player isn't let into a catch room, and what may go wrong inside. */
export const CatchCode = {
  noRoom: 1000,
  closed: 1003,
  /** Cut off a moment ago from a room that still keeps the seat. */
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
