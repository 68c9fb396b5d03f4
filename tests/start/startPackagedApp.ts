import { vi } from 'vitest'

export interface StartOptions {
  os?: 'android' | 'ios'
  /** By default, the user with the token "A" is logged in. */
  isLoggedIn?: boolean
  /** The link with which another app has opened this one, or the result of a payment. */
  launchArguments?: string
  /** The backup of the login on the phone. */
  sessionBackup?: string
  localStorage?: Record<string, unknown>
  /** The data of the server's responses, by the end of the endpoint's path. Tests can change it while the app runs. */
  responseData?: Record<string, unknown>
  /** The codes of the server's responses, by the end of the endpoint's path. Tests can change them while the app runs. */
  responseCodes?: Record<string, number>
}

/** The day on which the app is started. */
export const START_DATE = new Date(2025, 4, 6, 9)

/**
 * Starts the whole app in a simulated phone with fake timers. Each call loads all modules again, as a new start does, so import
 * the app's modules after it with `await import(…)`. If the server rejects a request, its message is "拒绝" and the code.
 */
export async function startPackagedApp(options: StartOptions = {}) {
  const { os = 'android', isLoggedIn = true, launchArguments = '', sessionBackup = '' } = options
  vi.resetModules()
  vi.useFakeTimers({ now: START_DATE })
  localStorage.clear()
  const storedValues = { ...(isLoggedIn && { token: 'A', userinfo: { userId: 1 } }), ...options.localStorage }
  for (const [key, value] of Object.entries(storedValues)) localStorage.setItem(key, JSON.stringify(value))

  const phone = stubPhone(os, {
    appVersion: { name: '4.4.478', code: 578 },
    launchArguments,
    pushClientId: 'cid',
    keptToken: sessionBackup,
    systemInfo: { model: 'M', system: 'Android 13', statusBarHeight: 24 },
  })
  const server = stubServer(options.responseData, options.responseCodes)

  const [{ startApp }, navigation, { splashScreen }, { watchAppState }, { connectRequestLayer }] = await Promise.all([
    import('@/app/start'),
    import('@/navigation'),
    import('@/platform/splash'),
    import('@/platform/appState'),
    import('@/app/appWideCodes'),
  ])
  connectRequestLayer()
  watchAppState()
  startApp()
  await vi.dynamicImportSettled()

  return {
    ...phone,
    ...server,
    navigation,
    splashScreen,
    /** Lets this time pass, and returns the paths of the open pages from the bottom to the top. */
    async getPagesAfter(ms: number): Promise<string[]> {
      await vi.advanceTimersByTimeAsync(ms)
      return navigation.getOpenPages().map(({ path }) => path)
    },
    /** Simulates that the user switches to another app and back. */
    leaveAndReturn() {
      phone.sendPhoneEvent('appHide')
      phone.sendPhoneEvent('appShow')
    },
  }
}

/** `results` are what the phone's functions return. */
function stubPhone(os: string, results: Record<string, unknown>) {
  const listeners: Record<string, (detail: unknown) => void> = {}
  const calls: Array<{ name: string; argument: unknown }> = []
  vi.stubGlobal('velmoraBridge', {
    os,
    async call(name: string, argument: unknown) {
      calls.push({ name, argument })
      if (name === 'clearLaunchArguments') results.launchArguments = ''
      return results[name]
    },
    on(name: string, listener: (detail: unknown) => void) {
      listeners[name] = listener
      return () => {}
    },
  })
  return {
    /** Returns the arguments of all calls of one of the phone's functions. */
    getPhoneCalls: (name: string) => calls.filter((call) => call.name === name).map(({ argument }) => argument),
    sendPhoneEvent: (name: string, detail?: unknown) => listeners[name](detail),
  }
}

function stubServer(responseData: Record<string, unknown> = {}, responseCodes: Record<string, number> = {}) {
  const requests: Array<{ url: string; fields: URLSearchParams }> = []
  const findByPath = <T>(values: Record<string, T>, url: string): T | undefined =>
    Object.entries(values).find(([pathEnd]) => url.endsWith(pathEnd))?.[1]
  vi.stubGlobal(
    'fetch',
    vi.fn(async (url: string, { body }: { body: string }) => {
      requests.push({ url, fields: new URLSearchParams(body) })
      const code = findByPath(responseCodes, url) ?? 0
      const data = findByPath(responseData, url) ?? null
      return Response.json({ code, msg: code ? `拒绝 ${code}` : '', data })
    }),
  )
  return {
    /** Returns the fields of all requests to one endpoint. */
    getRequests: (endpoint: string) => requests.filter(({ url }) => url.endsWith(endpoint)).map(({ fields }) => fields),
  }
}
