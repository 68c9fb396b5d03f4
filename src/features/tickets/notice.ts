import { showDialog } from '@/platform/feedback'

/** Shows a dialog that the user can only confirm. */
export const showNotice = (text: string) => showDialog({ title: '温馨提示', text, confirmText: '知道了' })
