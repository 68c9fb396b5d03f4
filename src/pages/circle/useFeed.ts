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
  const strip = useRecord<StripForum[]>(() => FEEDS[tab.value].forums(), { now: false })
  const forums = computed(() => strip.data.value ?? [])
  function ask(page: { currentPage: number; pageSize: number }, name: FeedName) {
    if (page.currentPage === 1) void strip.reload()
    return FEEDS[name].posts(page)
  }
  const posts = usePosts(ask, { filter: () => tab.value })
  onReturn(strip.reload)

  function show(name: FeedName) {
    tab.value = name
    strip.forget()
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
