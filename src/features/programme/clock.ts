import { shallowRef } from 'vue'
import { getZarvicLearningOverview } from '@/apis/practice'
import type { ZarvicLearningOverview } from '@/apis/records/programme'
import { toList } from '@/utils/lists'
import { DAY_MS, MINUTE_MS, parseChinaDate, startOfChinaDay } from './chinaTime'
import { isSameId } from './values'

/**
 * Which learning day it is depends on the server's date, and the phone may have another one. The correction is a number
 * of whole days, in milliseconds.
 */
const clockCorrection = shallowRef(0)

/** The current time as the programme counts it. */
export const getProgrammeTime = (phoneTime = Date.now()) => phoneTime + clockCorrection.value

/** Around midnight, a phone that is a few minutes wrong still has the right date. */
const MIDNIGHT_TOLERANCE_MS = 10 * MINUTE_MS

/** How many milliseconds to add to the phone's time. `undefined` if the overview has no current day. */
export function getClockCorrection({ currentLearningDayId, learningDays }: ZarvicLearningOverview, phoneTime: number) {
  const currentDay = toList(learningDays).find(({ id }) => isSameId(id, currentLearningDayId))
  const dayStart = parseChinaDate(currentDay?.date)
  if (Number.isNaN(dayStart)) return undefined
  const isSameDate =
    phoneTime >= dayStart - MIDNIGHT_TOLERANCE_MS && phoneTime < dayStart + DAY_MS + MIDNIGHT_TOLERANCE_MS
  return isSameDate ? 0 : dayStart - startOfChinaDay(phoneTime)
}

/** Loads what the student studies in a period, and corrects the programme's time by it. */
export async function loadLearningOverview(activityId: number): Promise<ZarvicLearningOverview | null> {
  const overview = await getZarvicLearningOverview({ activityId })
  const correction = overview ? getClockCorrection(overview, Date.now()) : undefined
  if (correction !== undefined) clockCorrection.value = correction
  return overview
}
