/** The player's numbers for a run's audio courses: one that a learning day sets, and one that may be left out. */
export const COURSE_KIND = { SET: 12, ELECTIVE: 17 } as const
