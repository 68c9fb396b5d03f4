import { reactive, shallowReactive } from 'vue'

/** Toasts, dialogs, action sheets and covers: callers queue them here, the shell draws them. */

export type ToastIcon = 'success' | 'error'
interface Toast {
  text: string
  duration: number
  icon?: ToastIcon
  key: number
}

export interface DialogOptions {
  title?: string
  text?: string
  confirmText?: string
  cancelText?: string
  confirmColor?: string
  /** Without it there is just the one button. */
  showCancel?: boolean
  /** The cancel button is drawn as the main one. */
  prefersCancel?: boolean
  /** A field under the text; its value comes with the answer. */
  input?: { placeholder: string; value?: string }
  /** Once this settles nobody needs the answer any more, and the dialog goes as if cancelled. */
  until?: Promise<unknown>
}
interface DialogAnswer {
  confirmed: boolean
  value: string
}
interface Dialog extends DialogOptions {
  key: number
  settle(answer: DialogAnswer): void
}

interface ActionSheet {
  key: number
  items: string[]
  title?: string
  settle(index: number): void
}

/** A cover belongs to a page (its key) and ends with it; a cover without an owner belongs to the whole app. */
interface Cover {
  key: number
  text: string
  owner?: number
}

export const feedback = reactive({
  toast: undefined as Toast | undefined,
  dialogs: shallowReactive<Dialog[]>([]),
  sheets: shallowReactive<ActionSheet[]>([]),
  covers: shallowReactive<Cover[]>([]),
  /** The server keeps a tap waiting. */
  waiting: false,
})

let last = 0
const drop = <T extends { key: number }>(list: T[], key: number) => {
  const at = list.findIndex((item) => item.key === key)
  if (at >= 0) list.splice(at, 1)
}

/** A whole sentence stays until it is read. */
const readingTime = (text: string) => Math.max(1500, text.length * 120)

let toastTimer: ReturnType<typeof setTimeout> | undefined
export function toast(text: string, duration = readingTime(text), icon?: ToastIcon) {
  if (!text) return
  clearTimeout(toastTimer)
  feedback.toast = { text, duration, icon, key: ++last }
  toastTimer = setTimeout(() => {
    feedback.toast = undefined
  }, duration)
}

export function dialog(options: DialogOptions): Promise<DialogAnswer> {
  return new Promise((done) => {
    const key = ++last
    const settle = (answer: DialogAnswer) => {
      drop(feedback.dialogs, key)
      done(answer)
    }
    feedback.dialogs.push({ key, ...options, settle })
    void options.until?.then(() => settle({ confirmed: false, value: '' }))
  })
}

/** The app's confirm dialog: always two buttons, true when the member confirms. */
export async function showModal(options: {
  texts: string
  title?: string
  confirmText?: string
  cancelText?: string
}): Promise<boolean> {
  const { texts, title = '提示', confirmText = '确定', cancelText = '取消' } = options
  return (await dialog({ title, text: texts, confirmText, cancelText, showCancel: true })).confirmed
}

/** Answers the chosen item's index, or -1. */
export function actionSheet(items: string[], title?: string): Promise<number> {
  return new Promise((done) => {
    const key = ++last
    feedback.sheets.push({
      key,
      items,
      title,
      settle(index) {
        drop(feedback.sheets, key)
        done(index)
      },
    })
  })
}

/** The back key answers the dialog or sheet on top like its cancel button; says whether there was one. */
export function dismiss(): boolean {
  const [dialog] = feedback.dialogs
  const [sheet] = feedback.sheets
  if (dialog) dialog.settle({ confirmed: false, value: '' })
  else sheet?.settle(-1)
  return Boolean(dialog ?? sheet)
}

/** Covers the screen until the returned function is called. Calling it twice does no harm. */
export function cover(text = '加载中', owner?: number): () => void {
  const key = ++last
  feedback.covers.push({ key, text, owner })
  return () => drop(feedback.covers, key)
}

export function dropCovers(owner: number) {
  for (const { key } of feedback.covers.filter((one) => one.owner === owner)) drop(feedback.covers, key)
}
