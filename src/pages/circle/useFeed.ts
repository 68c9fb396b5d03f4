import { computed, shallowRef, watch } from 'vue'
import { usePosts } from '@/components/posts/usePosts'
import { useRequest } from '@/composables'
import { onReturn, push } from '@/navigation'
import { requireLoginAndPhone } from '@/store/gate'
import { userId } from '@/store/session'
import { FEEDS, type FeedName, type ForumWithPicture, type TabName } from './feeds'

/** The selected tab of the circle, with its posts and forums. */
export function useFeed() {
  const selectedTab = shallowRef<FeedName>('newest')

  const forumsRequest = useRequest<ForumWithPicture[]>(() => FEEDS[selectedTab.value].loadForums(), {
    immediate: false,
  })
  const forums = computed(() => forumsRequest.data.value ?? [])
  onReturn(forumsRequest.reload)

  function loadPosts(page: { currentPage: number; pageSize: number }, feedName: FeedName) {
    if (page.currentPage === 1) void forumsRequest.reload()
    return FEEDS[feedName].loadPosts(page)
  }
  const posts = usePosts(loadPosts, { filter: () => selectedTab.value })

  function showFeed(feedName: FeedName) {
    selectedTab.value = feedName
    forumsRequest.reset()
    void posts.reload({ clear: true, scrollToTop: true })
  }
  // Likes, follows and moderators' rights are different for each user.
  watch(userId, () => showFeed('newest'))

  function selectTab(tab: TabName) {
    const mayGuestsOpen = tab !== 'followed'
    if (!requireLoginAndPhone({ allowIosGuestBrowse: mayGuestsOpen }) || tab === selectedTab.value) return
    if (tab === 'rankings') void push('pages/cycle/listFocus/ListFocus')
    else showFeed(tab)
  }

  /** The current user, as the circle knows them. After a login, the latest response may still describe the previous user. */
  const viewer = computed(() => {
    const responseViewer = posts.viewer.value
    const isCurrentUser = (responseViewer?.userId ?? userId()) === userId()
    return isCurrentUser ? responseViewer : undefined
  })

  /** Until the first response, or the first error. */
  const isFirstLoad = shallowRef(true)
  watch(
    posts.isFetching,
    () => {
      isFirstLoad.value = false
    },
    { once: true },
  )

  const followsNoForum = computed(() => selectedTab.value === 'followed' && !forums.value.length)

  return { selectedTab, posts, viewer, forums, isFirstLoad, followsNoForum, selectTab }
}
