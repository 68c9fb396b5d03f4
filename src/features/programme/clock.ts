import { shallowRef } from 'vue'
import { getZarvicLearningOverview } from '@/apis/programme'
import type { ZarvicLearningOverview } from '@/apis/records/programme'
import { toList } from '@/utils/lists'
import { DAY_MS, MINUTE_MS, parseChinaDate, startOfChinaDay } from './chinaTime'
import { isSameId } from './values'

/**
 * The clock of the class programme. The server decides which learning day it is today. If the phone has another date,
 * the app adds whole days to the phone's time, so that the same lessons are open in the app and on the server.
 */

/** In ms. Always a multiple of a day. */
const clockCorrection = shallowRef(0)

export const getProgrammeTime = (phoneTime = Date.now()) => phoneTime + clockCorrection.value

/** Near midnight, a phone that is only a few minutes off has another date than the server. That needs no correction. */
const MIDNIGHT_TOLERANCE_MS = 10 * MINUTE_MS

/** Returns what has to be added to the phone's time, in ms. `undefined` if the overview has no current day. */
export function getClockCorrection({ currentLearningDayId, learningDays }: ZarvicLearningOverview, phoneTime: number) {
  const currentDay = toList(learningDays).find(({ id }) => isSameId(id, currentLearningDayId))
  const dayStart = parseChinaDate(currentDay?.date)
  if (Number.isNaN(dayStart)) return undefined
  const isSameDate =
    phoneTime >= dayStart - MIDNIGHT_TOLERANCE_MS && phoneTime < dayStart + DAY_MS + MIDNIGHT_TOLERANCE_MS
  return isSameDate ? 0 : dayStart - startOfChinaDay(phoneTime)
}

/** Loads what the student learns in a period, and corrects the programme's clock. */
export async function loadLearningOverview(activityId: number): Promise<ZarvicLearningOverview | null> {
  const overview = await getZarvicLearningOverview({ activityId })
  const correction = overview ? getClockCorrection(overview, Date.now()) : undefined
  if (correction !== undefined) clockCorrection.value = correction
  return overview
}
