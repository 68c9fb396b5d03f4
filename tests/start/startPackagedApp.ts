import { onTestFinished, vi } from 'vitest'
import { stubNativeBridge } from '../support/nativeBridge'

export interface StartOptions {
  os?: 'android' | 'ios'
  /** By default, the user with the token "A" is logged in. */
  isLoggedIn?: boolean
  /** The link with which another app has opened this one, or the result of a payment. */
  launchArguments?: string
  /** The backup of the login that the phone keeps outside the web view. */
  sessionBackup?: string
  /** What an earlier start of the app has stored. */
  storedValues?: Record<string, unknown>
  /** The data of the server's responses, by the end of the endpoint's path. Tests can change it while the app runs. */
  responseData?: Record<string, unknown>
  /**
   * The codes of the server's responses, by the end of the endpoint's path. Tests can change them while the app runs.
   */
  responseCodes?: Record<string, number>
}

/** The day on which the app starts, at nine in the morning. */
export const START_DAY = '2025-05-06'
export const PUSH_CLIENT_ID = 'push-client-1'

/** By then the splash screen is gone, and the page of a link or of a push message is open. */
const START_DURATION_MS = 3000

/**
 * Starts the whole app in a simulated phone with fake timers. Each call loads all modules again, as a new start does,
 * so import the app's modules after it with `await import(…)`. If the server rejects a request, its message is "拒绝" and
 * the code.
 */
export async function startPackagedApp(options: StartOptions = {}) {
  const { os, isLoggedIn = true, launchArguments = '', sessionBackup = '' } = options
  vi.resetModules()
  vi.useFakeTimers({ now: new Date(`${START_DAY}T09:00`) })
  onTestFinished(() => {
    vi.useRealTimers()
  })

  localStorage.clear()
  const session = isLoggedIn ? { token: 'A', userinfo: { userId: 1 } } : {}
  for (const [key, value] of Object.entries({ ...session, ...options.storedValues })) {
    localStorage.setItem(key, JSON.stringify(value))
  }

  const results: Record<string, unknown> = {
    appVersion: { name: '4.4.478', code: 578 },
    launchArguments,
    clearLaunchArguments() {
      results.launchArguments = ''
    },
    pushClientId: PUSH_CLIENT_ID,
    keptToken: sessionBackup,
    systemInfo: { model: 'M', system: 'Android 13', statusBarHeight: 24 },
  }
  const native = stubNativeBridge({ os, results })
  const server = stubServer(options.responseData, options.responseCodes)

  const [{ startApp }, navigation, { splashScreen }, { watchAppState }, { connectRequestLayer }] = await Promise.all([
    import('@/app/start'),
    import('@/navigation'),
    import('@/platform/splash'),
    import('@/platform/appState'),
    import('@/app/appWideCodes'),
  ])
  // These steps are the same as in `src/app/main.ts`, which also draws the app.
  connectRequestLayer()
  watchAppState()
  startApp()
  await vi.dynamicImportSettled()

  const advanceTime = (ms: number) => vi.advanceTimersByTimeAsync(ms)
  return {
    native,
    ...server,
    navigation,
    splashScreen,
    /** Lets this time pass on the fake clock. With 0, only what is already due happens. */
    advanceTime,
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

function stubServer(responseData: Record<string, unknown> = {}, responseCodes: Record<string, number> = {}) {
  const requests: Array<{ url: string; fields: URLSearchParams }> = []
  vi.stubGlobal('fetch', async (url: string, { body }: { body: string }) => {
    requests.push({ url, fields: new URLSearchParams(body) })
    const code = findByUrl(responseCodes, url) ?? 0
    const data = findByUrl(responseData, url) ?? null
    return Response.json({ code, msg: code ? `拒绝 ${code}` : '', data })
  })
  return {
    /** Returns the fields of each request to one endpoint. */
    getSentFields: (endpoint: string) =>
      requests.filter(({ url }) => url.endsWith(endpoint)).map(({ fields }) => fields),
  }
}

/** Returns the value of the endpoint with whose path the URL ends. */
function findByUrl<T>(values: Record<string, T>, url: string): T | undefined {
  const endpoint = Object.keys(values).find((pathEnd) => url.endsWith(pathEnd))
  return endpoint === undefined ? undefined : values[endpoint]
}
