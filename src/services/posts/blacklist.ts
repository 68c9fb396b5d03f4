import { RequestError } from '@/apis/http'
import { writeHomeworkBlacklistCheck } from '@/apis/member'
import { dialog, toast } from '@/platform/feedback'

async function isBarred(): Promise<boolean> {
  try {
    return Boolean(await writeHomeworkBlacklistCheck())
  } catch (error) {
    // The check keeps the server's words to itself; here the member waits for them.
    if (error instanceof RequestError && error.told) toast(error.words)
    throw error
  }
}

/** Whether the member may write; one who may not is told. `known`: a record has said already that they may not. */
export async function passBlacklist(known?: unknown): Promise<boolean> {
  if (!known && !(await isBarred())) return true
  await dialog({
    title: '温馨提示',
    text: '您已被管理员拉黑, 无法进行留言, 如需申诉请联系助教或客服',
    confirmText: '知道了',
  })
  return false
}
