/** For tests of the diagnostics, which record errors of replays on Android. */

import { afterEach, beforeEach, vi } from 'vitest'
import type { LiveReplayDiagnosticEvent as DiagnosticRecord } from '@/features/live/diagnostics/recordStorage'
import { stubNativeBridge } from '../support/nativeBridge'

/** The only version of the app in which the diagnostics are on. */
const DIAGNOSTICS_VERSION = '4.4.425'
const STORAGE_KEY = 'android_live_replay_diagnostics'

/** What the phone tells the app about itself. */
const SYSTEM_INFO = { brand: 'Samsung', system: 'Android 13' }

/** How the records describe that phone. */
export const PHONE = { brand: 'samsung', androidMajor: 13, network: '4g' }

/**
 * Simulates an Android phone on which the diagnostics are on, before each test. Call this at the top of a test file. It
 * also resets all modules, because those of the diagnostics keep the records in memory. So a test has to load these
 * modules itself, with `await import(…)`.
 */
export function setUpDiagnostics() {
  let bridge: ReturnType<typeof stubNativeBridge>

  beforeEach(() => {
    vi.resetModules()
    vi.useFakeTimers()
    vi.stubEnv('VITE_UNIFIED_VERSION', DIAGNOSTICS_VERSION)
    bridge = stubNativeBridge({ os: 'android', results: { systemInfo: SYSTEM_INFO, networkType: PHONE.network } })
    localStorage.clear()
  })
  afterEach(async () => {
    // Requests that are still running end here, so that they can't add records during the next test.
    await vi.advanceTimersByTimeAsync(0)
    vi.useRealTimers()
    vi.unstubAllEnvs()
  })

  return { reconnectNetwork: () => bridge.sendEvent('network', true) }
}

export const readStoredJson = () => localStorage.getItem(STORAGE_KEY)
export const readStoredRecords = (): DiagnosticRecord[] => JSON.parse(readStoredJson() ?? '[]')
export const storeRecords = (records: unknown[]) => localStorage.setItem(STORAGE_KEY, JSON.stringify(records))
