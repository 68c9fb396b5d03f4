/**
 * The clock of the class programme. The server decides which learning day it is today. If the phone has another date,
 * the app adds whole days to the phone's time, so that the same lessons are open in the app and on the server.
 */

import { shallowRef } from 'vue'
import type { ZarvicLearningOverview } from '@/apis/records/programme'
import { toList } from '@/utils/lists'
import { DAY_MS, MINUTE_MS, parseChinaDate, startOfChinaDay } from './chinaTime'
import { isSameId } from './values'

/** In ms. Always a multiple of a day. */
const clockCorrection = shallowRef(0)

export const getProgrammeTime = (phoneTime = Date.now()) => phoneTime + clockCorrection.value

/** Sets the clock to the current learning day. Does nothing if the overview has no current day. */
export function correctClock(overview: ZarvicLearningOverview) {
  const correction = getClockCorrection(overview, Date.now())
  if (correction !== undefined) clockCorrection.value = correction
}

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
