import { config } from '@/config'
import { isAndroid } from '@/platform/system'

/**
 * Replays on Android can record their errors and send them to the server. That is switched on by the app's version. As long
 * as it is off, none of the code for it is loaded.
 */

const isLiveReplayDiagnosticsEnabled = () => config.unifiedVersion === '4.4.425'
const isOn = () => isLiveReplayDiagnosticsEnabled() && isAndroid()

/** Resolves with a function that creates a recorder, or with nothing if the diagnostics are off or can't be loaded. */
export async function loadRecorder() {
  if (!isOn()) return undefined
  try {
    const { prepareRecorder } = await import('./recorder')
    return await prepareRecorder()
  } catch {
    return undefined
  }
}

/** Sends the records that are still on the phone. */
export async function resumeDiagnostics() {
  if (!isOn()) return
  try {
    const { resumeLiveReplayDiagnosticUploads } = await import('./queue')
    resumeLiveReplayDiagnosticUploads()
  } catch {
    // The user must not notice errors of the diagnostics.
  }
}
