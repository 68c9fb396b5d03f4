import { config } from '@/config'
import { isAndroid } from '@/platform/system'

/** Replays on Android can keep a diary of their faults for the server. While that is off, none of its code is loaded. */

const isLiveReplayDiagnosticsEnabled = () => config.unifiedVersion === '4.4.425'
const isOn = () => isLiveReplayDiagnosticsEnabled() && isAndroid()

/** No failure of the diagnostics may reach the member. */
const doWithout = () => undefined

/** Answers how to make a recorder, or nothing. */
export const loadRecorder = async () =>
  isOn() ? import('./recorder').then(({ prepareRecorder }) => prepareRecorder()).catch(doWithout) : undefined

export async function resumeDiagnostics() {
  if (isOn()) await import('./queue').then((queue) => queue.resumeLiveReplayDiagnosticUploads()).catch(doWithout)
}
