import { computed, shallowRef, watch, watchEffect } from 'vue'
import { sendFollowRequest, getForumPostsList } from '@/apis/circle'
import { isRejection, RequestError } from '@/apis/http'
import { CIRCLE_ERROR, OPERATION } from '@/apis/records/circle'
import { usePosts } from '@/components/posts/usePosts'
import { onLogin, useAction, usePageTimeout } from '@/composables'
import { replaceRunningRequest } from '@/features/circle/replaceRunningRequest'
import { back, relaunch, setTitle, usePage } from '@/navigation'
import { MESSAGE_READING_MS } from '@/platform/feedback'
import { CIRCLE_PAGE } from '@/services/posts/post'
import { requireLoginAndPhoneNumber } from '@/store/gate'
import { rgbToHex } from '@/utils/numbers'

/**
 * Red, green and blue of the title bar until the forum's own color is known. The buttons in the title bar are white, so
 * the bar can't be white too.
 */
const DEFAULT_COLOR = '16,157,201'

/** The forum that the page shows, and its posts. */
export function useForum() {
  const page = usePage()
  const runLater = usePageTimeout()
  const forumId = Number(page.query.id) || 0
  const posts = usePosts((pageRequest) => getForumPostsList({ forumId, ...pageRequest }))
  // What was loaded for a guest lacks the user's likes, follows and rights as a moderator.
  onLogin(() => posts.reload())

  const forum = posts.forum
  const color = computed(() => rgbToHex(`rgb(${forum.value?.backgroundColor || DEFAULT_COLOR})`))
  watchEffect(() => {
    setTitle(forum.value?.forumName ?? '', page)
    page.options.navigationBarBackgroundColor = color.value
  })

  watch(posts.error, (error) => {
    const hasNothingToShow = forum.value === undefined
    // After `FEED_FAILED` or a network error, the user can try again. Any other rejection is final.
    const isForumRefused = isRejection(error) && error.code !== CIRCLE_ERROR.FEED_FAILED
    if (hasNothingToShow && isForumRefused) runLater(MESSAGE_READING_MS, () => back())
  })

  /**
   * Whether the user follows the forum. Not computed, because `toggleFollowing` changes it before the forum is loaded
   * again.
   */
  const isFollowing = shallowRef(false)
  watch(forum, (newForum) => {
    isFollowing.value = Boolean(newForum?.isAttention)
  })

  const toggleFollowing = useAction(async () => {
    if (!requireLoginAndPhoneNumber()) return
    const shouldFollow = !isFollowing.value
    try {
      // In responses, `isAttention` is a flag. Here, it is one of `OPERATION`.
      await sendFollowRequest({ forumId, isAttention: shouldFollow ? OPERATION.DO : OPERATION.UNDO })
    } catch (error) {
      // The forum was deleted while the user was looking at it.
      const isForumDeleted = error instanceof RequestError && error.code === CIRCLE_ERROR.NOT_FOUND
      if (isForumDeleted) runLater(MESSAGE_READING_MS, () => relaunch(CIRCLE_PAGE))
      throw error // `useAction` shows the message.
    }
    isFollowing.value = shouldFollow
    replaceRunningRequest(posts) // Its response would bring back the old state of the button.
  })

  return { forumId, forum, posts, color, isFollowing, toggleFollowing }
}
