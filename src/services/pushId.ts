import { sendMemberCid } from '@/apis/start'
import { getPushClientId } from '@/platform/push'
import { isLoggedIn } from '@/store/session'

/** Tells the server the id (`userCid`) by which push messages reach this phone. Never rejects. */
export async function saveMemberCid(): Promise<void> {
  if (!isLoggedIn()) return
  const userCid = await getPushClientId().catch(() => '')
  if (userCid) await sendMemberCid({ userCid }).catch(() => undefined)
}
