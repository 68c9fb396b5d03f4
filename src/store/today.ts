import { readonly, ref } from 'vue'
import { appShown, onAppState } from '@/platform/appState'

const midnight = () => new Date().setHours(0, 0, 0, 0)
const day = ref(midnight())

/** Whoever asks at the stroke of midnight may be a little ahead of the server, and still hear of yesterday. */
const LAG_MS = 3000

/** The local day, as the milliseconds of its midnight: one value for the whole app, which moves on at night and when the app shows. */
export const today = readonly(day)

let timer: ReturnType<typeof setTimeout> | undefined
function look() {
  day.value = midnight()
  clearTimeout(timer)
  timer = setTimeout(wake, new Date().setHours(24, 0, 0, 0) + LAG_MS - Date.now())
}
/** In the background nobody reads it, and what loads because of it would mostly get lost. */
const wake = () => appShown() && look()
look()
// A sleeping phone's timers stand still.
onAppState((shown) => shown && look())
