import { isAppInForeground } from '@/platform/appState'
import { askForRating } from '@/platform/rating'
import { defineStoredValue } from '@/platform/storedValue'
import { isIos } from '@/platform/system'
import { undefinedOnError } from '@/utils/wait'

/** Whether iOS has asked the user to rate the app: 1 or missing. */
const ratingAskedFlag = defineStoredValue<1>('showIosScore')

/** Asks iOS users to rate the app, but only once. */
export function askForRatingOnce() {
  if (!isIos() || !isAppInForeground() || ratingAskedFlag.get() === 1) return
  ratingAskedFlag.set(1)
  void undefinedOnError(askForRating())
}
