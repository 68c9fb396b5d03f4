import { dialog } from '@/platform/feedback'

export const notice = (text: string) => dialog({ title: '温馨提示', text, confirmText: '知道了' })
