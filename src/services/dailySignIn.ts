import { storage } from '@/platform/storage'
import { campaignTask, finishNewDaysFun } from '@/services/campaign'
import { getAllTime } from '@/utils/dates'

const CAMPAIGN_RECORDS = ['newDaysActivityType', 'shareCount', 'ActivityTime', 'signStatus']
let reporting = false

/** Opening the app counts as the daily task of a running campaign: reported at each opening, until the server has taken it. */
export async function reportDailySignIn() {
  if (!storage.get('newDaysActivityId')) {
    CAMPAIGN_RECORDS.forEach((key) => storage.remove(key))
    return
  }
  const today = getAllTime()
  if (today > (storage.get<string>('ActivityTime') ?? '')) storage.remove('signStatus')
  const task = campaignTask('sign')
  if (reporting || Number(storage.get('signStatus')) === 1 || task === undefined) return
  reporting = true
  const taken = await finishNewDaysFun(task)
  reporting = false
  if (!taken) return
  storage.set('signStatus', 1)
  storage.set('ActivityTime', today)
}
