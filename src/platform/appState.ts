/**
 * Tells whether the user sees the app. The app is in the background while another app is open, such as a payment or a
 * share sheet, and in a browser while the tab is hidden.
 */

import { isPackagedApp, onNativeEvent } from './bridge'

declare module './bridge' {
  interface BridgeEvents {
    /** The app came to the foreground. */
    appShow: undefined
    /** The app went to the background. */
    appHide: undefined
  }
}

type ForegroundListener = (isInForeground: boolean) => void

const listeners = new Set<ForegroundListener>()

/** Whether the phone shows the app, or the browser its tab. */
let isVisible = true

/** How many calls of `withAppInBackground` are running. */
let simulatedAbsenceCount = 0

/** Follows from the two values above. The listeners were last called with this. */
let isInForeground = true

export const isAppInForeground = () => isInForeground

/**
 * Calls the listener with true when the app comes to the foreground, and with false when it leaves it. Returns a
 * function that removes the listener.
 */
export function onForegroundChange(listener: ForegroundListener): () => void {
  listeners.add(listener)
  return () => listeners.delete(listener)
}

/** Resolves as soon as the app is in the foreground. Use it before messages that the user would otherwise miss. */
export const whenAppInForeground = () =>
  new Promise<void>((resolve) => {
    if (isInForeground) return resolve()
    const removeListener = onForegroundChange((isNowInForeground) => {
      if (!isNowInForeground) return
      removeListener()
      resolve()
    })
  })

/**
 * Runs a task, during which this app counts as being in the background. Mocks of other apps need this. Calls can be
 * nested.
 */
export async function withAppInBackground<T>(task: () => Promise<T>): Promise<T> {
  simulatedAbsenceCount++
  updateForeground()
  try {
    return await task()
  } finally {
    simulatedAbsenceCount--
    updateForeground()
  }
}

/** Starts listening to the phone or the browser. Called once, when the app starts. */
export function watchAppState() {
  if (isPackagedApp()) {
    onNativeEvent('appShow', () => setVisible(true))
    onNativeEvent('appHide', () => setVisible(false))
  } else {
    document.addEventListener('visibilitychange', () => setVisible(document.visibilityState !== 'hidden'))
  }
}

function setVisible(isNowVisible: boolean) {
  isVisible = isNowVisible
  updateForeground()
}

function updateForeground() {
  const isNowInForeground = isVisible && simulatedAbsenceCount === 0
  if (isNowInForeground === isInForeground) return
  isInForeground = isNowInForeground
  listeners.forEach((listener) => listener(isNowInForeground))
}
