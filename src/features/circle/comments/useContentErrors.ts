import { watch, type Ref } from 'vue'
import { RequestError } from '@/apis/http'
import { CIRCLE_ERROR } from '@/apis/records/circle'
import { usePageTimeout } from '@/composables'
import { back, getPageBelow, relaunch, usePage } from '@/navigation'
import { CIRCLE_PAGE, POST_PAGE } from '@/services/posts/post'

/** `post` shows a post with its comments, `replies` shows a comment with its replies. */
export type ContentPage = 'post' | 'replies'
type Reaction = 'openCircle' | 'leavePage' | 'leavePost' | 'reloadList'

/** What a page does when the server says that something no longer exists. */
const REACTIONS: Record<ContentPage, Partial<Record<number, Reaction>>> = {
  post: {
    [CIRCLE_ERROR.NOT_FOUND]: 'openCircle',
    [CIRCLE_ERROR.POST_GONE]: 'leavePage',
    [CIRCLE_ERROR.COMMENT_GONE]: 'reloadList',
  },
  replies: {
    [CIRCLE_ERROR.NOT_FOUND]: 'openCircle',
    [CIRCLE_ERROR.POST_GONE]: 'leavePost',
    [CIRCLE_ERROR.COMMENT_GONE]: 'leavePage',
    [CIRCLE_ERROR.REPLY_GONE]: 'reloadList',
  },
}

/** The page reacts after this time, so that the user can read the server's message. */
export const READING_MS = 1500

interface ListState {
  error: Readonly<Ref<RequestError | undefined>>
  reload(): unknown
}

/**
 * Leaves the page when its post or comment no longer exists, and reloads the list when one of its rows doesn't. The
 * errors of the list itself are watched. All other requests have to be wrapped:
 *
 *     const { withPageErrors } = useContentErrors('post', comments)
 *     await withPageErrors(setPostLiked(post, true))
 */
export function useContentErrors(contentPage: ContentPage, list: ListState) {
  const page = usePage()
  const runLater = usePageTimeout()
  const reactions: Record<Reaction, () => unknown> = {
    openCircle: () => relaunch(CIRCLE_PAGE),
    leavePage: () => back(),
    // If the user came from a message, the page below isn't that of the post.
    leavePost: () => back(getPageBelow(page)?.path === POST_PAGE ? 2 : 1),
    reloadList: () => list.reload(),
  }

  const getReaction = (error: unknown) =>
    error instanceof RequestError ? REACTIONS[contentPage][Number(error.code)] : undefined

  function handleRowError(error: unknown) {
    const reaction = getReaction(error)
    if (reaction) runLater(READING_MS, reactions[reaction])
  }
  function handlePageError(error: unknown) {
    // These requests don't concern a single row. And if the list itself failed like this, it would reload again and
    // again.
    if (getReaction(error) !== 'reloadList') handleRowError(error)
  }
  watch(list.error, handlePageError)

  // Each `with…` function returns the request's own promise, so the caller sees the error too.
  return {
    /** For requests about the post or comment that the page shows. */
    withPageErrors: <T>(request: Promise<T>) => withErrorHandler(request, handlePageError),
    /** For requests about a row of the list. */
    withRowErrors: <T>(request: Promise<T>) => withErrorHandler(request, handleRowError),
    /** Reacts to an error that the caller has caught, as `withRowErrors` does. */
    handleRowError,
    /** For requests after whose failure the list may be out of date, whatever the error. */
    withReloadOnError: <T>(request: Promise<T>) =>
      withErrorHandler(request, () => runLater(READING_MS, reactions.reloadList)),
  }
}
export type ContentErrors = ReturnType<typeof useContentErrors>

/** Runs `onError` if the request fails. The returned promise settles like the request. */
async function withErrorHandler<T>(request: Promise<T>, onError: (error: unknown) => void): Promise<T> {
  try {
    return await request
  } catch (error) {
    onError(error)
    throw error
  }
}
