import { configureHttp } from '@/apis/http'
import { feedback } from '@/platform/feedback'

/** A call this soon after a tap, or after an answer to one, is that tap's doing. */
const SOON_MS = 300
const PATIENCE_MS = 500

/** No tap seems lost on a slow network: while its calls take long, a line creeps along the top. Reports of the app's own show nothing. */
export function showSlowTaps() {
  let causedAt = -Infinity
  let open = 0
  let timer: ReturnType<typeof setTimeout> | undefined

  function caused() {
    causedAt = Date.now()
  }
  function show() {
    feedback.waiting = true
  }
  function ended() {
    caused()
    if (--open) return
    clearTimeout(timer)
    feedback.waiting = false
  }

  addEventListener('click', caused, true)
  configureHttp({
    began() {
      if (Date.now() - causedAt > SOON_MS) return () => {}
      if (++open === 1) timer = setTimeout(show, PATIENCE_MS)
      return ended
    },
  })
}
