import { useAction } from '@/habits'
import { storage } from '@/platform/storage'
import { passBlacklist } from '@/services/posts/blacklist'
import { passGate, passLogin } from '@/store/gate'

/** The one way to the page where members write, whichever bar they come from. */
export function useWriting({
  title,
  open,
  withoutPhone = false,
  black = () => false,
}: {
  /** What that page will be called. */
  title: string
  open: () => unknown
  /** A login is enough. */
  withoutPhone?: boolean
  /** The lesson's own record bars the member. */
  black?: () => unknown
}) {
  return useAction(async () => {
    storage.set('messageTitle', title)
    const passed = withoutPhone ? passLogin() : passGate()
    if (passed && (await passBlacklist(black()))) await open()
  })
}
