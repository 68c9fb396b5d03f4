import { newLearningCircleRankList, rankList } from '@/apis/circle'
import type { RankName, RankRow } from '@/apis/records/circle'
import { isIos } from '@/platform/system'
import { isLoggedIn } from '@/store/session'

export const PERIODS = [
  { value: 1, label: '周榜' },
  { value: 2, label: '总榜' },
]

/** What users are ranked by. `field` is where the response has the ranking. */
export const ACTIVITIES: Array<{ value: number; label: string; field: RankName }> = [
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

/** On iPhones, guests may see the rankings. */
export const isGuest = () => isIos() && !isLoggedIn()

interface Ranking {
  rows: RankRow[]
  rule: string
}

export async function loadRanking(period: number, activity: number): Promise<Ranking> {
  const request = { type: period, listType: activity }
  // Guests need another endpoint. Its response has only the requested ranking.
  if (isGuest()) {
    const response = await rankList(request)
    return { rows: response?.rankList ?? [], rule: response?.rankRule ?? '' }
  }
  const response = await newLearningCircleRankList(request)
  const { field } = ACTIVITIES[activity - 1]
  return { rows: response?.[field] ?? [], rule: response?.rankRule ?? '' }
}
