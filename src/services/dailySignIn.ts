/** Opening the app counts as the daily task "sign" of the current campaign. */

import { defineStoredRecord } from '@/platform/storedValue'
import { clearTaskCodes, getCurrentCampaignId, reportTask } from '@/services/campaign'
import { getToday } from '@/utils/dates'

interface SignInRecord {
  /** 1 if the server has accepted the report of `acceptedDay` for this account. */
  status: number
  /** Such as "2025-05-06". */
  acceptedDay: string
  /** Earlier versions of the app stored it. This version only removes it. */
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
    // What the last campaign has left isn't needed any more.
    signInRecord.remove('status', 'acceptedDay', 'shareCount')
    clearTaskCodes()
    return
  }
  const today = getToday()
  const { acceptedDay, status } = signInRecord.get()
  // After a change of account, `status` is missing, because the new account hasn't signed in yet.
  const hasSignedInToday = acceptedDay === today && Number(status) === 1
  if (hasSignedInToday) return
  const isAccepted = await reportTask('sign')
  if (isAccepted) signInRecord.update({ status: 1, acceptedDay: today })
}
