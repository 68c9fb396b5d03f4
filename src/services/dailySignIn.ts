import { defineStoredRecord } from '@/platform/storedValue'
import { finishNewDaysFun, getCurrentCampaignId, getTaskCode } from '@/services/campaign'
import { getAllTime } from '@/utils/dates'

/** Opening the app counts as the daily task "sign" of the current campaign. */

interface SignInRecord {
  /** 1 if the server has accepted the report of `acceptedDay`. */
  status: number
  /** Such as "2025-05-06". */
  acceptedDay: string
}
const signInRecord = defineStoredRecord<SignInRecord>({ status: 'signStatus', acceptedDay: 'ActivityTime' })
/** What other parts of the app have stored about a campaign. It is removed here once the campaign is over. */
const campaignRecord = defineStoredRecord({ taskCodes: 'newDaysActivityType', shareCount: 'shareCount' })

/** Reports run one after the other, so that the second one knows whether the first was accepted. */
let lastReport: Promise<void> = Promise.resolve()

/**
 * Call this each time the app opens. It reports the task until the server has accepted it, and then not again that day.
 */
export function reportDailySignIn(): Promise<void> {
  lastReport = lastReport.then(reportUnlessAccepted)
  return lastReport
}

async function reportUnlessAccepted() {
  if (!getCurrentCampaignId()) {
    signInRecord.remove('status', 'acceptedDay')
    campaignRecord.remove('taskCodes', 'shareCount')
    return
  }
  const today = getAllTime()
  const { acceptedDay = '', status } = signInRecord.get()
  const isOutdated = today > acceptedDay
  if (isOutdated) signInRecord.remove('status')

  const isAcceptedToday = !isOutdated && Number(status) === 1
  const taskCode = getTaskCode('sign')
  if (isAcceptedToday || taskCode === undefined) return
  const response = await finishNewDaysFun(taskCode)
  if (response) signInRecord.update({ status: 1, acceptedDay: today })
}
