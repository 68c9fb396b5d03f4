/** The monthly rankings, and how their pages differ. */

import { ITEM_TYPE } from '@/apis/records/player'
import { SHARE_TYPE } from '@/features/catalogue/shareTypes'
import type { Params } from '@/navigation'
import type { ContentKind } from '@/services/content'
import type { CodeOf } from '@/utils/codes'

/** Describes the page of one ranking, which lists the month's most popular courses, videos or audio lessons. */
export interface Ranking {
  /** Missing if the page was opened with an unknown type. */
  contentKind?: ContentKind
  /** The server's number for the ranking. An empty string if the page was opened with an unknown type. */
  rankType: number | ''
  heading: string
  shareType: CodeOf<typeof SHARE_TYPE>
  /** The color of the title bar changes from `start` to `end`. The heading below the bar has the color `end`. */
  gradient: { start: string; end: string }
  /** Further query parameters for the page of a lesson, such as the `order` in which it looks for the next one. */
  pageParams?: Params
  /** The lessons' type in the player. Missing if the list has no play buttons. */
  itemType?: CodeOf<typeof ITEM_TYPE>
  /** If true, the app reports to the server that a lesson was played when the user opens it. */
  reportsOpenedLessons?: boolean
  /** If true, a tap on a lesson's play button adds one to its study count on screen. Opening a lesson always does. */
  increasesCountOnPlay?: boolean
}

/**
 * The rankings differ in what they count and report. There is no known reason for that, but the server's statistics may
 * rely on it.
 */
const RANKINGS: Ranking[] = [
  {
    contentKind: 'course',
    rankType: 1,
    heading: '热门课程',
    shareType: SHARE_TYPE.COURSES,
    gradient: { start: '#25CCE6', end: '#1EB1E0' },
    pageParams: { order: 'desc' },
    itemType: ITEM_TYPE.INTRODUCTION_OR_RANKED_COURSE,
  },
  {
    contentKind: 'video',
    rankType: 2,
    heading: '热门视频',
    shareType: SHARE_TYPE.VIDEOS,
    gradient: { start: '#FFC24D', end: '#FF9044' },
    reportsOpenedLessons: true,
  },
  {
    contentKind: 'audio',
    rankType: 3,
    heading: '热门音频',
    shareType: SHARE_TYPE.DAILY_AUDIO,
    gradient: { start: '#FFAA70', end: '#FD7F51' },
    pageParams: { order: 'desc' },
    itemType: ITEM_TYPE.RANKED_AUDIO,
    reportsOpenedLessons: true,
    increasesCountOnPlay: true,
  },
]

/** For links without a known type. The page still asks the server for a list. */
const UNKNOWN_RANKING: Ranking = {
  rankType: '',
  heading: '',
  shareType: SHARE_TYPE.COURSES,
  gradient: { start: '#FD7F51', end: '#FD7F51' },
}

/** Returns the ranking for the `type` in the query of the page, which is a kind of content, such as `audio`. */
export const getRanking = (type?: string) => RANKINGS.find(({ contentKind }) => contentKind === type) ?? UNKNOWN_RANKING
