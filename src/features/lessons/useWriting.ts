import { RequestError } from '@/apis/http'
import { writeHomeworkBlacklistCheck } from '@/apis/member'
import { useAction } from '@/habits'
import { dialog, toast } from '@/platform/feedback'
import { storage } from '@/platform/storage'
import { passGate } from '@/store/gate'

/** The one way to the page where members write, whichever bar they come from. */
export function useWriting({
  title,
  open,
  black = () => false,
}: {
  /** What that page will be called. */
  title: string
  open: () => unknown
  /** The lesson's own record bars the member. */
  black?: () => unknown
}) {
  return useAction(async () => {
    storage.set('messageTitle', title)
    if (!passGate()) return
    if (black() || (await isBarred())) {
      await dialog({
        title: '温馨提示',
        text: '您已被管理员拉黑, 无法进行留言, 如需申诉请联系助教或客服',
        confirmText: '知道了',
      })
    } else await open()
  })
}

async function isBarred(): Promise<boolean> {
  try {
    return Boolean(await writeHomeworkBlacklistCheck())
  } catch (error) {
    // The check keeps the server's words to itself; here the member waits for them.
    if (error instanceof RequestError && error.told) toast(error.msg)
    throw error
  }
}
