/** Opening the app counts as the daily task "sign" of the current campaign. */

import { defineStoredRecord } from '@/platform/storedValue'
import { clearTaskCodes, getCurrentCampaignId, reportTask } from '@/services/campaign'
import { getAllTime as getToday } from '@/utils/dates'

interface SignInRecord {
  /** 1 if the server has accepted the report of `acceptedDay`. */
  status: number
  /** Such as "2025-05-06". */
  acceptedDay: string
  /** Only removed here. No page of this version stores it. */
  shareCount: number
}
const signInRecord = defineStoredRecord<SignInRecord>({
  status: 'signStatus',
  acceptedDay: 'ActivityTime',
  shareCount: 'shareCount',
})

/** Reports run one after the other, so that the second one knows whether the first was accepted. */
let lastReport: Promise<void> = Promise.resolve()

/** Call this each time the app opens. Once the server has accepted a report, further calls on that day send none. */
export function reportDailySignIn(): Promise<void> {
  lastReport = lastReport.then(reportUnlessAccepted)
  return lastReport
}

async function reportUnlessAccepted() {
  if (!getCurrentCampaignId()) {
    signInRecord.remove('status', 'acceptedDay', 'shareCount')
    clearTaskCodes()
    return
  }
  const today = getToday()
  const { acceptedDay = '', status } = signInRecord.get()
  const isNewDay = today > acceptedDay
  if (isNewDay) signInRecord.remove('status')

  // If the user has changed to another account today, `status` is missing, because that account hasn't signed in yet.
  const isAcceptedToday = !isNewDay && Number(status) === 1
  if (isAcceptedToday) return
  const isAccepted = await reportTask('sign')
  if (isAccepted) signInRecord.update({ status: 1, acceptedDay: today })
}
