import { toast } from '@/platform/feedback'
import { canShareToWechat } from '@/platform/share'

/**
 * Returns whether the user can share to WeChat, and tells them if WeChat isn't installed. A
 * phone that can't tell counts as yes.
 */
export async function requireWechat(): Promise<boolean> {
  const canShare = await canShareToWechat().catch(() => true)
  if (!canShare) toast('请先安装微信')
  return canShare
}
