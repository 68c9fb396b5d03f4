import { newLearningCircleRankList, rankList } from '@/apis/circle'
import type { RankName, RankRow } from '@/apis/records/circle'
import { isIos } from '@/platform/system'
import { isLoggedIn } from '@/store/session'

export const PERIODS = [
  { value: 1, label: '周榜' },
  { value: 2, label: '总榜' },
]
export const ACTIVITIES: Array<{ value: number; label: string; list: RankName }> = [
  { value: 1, label: '点赞', list: 'likeList' },
  { value: 2, label: '发帖', list: 'postList' },
  { value: 3, label: '作业', list: 'homeworkList' },
  { value: 4, label: '点评', list: 'commentList' },
  { value: 5, label: '助人', list: 'shareList' },
]
export const MEDALS = ['champion', 'runner-up', 'third_place'].map((place) => `/static/cycle/${place}_medal.png`)

export const isGuest = () => isIos() && !isLoggedIn()

/** Guests have an endpoint of their own, which answers only the list that was asked for. */
export async function fetchBoard(type: number, listType: number): Promise<{ rows: RankRow[]; rule: string }> {
  if (isGuest()) {
    const board = await rankList({ type, listType })
    return { rows: board?.rankList ?? [], rule: board?.rankRule ?? '' }
  }
  const board = await newLearningCircleRankList({ type, listType })
  return { rows: board?.[ACTIVITIES[listType - 1].list] ?? [], rule: board?.rankRule ?? '' }
}
