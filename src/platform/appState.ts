import { bridge } from './bridge'

/** Whether the member looks at the app. Another app in front (a cash desk, a share sheet) puts it into the background. */
type Heard = (shown: boolean) => void
const listeners = new Set<Heard>()
let shown = true
let away = 0

function tell(next: boolean) {
  if (next === shown) return
  shown = next
  listeners.forEach((heard) => heard(next))
}

export const appShown = () => shown

export function onAppState(heard: Heard): () => void {
  listeners.add(heard)
  return () => listeners.delete(heard)
}

/** Settles once the member looks at the app, for words that nobody would read in the pocket. */
export const whenShown = () =>
  new Promise<void>((seen) => {
    if (shown) return seen()
    const stop = onAppState(() => {
      stop()
      seen()
    })
  })

/** Runs something that takes the member out of the app; pages hide before it and show again after it. */
export async function inBackground<T>(run: () => Promise<T>): Promise<T> {
  away++
  tell(false)
  try {
    return await run()
  } finally {
    away--
    if (!away) tell(visible())
  }
}

const visible = () => document.visibilityState !== 'hidden'

export function watchAppState() {
  const phone = bridge()
  if (phone) {
    phone.on('appShow', () => tell(true))
    phone.on('appHide', () => tell(false))
  } else {
    document.addEventListener('visibilitychange', () => tell(visible() && !away))
  }
}
