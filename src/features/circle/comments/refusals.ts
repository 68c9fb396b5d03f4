import { watch, type Ref } from 'vue'
import { RequestError } from '@/apis/http'
import { useLater } from '@/habits'
import { back, pageBelow, relaunch, usePage } from '@/navigation'
import { CIRCLE_CODE, CIRCLE_PAGE, POST_PAGE } from '@/services/posts/post'

export type Place = 'post' | 'replies'
type Reaction = 'circle' | 'back' | 'pastPost' | 'reload'

/** Where a member is led when what they look at is gone. */
const REACTIONS: Record<Place, Partial<Record<number, Reaction>>> = {
  post: {
    [CIRCLE_CODE.GONE_FOR_GOOD]: 'circle',
    [CIRCLE_CODE.POST_GONE]: 'back',
    [CIRCLE_CODE.COMMENT_GONE]: 'reload',
  },
  replies: {
    [CIRCLE_CODE.GONE_FOR_GOOD]: 'circle',
    [CIRCLE_CODE.POST_GONE]: 'pastPost',
    [CIRCLE_CODE.COMMENT_GONE]: 'back',
    [CIRCLE_CODE.REPLY_GONE]: 'reload',
  },
}

/** Time to read the server's words. */
export const READING_MS = 1500

interface Rows {
  failure: Readonly<Ref<RequestError | undefined>>
  reload(): unknown
}

/** How the page of a post or of a comment answers refusals, those of its own list included. */
export function useRefusals(place: Place, list: Rows) {
  const page = usePage()
  const later = useLater()
  const runs: Record<Reaction, () => unknown> = {
    circle: () => relaunch(CIRCLE_PAGE),
    back: () => back(),
    // A message leads here without the post's own page.
    pastPost: () => back(pageBelow(page)?.path === POST_PAGE ? 2 : 1),
    reload: () => list.reload(),
  }

  function react(error: unknown, mayReload: boolean) {
    const reaction = error instanceof RequestError ? REACTIONS[place][Number(error.code)] : undefined
    if (reaction && (mayReload || reaction !== 'reload')) later(READING_MS, runs[reaction])
  }
  watch(list.failure, (error) => react(error, false))

  const failing =
    (run: (error: unknown) => void) =>
    <T>(call: Promise<T>): Promise<T> =>
      call.catch((error: unknown) => {
        run(error)
        throw error
      })

  return {
    /** For a call about the page's own subject. */
    ofPage: failing((error) => react(error, false)),
    /** For a call about a row, which may be gone while the page is not. */
    ofRow: failing((error) => react(error, true)),
    /** The same for a failure that its caller has caught. */
    toldOfRow: (error: unknown) => react(error, true),
    /** For a call after whose failure nobody knows how things stand. */
    orReload: failing(() => later(READING_MS, runs.reload)),
  }
}
export type Refusals = ReturnType<typeof useRefusals>
