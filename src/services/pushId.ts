import { saveMemberCid as sendMemberCid } from '@/apis/start'
import { getPushClientId } from '@/platform/push'
import { isLoggedIn } from '@/store/session'

/**
 * Tells the server the id by which push messages reach this phone. Without an `id`, it
 * is requested from the push service.
 */
export async function saveMemberCid(id?: string): Promise<void> {
  if (!isLoggedIn()) return
  const userCid = id ?? (await getPushClientId().catch(() => ''))
  if (userCid) await sendMemberCid({ userCid }).catch(() => undefined)
}
