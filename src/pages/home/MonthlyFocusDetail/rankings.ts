import { ITEM_TYPE } from '@/apis/records/player'
import { SHARE_TYPE } from '@/features/catalogue/shareTypes'
import type { Params } from '@/navigation'
import type { ContentKind } from '@/services/content'

/** A list of the month's most popular courses, videos or audio lessons. */
export interface RankingKind {
  /** Missing if the page was opened with an unknown type. */
  contentKind?: ContentKind
  /** The server's number for the ranking. An empty string if the page was opened with an unknown type. */
  rankType: number | ''
  heading: string
  /** One of `SHARE_TYPE`. */
  shareType: number
  /** The color of the title bar changes from `start` to `end`. The heading below the bar has the second color. */
  gradient: { start: string; end: string }
  /** Further query parameters for the page of a lesson. */
  params?: Params
  /** One of `ITEM_TYPE`, if the lessons can be played from the list. */
  itemType?: number
  /** For the server, opening a lesson counts as playing it. */
  countsOpenings?: boolean
  /** When the user plays a lesson from the list, its study count on screen grows by one. */
  incrementsCountOnPlay?: boolean
}

const RANKINGS: RankingKind[] = [
  {
    contentKind: 'course',
    rankType: 1,
    heading: '热门课程',
    shareType: SHARE_TYPE.COURSES,
    gradient: { start: '#25CCE6', end: '#1EB1E0' },
    params: { order: 'desc' },
    itemType: ITEM_TYPE.INTRODUCTION_OR_RANKED_COURSE, // The server uses the same number for ranked courses.
  },
  {
    contentKind: 'video',
    rankType: 2,
    heading: '热门视频',
    shareType: SHARE_TYPE.VIDEOS,
    gradient: { start: '#FFC24D', end: '#FF9044' },
    countsOpenings: true,
  },
  {
    contentKind: 'audio',
    rankType: 3,
    heading: '热门音频',
    shareType: SHARE_TYPE.DAILY_AUDIO,
    gradient: { start: '#FFAA70', end: '#FD7F51' },
    params: { order: 'desc' },
    itemType: ITEM_TYPE.RANKED_AUDIO,
    countsOpenings: true,
    incrementsCountOnPlay: true,
  },
]
const UNKNOWN_RANKING: RankingKind = {
  rankType: '',
  heading: '',
  shareType: SHARE_TYPE.COURSES,
  gradient: { start: '#FD7F51', end: '#FD7F51' },
}

/** Returns the ranking for the `type` in the query of the page. */
export const getRankingKind = (type?: string) =>
  RANKINGS.find(({ contentKind }) => contentKind === type) ?? UNKNOWN_RANKING
