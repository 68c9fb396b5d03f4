/** Places of the first member's courses that friends have taken, by their place in the list of members. */
export const GIVEN_BEFORE = [
  { courseId: 2043, giver: 0, friends: [13, 15] },
  { courseId: 2044, giver: 0, friends: [7, 10, 13, 14, 15] },
]
