/** The monthly rankings of lessons. Field names are the server's. */

export interface RankedLesson {
  id: number
  title?: string
  showImg?: string
  /** How many users have studied the lesson. Large counts are strings such as `1.2万`. */
  readCounts?: number | string
}

export interface Ranking {
  mainRankVOList?: RankedLesson[]
  /** The ids of all lessons in the ranking, in its order. The player sends them when it requests the next lesson. */
  resourceIdList?: number[]
}
