import { shallowReactive } from 'vue'
import { withAppInBackground } from '../appState'

/**
 * A mock of another app that a phone would open, such as WeChat or the system settings. In a browser,
 * `MockAppSheets.vue` in `src/app` shows it as a sheet with a confirm and a cancel button.
 */
export interface MockApp {
  title: string
  text?: string
  picture?: string
  rows?: Array<{ label: string; value: string }>
  link?: string
  confirm: string
  cancel: string
  /** Adds a button that returns to this app without a result, as the phone's task switcher does. */
  hasReturnButton?: boolean
}
interface OpenMockApp extends MockApp {
  key: number
  /** Without an argument, the user returned without a result. */
  close(isConfirmed?: boolean): void
}

export const mockApps = shallowReactive<OpenMockApp[]>([])
let lastKey = 0

/**
 * Opens a mock app. Resolves with true or false when the user confirms or cancels, and with undefined when they return
 * without a result. Until then this app is in the background, as on a phone.
 */
export const showMockApp = (app: MockApp): Promise<boolean | undefined> =>
  withAppInBackground(
    () =>
      new Promise((resolve) => {
        const key = ++lastKey
        mockApps.push({
          ...app,
          key,
          close(isConfirmed) {
            mockApps.splice(
              mockApps.findIndex((open) => open.key === key),
              1,
            )
            resolve(isConfirmed)
          },
        })
      }),
  )

/**
 * Opens a mock app, and resolves with whether the user confirmed. Stays pending if the user returns without a result.
 */
export const confirmInMockApp = (app: MockApp): Promise<boolean> => showMockApp(app).then(stayPendingIfUndefined)

/**
 * A real app sends no result if the user leaves it with the task switcher. To simulate that, the promise stays pending.
 */
export const stayPendingIfUndefined = <T>(result: T | undefined): T | Promise<T> => result ?? new Promise<T>(() => {})

/** The back key cancels the mock app on top. Returns whether there was one. */
export function closeMockApp(): boolean {
  const topApp = mockApps.at(-1)
  topApp?.close(false)
  return Boolean(topApp)
}
