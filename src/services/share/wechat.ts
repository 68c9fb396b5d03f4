import { toast } from '@/platform/feedback'
import { canShareToWechat } from '@/platform/share'

/** Without WeChat on the phone nothing can be shared there, and the member hears why. A phone that can't tell is tried. */
export async function passWechat(): Promise<boolean> {
  const there = await canShareToWechat().catch(() => true)
  if (!there) toast('请先安装微信')
  return there
}
