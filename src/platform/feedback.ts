/**
 * Toasts, dialogs, action sheets and loading overlays. The functions change `feedback`, and `FeedbackLayer.vue` in
 * `src/app` shows it.
 */

import { reactive } from 'vue'

/** A toast is shown for at least this long. A page that shows a toast and then closes waits this long first. */
export const MESSAGE_READING_MS = 1500
const READING_MS_PER_CHARACTER = 120

export type ToastIcon = 'success' | 'error'
interface Toast {
  text: string
  icon?: ToastIcon
  key: number
}

export interface DialogOptions {
  title?: string
  text?: string
  confirmText?: string
  cancelText?: string
  confirmColor?: string
  /** If true, there is a cancel button. By default, there is only a confirm button. */
  showCancel?: boolean
  /** If true, the cancel button is emphasized instead of the confirm button. */
  isCancelPrimary?: boolean
  /** Adds a text field. The result contains its text as `value`. */
  input?: { placeholder: string; value?: string }
  /** When this promise resolves, the dialog closes as if the user had canceled. It must not reject. */
  dismissWhen?: Promise<unknown>
}
interface DialogResult {
  confirmed: boolean
  /** The text in the dialog's text field, if it has one. */
  value: string
}
interface Dialog extends DialogOptions {
  key: number
  close(result: DialogResult): void
}

interface ActionSheet {
  key: number
  items: string[]
  title?: string
  /** `index` is -1 if the user canceled. */
  close(index: number): void
}

interface LoadingOverlay {
  key: number
  text: string
  /** The key of the page that it covers. Without it, the overlay covers the whole app. */
  pageKey?: number
}

export const feedback = reactive({
  toast: undefined as Toast | undefined,
  /** Only the first one is on screen. The others follow when it is closed. */
  dialogs: [] as Dialog[],
  /** Only the first one is on screen. An open dialog covers it. */
  actionSheets: [] as ActionSheet[],
  loadingOverlays: [] as LoadingOverlay[],
  /** Whether the server takes long to respond to a tap of the user. `slowRequests.ts` in `src/app` sets this. */
  isWaitingForServer: false,
})

let lastKey = 0
let toastTimer: ReturnType<typeof setTimeout> | undefined

/**
 * Shows a short message, which replaces the previous one. By default, long texts are shown for longer. Does nothing if
 * the text is empty.
 */
export function toast(text: string, durationMs?: number, icon?: ToastIcon) {
  if (!text) return
  const readingTimeMs = Math.max(MESSAGE_READING_MS, text.length * READING_MS_PER_CHARACTER)
  clearTimeout(toastTimer)
  feedback.toast = { text, icon, key: ++lastKey }
  toastTimer = setTimeout(() => {
    feedback.toast = undefined
  }, durationMs ?? readingTimeMs)
}

const CANCELED: DialogResult = { confirmed: false, value: '' }

export function showDialog(options: DialogOptions): Promise<DialogResult> {
  return new Promise((resolve) => {
    const key = ++lastKey
    function close(result: DialogResult) {
      removeByKey(feedback.dialogs, key)
      resolve(result)
    }
    feedback.dialogs.push({ key, ...options, close })
    void options.dismissWhen?.then(() => close(CANCELED))
  })
}

/**
 * Asks the user a question (`texts`) in a dialog with a confirm and a cancel button. Resolves with whether they
 * confirmed. For other dialogs, use `showDialog`.
 */
export async function showModal(options: {
  texts: string
  title?: string
  confirmText?: string
  cancelText?: string
}): Promise<boolean> {
  const { texts, title = '提示', confirmText = '确定', cancelText = '取消' } = options
  const { confirmed } = await showDialog({ title, text: texts, confirmText, cancelText, showCancel: true })
  return confirmed
}

/** Lets the user choose one of the items. Resolves with its index, or -1 if they canceled. */
export function showActionSheet(items: string[], title?: string): Promise<number> {
  return new Promise((resolve) => {
    const key = ++lastKey
    function close(index: number) {
      removeByKey(feedback.actionSheets, key)
      resolve(index)
    }
    feedback.actionSheets.push({ key, items, title, close })
  })
}

/** Cancels the dialog or action sheet on screen, as the back key does. Returns whether there was one. */
export function cancelDialogOrActionSheet(): boolean {
  const [dialog] = feedback.dialogs
  if (dialog) {
    dialog.close(CANCELED)
    return true
  }
  const [actionSheet] = feedback.actionSheets
  actionSheet?.close(-1)
  return actionSheet !== undefined
}

/** Blocks the screen, or one page, until the returned function is called. Calling that twice does no harm. */
export function showLoadingOverlay(text = '加载中', pageKey?: number): () => void {
  const key = ++lastKey
  feedback.loadingOverlays.push({ key, text, pageKey })
  return () => removeByKey(feedback.loadingOverlays, key)
}

/** Removes the loading overlays that cover only this page. Call this when the page closes. */
export function closeLoadingOverlaysOfPage(pageKey: number) {
  const overlays = feedback.loadingOverlays.filter((overlay) => overlay.pageKey === pageKey)
  overlays.forEach(({ key }) => removeByKey(feedback.loadingOverlays, key))
}

function removeByKey<T extends { key: number }>(list: T[], key: number) {
  const index = list.findIndex((item) => item.key === key)
  if (index >= 0) list.splice(index, 1)
}
