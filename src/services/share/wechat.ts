import { toast } from '@/platform/feedback'
import { canShareToWechat } from '@/platform/share'

/**
 * Returns whether the user can share to WeChat. If WeChat isn't installed, a toast tells the user. If the phone can't
 * say whether WeChat is installed, the result is `true`, and the app tries to share.
 */
export async function requireWechat(): Promise<boolean> {
  const canShare = await canShareToWechat().catch(() => true)
  if (!canShare) toast('请先安装微信')
  return canShare
}
