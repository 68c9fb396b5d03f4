import { vi } from 'vitest'
import { feedback } from '@/platform/feedback'
import { payingPages } from '@/services/purchase/payingPages'

/** Starts a test with a fake clock, and without anything that earlier tests have left in the app. */
export function resetApp() {
  vi.useFakeTimers()
  localStorage.clear()
  payingPages.clear()
  feedback.toast = undefined
  feedback.dialogs.length = 0
  feedback.loadingOverlays.length = 0
}
