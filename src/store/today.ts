import { readonly, ref } from 'vue'
import { onAppState } from '@/platform/appState'

const midnight = () => new Date().setHours(0, 0, 0, 0)
const day = ref(midnight())

/** The local day, as the milliseconds of its midnight: one value for the whole app, which moves on at night and when the app shows. */
export const today = readonly(day)

let timer: ReturnType<typeof setTimeout> | undefined
function look() {
  day.value = midnight()
  clearTimeout(timer)
  timer = setTimeout(look, new Date().setHours(24, 0, 0, 0) - Date.now())
}
look()
// A sleeping phone's timers stand still.
onAppState((shown) => shown && look())
