import type { FavoriteItem } from '../account/favorites'

const toFavorites = (type: string, ids: number[]): FavoriteItem[] => ids.map((id) => ({ type, id }))

/** The ids from 3027 down to 3006. These are more favorites than the app loads with one request. */
const audioLessonIds = Array.from({ length: 22 }, (_, index) => 3027 - index)

/** The lessons that are favorites of the user `main` from the start. */
export const INITIAL_FAVORITE_LESSONS: FavoriteItem[] = [
  ...toFavorites('audio', audioLessonIds),
  ...toFavorites('course', [2022, 2011, 2005, 2004]),
  ...toFavorites('article', [4010, 4007, 4005]),
  ...toFavorites('publicLecture', [5005, 5003]),
  ...toFavorites('excellentArticle', [4009, 4006]),
]
