import type { Params } from '@/navigation'
import type { ContentKind } from '@/services/content'

export interface RankingKind {
  rankType: number | ''
  heading: string
  shareType: number
  /** The title bar runs from the first to the second, and the band goes on in the second. */
  colours: [string, string]
  opens?: ContentKind
  /** What an item's page is told besides its id. */
  more?: Params
  /** The player's number for rows that play in place. */
  play?: number
  /** Opening a row is a play to the server. */
  reportsOpening?: boolean
  /** Playing in place shows one more learner. */
  countsPlaying?: boolean
}

const RANKINGS: RankingKind[] = [
  {
    opens: 'course',
    rankType: 1,
    heading: '热门课程',
    shareType: 4,
    colours: ['#25CCE6', '#1EB1E0'],
    more: { order: 'desc' },
    play: 20,
  },
  {
    opens: 'video',
    rankType: 2,
    heading: '热门视频',
    shareType: 6,
    colours: ['#FFC24D', '#FF9044'],
    reportsOpening: true,
  },
  {
    opens: 'audio',
    rankType: 3,
    heading: '热门音频',
    shareType: 5,
    colours: ['#FFAA70', '#FD7F51'],
    more: { order: 'desc' },
    play: 21,
    reportsOpening: true,
    countsPlaying: true,
  },
]
const UNKNOWN: RankingKind = { rankType: '', heading: '', shareType: 4, colours: ['#FD7F51', '#FD7F51'] }

export const rankingOf = (type?: string) => RANKINGS.find(({ opens }) => opens === type) ?? UNKNOWN
