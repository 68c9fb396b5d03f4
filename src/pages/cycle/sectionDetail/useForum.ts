import { computed, shallowRef, watch, watchEffect } from 'vue'
import { attentionForum, getForumPostsList } from '@/apis/circle'
import { isRejection, RequestError } from '@/apis/http'
import { CIRCLE_ERROR } from '@/apis/records/circle'
import { usePosts } from '@/components/posts/usePosts'
import { useAction, usePageTimeout, onLogin } from '@/composables'
import { READING_MS } from '@/features/circle/comments/useContentErrors'
import { back, relaunch, setTitle, usePage } from '@/navigation'
import { CIRCLE_PAGE } from '@/services/posts/post'
import { requireLoginAndPhone } from '@/store/gate'
import { colorRGBtoHex } from '@/utils/numbers'

/**
 * Red, green and blue of the title bar until the forum's own color is known. The buttons in the title bar are white, so
 * the bar can't be white too.
 */
const DEFAULT_COLOR = '16,157,201'

/** The `isAttention` in the request to follow or unfollow a forum. */
const FOLLOW_ACTION = { FOLLOW: 1, UNFOLLOW: 2 }

/** The forum that the page shows, and its posts. */
export function useForum() {
  const page = usePage()
  const runLater = usePageTimeout()
  const forumId = Number(page.query.id) || 0
  const posts = usePosts((request) => getForumPostsList({ forumId, ...request }))
  // For guests, the server leaves out what depends on the user: likes, follows and moderators' rights.
  onLogin(() => posts.reload())

  const forum = posts.forum
  const color = computed(() => colorRGBtoHex(`rgb(${forum.value?.backgroundColor || DEFAULT_COLOR})`))
  watchEffect(() => {
    setTitle(forum.value?.forumName ?? '', page)
    page.options.navigationBarBackgroundColor = color.value
  })

  watch(posts.error, (error) => {
    const isForumGone = isRejection(error) && error.code !== CIRCLE_ERROR.FEED_FAILED
    if (isForumGone && !forum.value) runLater(READING_MS, () => back())
  })

  const isFollowing = shallowRef(false)
  watch(forum, (newForum) => {
    isFollowing.value = Boolean(newForum?.isAttention)
  })

  const toggleFollowing = useAction(async () => {
    if (!requireLoginAndPhone()) return
    const willFollow = !isFollowing.value
    try {
      await attentionForum({ forumId, isAttention: willFollow ? FOLLOW_ACTION.FOLLOW : FOLLOW_ACTION.UNFOLLOW })
    } catch (error) {
      const isForumGone = error instanceof RequestError && error.code === CIRCLE_ERROR.NOT_FOUND
      if (isForumGone) runLater(READING_MS, () => relaunch(CIRCLE_PAGE))
      throw error
    }
    isFollowing.value = willFollow
    // A request that is still running was sent before the change. Its response would undo the change on the screen.
    if (posts.isFetching.value) void posts.reload()
  })

  return { forumId, forum, posts, color, isFollowing, toggleFollowing }
}
