import { isPackagedApp, onPhoneEvent } from './bridge'

/**
 * Tells whether the user sees the app. The app is in the background while another app is open, such as a payment or a
 * share sheet, and in a browser while the tab is hidden.
 */

type ForegroundListener = (isInForeground: boolean) => void

const listeners = new Set<ForegroundListener>()
let isInForeground = true
/** The number of running `withAppInBackground` tasks. */
let backgroundTaskCount = 0

export const isAppInForeground = () => isInForeground

/** Calls the listener with true when the app comes to the foreground, and with false when it leaves it. */
export function onForegroundChange(listener: ForegroundListener): () => void {
  listeners.add(listener)
  return () => listeners.delete(listener)
}

/** Resolves as soon as the app is in the foreground. Use it before messages that the user would otherwise miss. */
export const whenAppInForeground = () =>
  new Promise<void>((resolve) => {
    if (isInForeground) return resolve()
    const removeListener = onForegroundChange(() => {
      removeListener()
      resolve()
    })
  })

/** Runs a task that shows another app. Until the task ends, this app counts as being in the background. */
export async function withAppInBackground<T>(task: () => Promise<T>): Promise<T> {
  backgroundTaskCount++
  setInForeground(false)
  try {
    return await task()
  } finally {
    backgroundTaskCount--
    if (!backgroundTaskCount) setInForeground(isTabVisible())
  }
}

/** Starts listening to the phone or the browser. Called once, when the app starts. */
export function watchAppState() {
  if (isPackagedApp()) {
    onPhoneEvent('appShow', () => setInForeground(true))
    onPhoneEvent('appHide', () => setInForeground(false))
  } else {
    document.addEventListener('visibilitychange', () => setInForeground(isTabVisible() && !backgroundTaskCount))
  }
}

function setInForeground(newValue: boolean) {
  if (newValue === isInForeground) return
  isInForeground = newValue
  listeners.forEach((listener) => listener(newValue))
}

const isTabVisible = () => document.visibilityState !== 'hidden'
