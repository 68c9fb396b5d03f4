import { readonly, ref } from 'vue'
import { isAppInForeground, onForegroundChange } from '@/platform/appState'

const getLastMidnight = () => new Date().setHours(0, 0, 0, 0)
const getNextMidnight = () => new Date().setHours(24, 0, 0, 0)

const startOfToday = ref(getLastMidnight())

/**
 * The current day as the time of its midnight, in ms. It changes shortly after midnight, or when the app returns later.
 */
export const today = readonly(startOfToday)

/** The phone's clock may be ahead of the server's, which would then still answer for the day before. */
const DELAY_AFTER_MIDNIGHT_MS = 3000
let timer: ReturnType<typeof setTimeout> | undefined

function updateToday() {
  startOfToday.value = getLastMidnight()
  clearTimeout(timer)
  timer = setTimeout(updateInForeground, getNextMidnight() + DELAY_AFTER_MIDNIGHT_MS - Date.now())
}

/** Updates the day unless the app is in the background, where the pages couldn't load what has changed with the day. */
function updateInForeground() {
  if (isAppInForeground()) updateToday()
}

updateToday()
// Timers stop while the phone sleeps.
onForegroundChange((isInForeground) => {
  if (isInForeground) updateToday()
})
