const kept = (type: string, ids: number[]) => ids.map((id) => `${type} ${id}`)

/** The first member's favourite lessons: some of every kind, and of the one-minute lessons more than a page. */
export const keptLessons = [
  ...kept(
    'audio',
    Array.from({ length: 22 }, (_, i) => 3027 - i),
  ),
  ...kept('course', [2022, 2011, 2005, 2004]),
  ...kept('article', [4010, 4007, 4005]),
  ...kept('publicLecture', [5005, 5003]),
  ...kept('excellentArticle', [4009, 4006]),
]
