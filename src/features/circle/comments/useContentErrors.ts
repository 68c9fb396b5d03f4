/** How the pages of posts and comments react when the post, a comment or a reply has been deleted or hidden. */

import { watch, type Ref } from 'vue'
import { RequestError } from '@/apis/http'
import { CIRCLE_ERROR } from '@/apis/records/circle'
import { usePageTimeout } from '@/composables'
import { back, getPageBelow, relaunch, usePage } from '@/navigation'
import { MESSAGE_READING_MS } from '@/platform/feedback'
import { CIRCLE_PAGE, POST_PAGE } from '@/services/posts/post'

/** What the page shows: a post with a list of its comments, or a comment with a list of its replies. */
export type ContentPage = 'post' | 'comment'

/** `openCircle` opens the first page of the learning circle, the app's community. */
type ErrorAction = 'openCircle' | 'leavePage' | 'leavePageAndPost' | 'reloadList'

const ACTION_BY_ERROR_CODE: Record<ContentPage, Partial<Record<number, ErrorAction>>> = {
  post: {
    [CIRCLE_ERROR.NOT_FOUND]: 'openCircle',
    [CIRCLE_ERROR.POST_GONE]: 'leavePage',
    [CIRCLE_ERROR.COMMENT_GONE]: 'reloadList',
  },
  comment: {
    [CIRCLE_ERROR.NOT_FOUND]: 'openCircle',
    [CIRCLE_ERROR.POST_GONE]: 'leavePageAndPost',
    [CIRCLE_ERROR.COMMENT_GONE]: 'leavePage',
    [CIRCLE_ERROR.REPLY_GONE]: 'reloadList',
  },
}

interface ReloadableList {
  error: Readonly<Ref<RequestError | undefined>>
  reload(): unknown
}

/**
 * Leaves the page if its post or comment is gone, and reloads the list if one of its rows is gone. Errors of the list's
 * own requests are handled automatically. Wrap all other requests:
 *
 *     const contentErrors = useContentErrors('post', comments)
 *     await contentErrors.leaveOrReloadIfGone(setPostLiked(post, true))
 *
 * The wrapped request still rejects, so the code after it only runs if the request has succeeded.
 */
export function useContentErrors(contentPage: ContentPage, list: ReloadableList) {
  const page = usePage()
  const runLater = usePageTimeout()

  const actions: Record<ErrorAction, () => unknown> = {
    openCircle: () => relaunch(CIRCLE_PAGE),
    leavePage: () => back(),
    leavePageAndPost() {
      // If the user came from a message, the page below isn't the post's, and stays open.
      const isPostBelow = getPageBelow(page)?.path === POST_PAGE
      const pagesToClose = isPostBelow ? 2 : 1
      return back(pagesToClose)
    },
    reloadList: () => list.reload(),
  }
  const runAfterMessage = (action: ErrorAction) => runLater(MESSAGE_READING_MS, actions[action])

  function getAction(error: unknown): ErrorAction | undefined {
    if (!(error instanceof RequestError)) return undefined
    return ACTION_BY_ERROR_CODE[contentPage][Number(error.code)]
  }

  watch(list.error, (error) => {
    const action = getAction(error)
    // The reloaded list could fail with the same error, and would then reload again and again.
    if (action && action !== 'reloadList') runAfterMessage(action)
  })

  /**
   * Leaves the page or reloads the list, if the error calls for it. Only for errors that the caller has caught itself.
   */
  function handleError(error: unknown) {
    const action = getAction(error)
    if (action) runAfterMessage(action)
  }

  return {
    handleError,
    leaveOrReloadIfGone: <T>(request: Promise<T>) => withErrorHandler(request, handleError),
    /** Reloads the list after any error. For requests after whose failure the list may be out of date. */
    reloadIfFailed: <T>(request: Promise<T>) => withErrorHandler(request, () => runAfterMessage('reloadList')),
  }
}

/** Calls `onError` if the request fails, and then rejects with the same error. */
async function withErrorHandler<T>(request: Promise<T>, onError: (error: unknown) => void): Promise<T> {
  try {
    return await request
  } catch (error) {
    onError(error)
    throw error
  }
}
