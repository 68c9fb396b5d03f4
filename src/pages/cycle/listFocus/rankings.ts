import { getRankings, getRankingForGuests } from '@/apis/circle'
import type { RankName, RankRow } from '@/apis/records/circleUsers'
import { isIos } from '@/platform/system'
import { isLoggedIn } from '@/store/session'
import { toList } from '@/utils/lists'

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

/** There is one ranking for each activity, such as writing posts. */
export const RANKING_KINDS: RankingKind[] = [
  { value: 1, label: '点赞', field: 'likeList' },
  { value: 2, label: '发帖', field: 'postList' },
  { value: 3, label: '作业', field: 'homeworkList' },
  { value: 4, label: '点评', field: 'commentList' },
  { value: 5, label: '助人', field: 'shareList' }, // The label means "helping others". The server calls it "share".
]

/** The medals for the first three ranks. */
export const MEDAL_PICTURES = [
  '/static/cycle/champion_medal.png',
  '/static/cycle/runner-up_medal.png',
  '/static/cycle/third_place_medal.png',
]

/** Whether the user is a guest on an iPhone. On other phones, guests can't open the rankings. */
export const isIosGuest = () => isIos() && !isLoggedIn()

interface Ranking {
  rows: RankRow[]
  /** Explains how the users are ranked. */
  rule: string
}

/** Loads a ranking. `period` and `kind` are each the `value` of an option. */
export async function loadRanking(period: number, kind: number): Promise<Ranking> {
  const request = { type: period, listType: kind }
  if (isIosGuest()) {
    const response = await getRankingForGuests(request)
    return { rows: toList(response?.rankList), rule: response?.rankRule ?? '' }
  }
  const response = await getRankings(request)
  const { field } = RANKING_KINDS.find(({ value }) => value === kind)!
  return { rows: response?.[field] ?? [], rule: response?.rankRule ?? '' }
}
