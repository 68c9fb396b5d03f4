import { computed, shallowRef, watch } from 'vue'
import { usePosts } from '@/components/posts/usePosts'
import { useRecord } from '@/habits'
import { onReturn, push } from '@/navigation'
import { passGate } from '@/store/gate'
import { userId } from '@/store/session'
import { FEEDS, type FeedName, type StripForum, type TabName } from './feeds'

/** The open tab with its posts and its strip of forums. */
export function useFeed() {
  const tab = shallowRef<FeedName>('newest')
  const posts = usePosts((page, name: FeedName) => FEEDS[name].posts(page), { filter: () => tab.value })
  const strip = useRecord<StripForum[]>(() => FEEDS[tab.value].forums())
  const forums = computed(() => strip.data.value ?? [])
  onReturn(strip.reload)

  function show(name: FeedName) {
    tab.value = name
    strip.forget()
    void strip.reload()
    void posts.reload({ clear: true, toTop: true })
  }
  // Likes, rights and follows are the viewer's own.
  watch(userId, () => show('newest'))
  /** The last answer may still be for the member before. */
  const viewer = computed(() =>
    (posts.viewer.value?.userId ?? userId()) === userId() ? posts.viewer.value : undefined,
  )

  function choose(name: TabName) {
    if (!passGate({ allowIosGuestBrowse: name !== 'followed' }) || name === tab.value) return
    if (name === 'boards') void push('pages/cycle/listFocus/ListFocus')
    else show(name)
  }

  /** Until the first page has come, or failed to. */
  const starting = shallowRef(true)
  watch(posts.busy, () => (starting.value = false), { once: true })

  const followsNothing = computed(() => tab.value === 'followed' && !forums.value.length)

  return { tab, posts, viewer, forums, starting, followsNothing, choose }
}
