/*
 * Boots the app's real modules in a test against a simulated phone bridge and a fake server, and
 * returns the handles for steering and observing them. Storage, clock and both globals are
 * prepared before the modules are imported, so module code that runs on import already meets them.
 * Bridge calls and requests are logged as text in two lists, and the app's timers advance through
 * `after`.
 */
import { vi } from 'vitest'

export interface Launch {
  os?: 'android' | 'ios'
  member?: boolean
  link?: string
  /** The login that the engine keeps. */
  keptToken?: string
  records?: Record<string, unknown>
  answers?: Record<string, unknown>
  /** Codes that paths are refused with, by their end; a test may change them while the app runs. */
  codes?: Record<string, number>
}

/** Starts the packaged app on a phone of its own, with every module fresh. */
export async function launchApp(launch: Launch = {}) {
  const { os = 'android', member = true, link = '', records = {}, answers = {}, codes = {} } = launch
  vi.resetModules()
  // Months count from 0, so this is 6 May 2025, 9:00 local time.
  vi.useFakeTimers({ now: new Date(2025, 4, 6, 9) })
  localStorage.clear()
  // `records` is spread last, so it can override the login. For a guest, `member && …` is `false`,
  // which spreads to nothing.
  for (const [key, value] of Object.entries({ ...(member && { token: 'A', userinfo: { userId: 1 } }), ...records }))
    localStorage.setItem(key, JSON.stringify(value))
  const heard: Record<string, (detail: unknown) => void> = {}
  const sent: string[] = []
  const done: string[] = []
  const phone = {
    appVersion: { name: '4.4.478', code: 578 },
    launchArguments: link,
    pushClientId: 'cid',
    keptToken: launch.keptToken ?? '',
    systemInfo: { model: 'M', system: 'Android 13', statusBarHeight: 24 },
  } as Record<string, unknown>
  vi.stubGlobal('velmoraBridge', {
    os,
    async call(name: string, fields: unknown) {
      done.push(`${name} ${JSON.stringify(fields)}`)
      if (name === 'clearLaunchArguments') phone.launchArguments = ''
      return phone[name]
    },
    on(name: string, run: (detail: unknown) => void) {
      heard[name] = run
      return () => {}
    },
  })
  vi.stubGlobal(
    'fetch',
    vi.fn(async (url: string, { body }: { body: string }) => {
      // The first key that the address ends with wins. Without a match, the code is 0 and the data
      // `null`.
      const path = Object.keys(answers).find((end) => url.endsWith(end))
      const code = Object.entries(codes).find(([end]) => url.endsWith(end))?.[1] ?? 0
      sent.push(`${url.split('/').at(-1)} ${body}`)
      // A refusal still has HTTP status 200; only `code` in the body tells it apart.
      return new Response(JSON.stringify({ code, msg: code ? `拒绝 ${code}` : '', data: path ? answers[path] : null }))
    }),
  )
  const [{ startApp }, navigation, { splashScreen }, { watchAppState }, { connectRequestLayer: answerServer }] =
    await Promise.all([
      import('@/app/start'),
      import('@/navigation'),
      import('@/platform/splash'),
      import('@/platform/appState'),
      import('@/app/appWideCodes'),
    ])
  answerServer()
  watchAppState()
  startApp()
  await vi.dynamicImportSettled()
  return {
    sent,
    done,
    navigation,
    splashScreen,
    // Throws if the app has registered no listener for `name`.
    tell: (name: string, detail?: unknown) => heard[name](detail),
    after: async (ms: number) => {
      await vi.advanceTimersByTimeAsync(ms)
      return navigation.getOpenPages().map(({ path }) => path)
    },
    reports: () => sent.filter((one) => one.startsWith('fulfilTask')).length,
  }
}
