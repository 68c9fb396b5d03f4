import { storage } from '@/platform/storage'
import { campaignTask, finishNewDaysFun } from '@/services/campaign'
import { getAllTime } from '@/utils/dates'

/** Opening the app counts as the daily task of a running campaign: reported once a day, whatever the answer. */
export function reportDailySignIn() {
  if (!storage.get('newDaysActivityId')) {
    ;['newDaysActivityType', 'ActivityTime', 'signStatus'].forEach((key) => storage.remove(key))
    return
  }
  const today = getAllTime()
  if (today > (storage.get<string>('ActivityTime') ?? '')) storage.remove('signStatus')
  const task = campaignTask('sign')
  if (Number(storage.get('signStatus')) === 1 || task === undefined) return
  void finishNewDaysFun(task)
  storage.set('signStatus', 1)
  storage.set('ActivityTime', today)
}
