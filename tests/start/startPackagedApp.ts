import { onTestFinished, vi } from 'vitest'
import { stubNativeBridge } from '../support/nativeBridge'

export interface StartOptions {
  os?: 'android' | 'ios'
  /** Whether a user is logged in, with the token "A". True by default. */
  isLoggedIn?: boolean
  /** The link with which another app has opened this one, or the result of a payment. */
  launchArguments?: string
  /** The backup of the login that the phone keeps outside the web view. */
  sessionBackup?: string
  /** What an earlier start of the app has stored. */
  storedValues?: Record<string, unknown>
  /**
   * The data of the server's responses. A key is the end of an endpoint's path, as in `{ fulfilTask: true }`. Tests can
   * change the data while the app runs.
   */
  responseData?: Record<string, unknown>
  /** The codes of the server's responses, with the same keys. Tests can change them, too. */
  responseCodes?: Record<string, number>
}

/** The app starts on this day, at nine in the morning. */
export const START_DAY = '2025-05-06'
export const PREVIOUS_DAY = '2025-05-05'
export const NEXT_DAY = '2025-05-07'
export const PUSH_CLIENT_ID = 'push-client-1'

/** By then the splash screen is gone, and the page of a link or of a push message is open. */
const START_DURATION_MS = 3000

/**
 * Starts the whole app in a simulated phone with fake timers. Each call loads all modules again, as a new start does,
 * so import the app's modules after it with `await import(…)`.
 */
export async function startPackagedApp({
  os = 'android',
  isLoggedIn = true,
  launchArguments = '',
  sessionBackup = '',
  storedValues,
  responseData = {},
  responseCodes = {},
}: StartOptions = {}) {
  vi.resetModules()
  vi.useFakeTimers({ now: new Date(`${START_DAY}T09:00`) })
  onTestFinished(() => {
    vi.useRealTimers()
  })
  const startedAt = Date.now()

  localStorage.clear()
  const session = isLoggedIn ? { token: 'A', userinfo: { userId: 1 } } : {}
  for (const [key, value] of Object.entries({ ...session, ...storedValues })) {
    localStorage.setItem(key, JSON.stringify(value))
  }

  const nativeResults: Record<string, unknown> = {
    appVersion: { name: '4.4.478', code: 578 },
    launchArguments,
    clearLaunchArguments() {
      nativeResults.launchArguments = ''
    },
    pushClientId: PUSH_CLIENT_ID,
    keptToken: sessionBackup,
    systemInfo: { model: 'M', system: os === 'ios' ? 'iOS 17' : 'Android 13', statusBarHeight: 24 },
  }
  const native = stubNativeBridge({ os, results: nativeResults })
  const server = stubServer(responseData, responseCodes)

  const { startApp } = await import('@/app/start')
  const navigation = await import('@/navigation')
  const { splashScreen } = await import('@/platform/splash')
  startApp()
  await vi.dynamicImportSettled()

  const advanceTime = (ms: number) => vi.advanceTimersByTimeAsync(ms)
  return {
    native,
    ...server,
    navigation,
    splashScreen,
    /** Lets this time pass on the fake clock. */
    advanceTime,
    /** Lets time pass until this long after the start of the app. */
    advanceTimeTo: (msAfterStart: number) => advanceTime(startedAt + msAfterStart - Date.now()),
    /** Lets everything happen that doesn't wait for a timer, such as responses of the server and navigation. */
    settle: () => advanceTime(0),
    waitUntilStarted: () => advanceTime(START_DURATION_MS),
    /** Returns the paths of the open pages, from the bottom to the top. */
    getPages: () => navigation.getOpenPages().map(({ path }) => path),
    isCircleTabVisible: () => !navigation.tabBar.items[navigation.CIRCLE_TAB_INDEX].isHidden,
    /** Simulates that the user switches to another app and back. */
    leaveAndReturn() {
      native.sendEvent('appHide')
      native.sendEvent('appShow')
    },
  }
}

/** The message with which the simulated server rejects a request. */
export const getRejectionMessage = (code: number) => `拒绝 ${code}`

function stubServer(responseData: Record<string, unknown>, responseCodes: Record<string, number>) {
  const requests: Array<{ url: string; fields: URLSearchParams }> = []
  vi.stubGlobal('fetch', async (url: string, { body }: { body: string }) => {
    requests.push({ url, fields: new URLSearchParams(body) })
    const code = findByUrl(responseCodes, url) ?? 0
    const data = findByUrl(responseData, url) ?? null
    return Response.json({ code, msg: code === 0 ? '' : getRejectionMessage(code), data })
  })
  return {
    /** Returns the fields of each request to one endpoint, so the length is the number of requests. */
    getSentFields: (endpoint: string) =>
      requests.filter(({ url }) => url.endsWith(endpoint)).map(({ fields }) => fields),
  }
}

/** Returns the value whose key is the end of the URL. */
function findByUrl<T>(valuesByPathEnd: Record<string, T>, url: string): T | undefined {
  const matchingKey = Object.keys(valuesByPathEnd).find((pathEnd) => url.endsWith(pathEnd))
  return matchingKey === undefined ? undefined : valuesByPathEnd[matchingKey]
}
