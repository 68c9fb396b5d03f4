import { storage } from '@/platform/storage'
import { campaignTask, finishNewDaysFun } from '@/services/campaign'
import { getAllTime } from '@/utils/dates'

const CAMPAIGN_RECORDS = ['newDaysActivityType', 'shareCount', 'ActivityTime', 'signStatus']
let last: Promise<void> = Promise.resolve()

/**
 * Opening the app counts as the daily task of a running campaign: reported at each opening, until the server has taken
 * it. A second report waits for what becomes of the first.
 */
export function reportDailySignIn(): Promise<void> {
  last = last.then(report)
  return last
}

async function report() {
  if (!storage.get('newDaysActivityId')) {
    CAMPAIGN_RECORDS.forEach((key) => storage.remove(key))
    return
  }
  const today = getAllTime()
  if (today > (storage.get<string>('ActivityTime') ?? '')) storage.remove('signStatus')
  const task = campaignTask('sign')
  if (Number(storage.get('signStatus')) === 1 || task === undefined) return
  if (!(await finishNewDaysFun(task))) return
  storage.set('signStatus', 1)
  storage.set('ActivityTime', today)
}
