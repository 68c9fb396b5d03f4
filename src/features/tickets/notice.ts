import { showDialog } from '@/platform/feedback'

export const showNotice = (text: string) => showDialog({ title: '温馨提示', text, confirmText: '知道了' })
