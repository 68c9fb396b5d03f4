/**
 * Courses that users have given to friends before the mock server starts. Users are identified by their position in the
 * list of all users, starting with 0.
 */
export const SEED_GIFTS = [
  { courseId: 2043, giverIndex: 0, friendIndexes: [13, 15] },
  { courseId: 2044, giverIndex: 0, friendIndexes: [7, 10, 13, 14, 15] },
]
