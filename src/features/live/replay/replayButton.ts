import { isHarmonyShell } from '@/utils/harmony'

/** Whether the page of a course shows the button that opens its recordings. In a browser, there is no such button. */
export function shouldShowLiveReplayEntry(
  recordings: unknown,
  { isPhoneApp = false, userAgent }: { isPhoneApp?: boolean; userAgent?: string } = {},
): boolean {
  const hasRecordings = Array.isArray(recordings) && recordings.length > 0
  const isInApp = isPhoneApp || isHarmonyShell(userAgent)
  return hasRecordings && isInApp
}
