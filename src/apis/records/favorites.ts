/** The lessons that the user has marked as favorites. Field names are the server's. */

import type { ArticleListRow } from './catalogue'
import type { ServerTime } from './common'

interface FavoriteAudio {
  audioId: number
  audioTitle?: string
  audioCreateTime?: ServerTime
  audioPlayAddress?: string
  audioReadCounts?: number
}

interface FavoriteCourse {
  courseId: number
  courseTitle?: string
  courseCreateTime?: ServerTime
  playAddr?: string
  courseReadCounts?: number
  hasVideo?: boolean
  /** 1 if the user can study the course, whether or not they had to buy it. */
  isBuy?: number
}

interface FavoriteLecture {
  id: number
  title?: string
  createTime?: ServerTime
  playAddress?: string
  readCounts?: number
}

/** One page of the favorites of one kind. Only the list of that kind is set. */
export interface FavoritesList {
  audioPageInfo?: { total?: number; audioList?: FavoriteAudio[] }
  coursePageInfo?: { total?: number; courseList?: FavoriteCourse[] }
  articlePageInfo?: { total?: number; articleList?: ArticleListRow[] }
  lecturePageInfo?: { total?: number; lectureList?: FavoriteLecture[] }
}
