/**
 * Replays on Android can record their errors and send them to the server. These diagnostics are only on in one version
 * of the app. In all others, none of their code is loaded.
 */

import { config } from '@/config'
import { isAndroid } from '@/platform/system'

const DIAGNOSTICS_VERSION = '4.4.425'
const isLiveReplayDiagnosticsEnabled = () => config.unifiedVersion === DIAGNOSTICS_VERSION
const areDiagnosticsOn = () => isLiveReplayDiagnosticsEnabled() && isAndroid()

/**
 * Resolves with a function that creates a recorder, or with `undefined` if the diagnostics are off or can't be loaded.
 */
export async function loadRecorder() {
  if (!areDiagnosticsOn()) return undefined
  try {
    const { prepareRecorder } = await import('./recorder')
    return await prepareRecorder()
  } catch {
    return undefined
  }
}

/** Sends the records that are still stored on the phone. Call this whenever the user returns to the app. */
export async function resumeDiagnostics() {
  if (!areDiagnosticsOn()) return
  try {
    const { resumeLiveReplayDiagnosticUploads } = await import('./queue')
    resumeLiveReplayDiagnosticUploads()
  } catch {
    // The user must not notice errors of the diagnostics.
  }
}
