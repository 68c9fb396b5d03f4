import { ITEM_TYPE } from '@/apis/records/player'
import type { Params } from '@/navigation'
import type { ContentKind } from '@/services/content'

/** A list of the month's most popular courses, videos or audio lessons. */
export interface RankingKind {
  /** Missing if the page was opened with an unknown type. */
  contentKind?: ContentKind
  /** Number of the ranking on the server. */
  rankType: number | ''
  heading: string
  /** Number of the server's share settings for the page. */
  shareType: number
  /** The colour of the title bar changes from the first to the second. The heading below it has the second. */
  colours: [string, string]
  /** Further query parameters for the page of an item. */
  params?: Params
  /** The type of the items in the player, if they can be played from the list. One of `ITEM_TYPE`. */
  playType?: number
  /** For the server, opening an item counts as playing it. */
  countsOpenings?: boolean
  /** Playing an item from the list adds one to its count on screen. */
  incrementsCountOnPlay?: boolean
}

const RANKINGS: RankingKind[] = [
  {
    contentKind: 'course',
    rankType: 1,
    heading: '热门课程',
    shareType: 4,
    colours: ['#25CCE6', '#1EB1E0'],
    params: { order: 'desc' },
    playType: ITEM_TYPE.COLUMN_INTRODUCTION, // The server uses the same number for ranked courses.
  },
  {
    contentKind: 'video',
    rankType: 2,
    heading: '热门视频',
    shareType: 6,
    colours: ['#FFC24D', '#FF9044'],
    countsOpenings: true,
  },
  {
    contentKind: 'audio',
    rankType: 3,
    heading: '热门音频',
    shareType: 5,
    colours: ['#FFAA70', '#FD7F51'],
    params: { order: 'desc' },
    playType: ITEM_TYPE.RANKED_AUDIO,
    countsOpenings: true,
    incrementsCountOnPlay: true,
  },
]
const UNKNOWN_RANKING: RankingKind = { rankType: '', heading: '', shareType: 4, colours: ['#FD7F51', '#FD7F51'] }

/** `type` is the page's query parameter. */
export const getRankingKind = (type?: string) =>
  RANKINGS.find(({ contentKind }) => contentKind === type) ?? UNKNOWN_RANKING
