import { shallowRef } from 'vue'
import { getZarvicLearningOverview } from '@/apis/practice'
import type { ZarvicLearningOverview } from '@/apis/records/programme'
import { listOf } from '@/utils/lists'
import { DAY, dayStart, MINUTE, timeOf } from './chinaTime'
import { sameId } from './values'

/** By how much the phone's date is wrong, in whole days: only the server knows which learning day it is. */
const correction = shallowRef(0)

/** What time it is for the programme. */
export const programmeTime = (phone = Date.now()) => phone + correction.value

/** Around midnight a clock that is a little off isn't a day off. */
const SLACK = 10 * MINUTE

export function correctionBy({ currentLearningDayId, learningDays }: ZarvicLearningOverview, phone: number) {
  const today = listOf(learningDays).find(({ id }) => sameId(id, currentLearningDayId))
  const midnight = timeOf(`${String(today?.date).slice(0, 10)}T00:00:00+08:00`)
  if (Number.isNaN(midnight)) return undefined
  const fits = phone >= midnight - SLACK && phone < midnight + DAY + SLACK
  return fits ? 0 : midnight - dayStart(phone)
}

/** A period as its student sees it, which also sets the programme's clock. */
export async function learningOverview(activityId: number): Promise<ZarvicLearningOverview | null> {
  const overview = await getZarvicLearningOverview({ activityId })
  correction.value = (overview && correctionBy(overview, Date.now())) ?? correction.value
  return overview
}
