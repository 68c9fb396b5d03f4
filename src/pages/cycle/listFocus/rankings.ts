import { newLearningCircleRankList, rankList } from '@/apis/circle'
import type { RankName, RankRow } from '@/apis/records/circleUsers'
import { isIos } from '@/platform/system'
import { isLoggedIn } from '@/store/session'

/** `value` is the `type` in the request. */
export const PERIODS = [
  { value: 1, label: '周榜' },
  { value: 2, label: '总榜' },
]

interface RankingKind {
  /** The `listType` in the request. */
  value: number
  label: string
  /** The field of the response that has the ranking. */
  field: RankName
}
/** The rankings, by what their users are ranked for. */
export const RANKING_KINDS: RankingKind[] = [
  { value: 1, label: '点赞', field: 'likeList' },
  { value: 2, label: '发帖', field: 'postList' },
  { value: 3, label: '作业', field: 'homeworkList' },
  { value: 4, label: '点评', field: 'commentList' },
  { value: 5, label: '助人', field: 'shareList' },
]

/** For the first three ranks. */
export const RANK_PICTURES = [
  '/static/cycle/champion_medal.png',
  '/static/cycle/runner-up_medal.png',
  '/static/cycle/third_place_medal.png',
]

/** On iPhones, users can see the rankings without a login. All other phones ask for a login first. */
export const isIosGuest = () => isIos() && !isLoggedIn()

interface Ranking {
  rows: RankRow[]
  /** Explains how the users are ranked. */
  rule: string
}

export async function loadRanking(period: number, kind: RankingKind): Promise<Ranking> {
  const fields = { type: period, listType: kind.value }
  // Guests need another endpoint. Its response has only the requested ranking.
  if (isIosGuest()) {
    const response = await rankList(fields)
    return { rows: response?.rankList ?? [], rule: response?.rankRule ?? '' }
  }
  const response = await newLearningCircleRankList(fields)
  return { rows: response?.[kind.field] ?? [], rule: response?.rankRule ?? '' }
}
