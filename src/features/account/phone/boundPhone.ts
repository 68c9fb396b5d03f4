import { settings } from '@/apis/account'
import { isRefusal } from '@/apis/http'

/** The number that the server has for the member. It refuses members without one. */
export async function boundPhone(): Promise<string> {
  try {
    return (await settings(undefined, { ignoreToast: true }))?.telephone ?? ''
  } catch (error) {
    if (isRefusal(error)) return ''
    throw error
  }
}
