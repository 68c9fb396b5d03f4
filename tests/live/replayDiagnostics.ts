import { afterEach, beforeEach, vi } from 'vitest'
import type { LiveReplayDiagnosticEvent } from '@/features/live/diagnostics/recordStorage'

/** The only version of the app in which the diagnostics are on. */
const DIAGNOSTICS_VERSION = '4.4.425'
const STORAGE_KEY = 'android_live_replay_diagnostics'

type NetworkListener = (isConnected: boolean) => void

/**
 * Before each test of the file, simulates an Android phone with an app that records diagnostics. The modules are loaded anew for
 * each test, because they keep records in memory. So import them inside the test.
 */
export function enableDiagnostics() {
  let networkListener: NetworkListener | undefined

  beforeEach(() => {
    vi.resetModules()
    vi.useFakeTimers()
    vi.stubEnv('VITE_UNIFIED_VERSION', DIAGNOSTICS_VERSION)
    vi.stubGlobal('velmoraBridge', {
      os: 'android',
      call: async (name: string) => (name === 'systemInfo' ? { brand: 'Samsung', system: 'Android 13' } : '4g'),
      on(event: string, listener: NetworkListener) {
        if (event === 'network') networkListener = listener
        return () => {}
      },
    })
    localStorage.clear()
  })
  afterEach(() => {
    vi.useRealTimers()
    vi.unstubAllEnvs()
  })

  return { reconnectNetwork: () => networkListener!(true) }
}

export const readStoredRecords = (): LiveReplayDiagnosticEvent[] => JSON.parse(readStoredText() ?? '[]')
export const readStoredText = () => localStorage.getItem(STORAGE_KEY)
export const storeRecords = (records: unknown[]) => localStorage.setItem(STORAGE_KEY, JSON.stringify(records))
