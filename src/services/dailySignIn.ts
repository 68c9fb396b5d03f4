import { storage } from '@/platform/storage'
import { finishNewDaysFun, getTaskCode } from '@/services/campaign'
import { getAllTime } from '@/utils/dates'

const CAMPAIGN_KEYS = ['newDaysActivityType', 'shareCount', 'ActivityTime', 'signStatus']

/** Reports run one after the other, so that the second one knows whether the first was accepted. */
let lastReport: Promise<void> = Promise.resolve()

/**
 * Opening the app counts as the daily task of the current campaign. Call this each time the app opens: it reports the task
 * until the server has accepted it, and then not again that day.
 */
export function reportDailySignIn(): Promise<void> {
  lastReport = lastReport.then(reportUnlessAccepted)
  return lastReport
}

async function reportUnlessAccepted() {
  if (!storage.get('newDaysActivityId')) {
    CAMPAIGN_KEYS.forEach((key) => storage.remove(key))
    return
  }
  const today = getAllTime()
  const acceptedDay = storage.get<string>('ActivityTime') ?? ''
  if (today > acceptedDay) storage.remove('signStatus')

  const taskCode = getTaskCode('sign')
  const isAccepted = Number(storage.get('signStatus')) === 1
  if (isAccepted || taskCode === undefined) return
  if (!(await finishNewDaysFun(taskCode))) return
  storage.set('signStatus', 1)
  storage.set('ActivityTime', today)
}
