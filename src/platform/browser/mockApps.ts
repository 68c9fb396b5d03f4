/**
 * Mocks of other apps that a phone would open, such as WeChat or the system settings. In a browser, `MockAppSheets.vue`
 * in `src/app` shows them as sheets with a confirm and a cancel button.
 */

import { shallowReactive } from 'vue'
import { withAppInBackground } from '../appState'

export interface MockApp {
  title: string
  text?: string
  picture?: string
  rows?: Array<{ label: string; value: string }>
  /** The URL or path that this app passes to the other one. The sheet only shows it as text. */
  link?: string
  confirmText: string
  cancelText: string
  /**
   * If true, there is another button, which returns to this app without a result, as the phone's task switcher does.
   */
  hasReturnButton?: boolean
}

/** `noResult`: the user has left the mock app with its return button. */
type MockAppResult = 'confirmed' | 'canceled' | 'noResult'

interface MockAppSheet extends MockApp {
  key: number
  close(result: MockAppResult): void
}

/** The open sheets. The last one is on top. */
export const mockAppSheets = shallowReactive<MockAppSheet[]>([])
let lastKey = 0

/**
 * Opens a mock app, and resolves when the user leaves it. Until then this app is in the background, as on a phone. Use
 * `confirmInMockApp` unless the caller has to know that the user returned without a result.
 */
export const showMockApp = (app: MockApp): Promise<MockAppResult> => withAppInBackground(() => openSheet(app))

function openSheet(app: MockApp): Promise<MockAppResult> {
  return new Promise((resolve) => {
    const sheet: MockAppSheet = {
      ...app,
      key: ++lastKey,
      close(result) {
        const index = mockAppSheets.indexOf(sheet)
        if (index >= 0) mockAppSheets.splice(index, 1)
        resolve(result)
      },
    }
    mockAppSheets.push(sheet)
  })
}

/** Opens a mock app, and resolves with whether the user confirmed. Never settles if they use the return button. */
export async function confirmInMockApp(app: MockApp): Promise<boolean> {
  const result = await showMockApp(app)
  if (result === 'noResult') return stayPending()
  return result === 'confirmed'
}

/**
 * Returns a promise that never settles. If the user leaves a real app with the phone's task switcher, this app never
 * gets a result, and the promise simulates that.
 */
export const stayPending = () => new Promise<never>(() => {})

/** Cancels the mock app on top, as the back key does. Returns whether there was one. */
export function cancelTopMockApp(): boolean {
  const topSheet = mockAppSheets.at(-1)
  topSheet?.close('canceled')
  return topSheet !== undefined
}
