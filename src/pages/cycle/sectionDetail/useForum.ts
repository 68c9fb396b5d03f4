import { computed, shallowRef, watch, watchEffect } from 'vue'
import { attentionForum, getForumPostsList } from '@/apis/circle'
import { isRefusal, RequestError } from '@/apis/http'
import { usePosts } from '@/components/posts/usePosts'
import { useAction, useLater } from '@/habits'
import { onceLoggedIn } from '@/habits/useRecord'
import { back, relaunch, setTitle, usePage } from '@/navigation'
import { CIRCLE_CODE, CIRCLE_PAGE } from '@/services/posts/post'
import { passGate } from '@/store/gate'
import { colorRGBtoHex } from '@/utils/numbers'

/** The bar's buttons are white, so it needs a colour before the forum has told its own. */
const PLAIN_COLOUR = '16,157,201'

export function useForum() {
  const page = usePage()
  const later = useLater()
  const forumId = Number(page.query.id) || 0
  const posts = usePosts((asked) => getForumPostsList({ forumId, ...asked }))
  // A guest was told nothing of their own likes, follows and rights.
  onceLoggedIn(() => posts.reload())
  const header = computed(() => posts.forum.value && { ...posts.forum.value, ...posts.viewer.value })
  const colour = computed(() => colorRGBtoHex(`rgb(${header.value?.backgroundColor || PLAIN_COLOUR})`))

  watchEffect(() => {
    setTitle(header.value?.forumName ?? '', page)
    page.options.navigationBarBackgroundColor = colour.value
  })

  watch(posts.failure, (error) => {
    const refused = isRefusal(error) && error.code !== CIRCLE_CODE.FEED_FAILED
    if (refused && !header.value) later(1500, () => back())
  })

  const following = shallowRef(false)
  watch(header, (now) => (following.value = Boolean(now?.isAttention)))
  const follow = useAction(async () => {
    if (!passGate()) return
    const wanted = !following.value
    try {
      await attentionForum({ forumId, isAttention: wanted ? 1 : 2 })
      following.value = wanted
      if (posts.busy.value) void posts.reload() // what is on its way was asked for earlier
    } catch (error) {
      if (error instanceof RequestError && error.code === CIRCLE_CODE.GONE_FOR_GOOD)
        later(1500, () => relaunch(CIRCLE_PAGE))
      throw error
    }
  })

  return { forumId, posts, header, colour, following, follow }
}
