import { CIRCLE_ERROR } from '@/apis/records/circle'
import { computed, shallowRef, watch, watchEffect } from 'vue'
import { attentionForum, getForumPostsList } from '@/apis/circle'
import { isRejection, RequestError } from '@/apis/http'
import { usePosts } from '@/components/posts/usePosts'
import { useAction, usePageTimeout } from '@/composables'
import { onLogin } from '@/composables/useRequest'
import { back, relaunch, setTitle, usePage } from '@/navigation'
import { CIRCLE_PAGE } from '@/services/posts/post'
import { requireLoginAndPhone } from '@/store/gate'
import { colorRGBtoHex } from '@/utils/numbers'

/**
 * Red, green and blue of the title bar until the forum's own colour is known. Its buttons are white, so it can't be white.
 */
const DEFAULT_COLOUR = '16,157,201'
/** The page closes after this time, so that the user can read the server's message. */
const READING_MS = 1500

/** A forum with its posts. */
export function useForum() {
  const page = usePage()
  const runLater = usePageTimeout()
  const forumId = Number(page.query.id) || 0
  const posts = usePosts((request) => getForumPostsList({ forumId, ...request }))
  // For guests, the server leaves out what depends on the user: likes, follows and moderators' rights.
  onLogin(() => posts.reload())
  const header = computed(() => posts.forum.value && { ...posts.forum.value, ...posts.viewer.value })
  const colour = computed(() => colorRGBtoHex(`rgb(${header.value?.backgroundColor || DEFAULT_COLOUR})`))

  watchEffect(() => {
    setTitle(header.value?.forumName ?? '', page)
    page.options.navigationBarBackgroundColor = colour.value
  })

  watch(posts.error, (error) => {
    const isForumGone = isRejection(error) && error.code !== CIRCLE_ERROR.FEED_FAILED
    if (isForumGone && !header.value) runLater(READING_MS, () => back())
  })

  const isFollowing = shallowRef(false)
  watch(header, (newHeader) => {
    isFollowing.value = Boolean(newHeader?.isAttention)
  })
  const toggleFollowing = useAction(async () => {
    if (!requireLoginAndPhone()) return
    const willFollow = !isFollowing.value
    try {
      await attentionForum({ forumId, isAttention: willFollow ? 1 : 2 })
    } catch (error) {
      const isForumGone = error instanceof RequestError && error.code === CIRCLE_ERROR.GONE_FOR_GOOD
      if (isForumGone) runLater(READING_MS, () => relaunch(CIRCLE_PAGE))
      throw error
    }
    isFollowing.value = willFollow
    // The response to a request from before the tap would undo the change.
    if (posts.isFetching.value) void posts.reload()
  })

  return { forumId, posts, header, colour, isFollowing, toggleFollowing }
}
