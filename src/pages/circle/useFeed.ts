import { computed, shallowRef, watch } from 'vue'
import { usePosts } from '@/components/posts/usePosts'
import { useRequest } from '@/composables'
import { onReturn, push } from '@/navigation'
import { requireLoginAndPhone } from '@/store/gate'
import { getUserId } from '@/store/session'
import { FEEDS, type FeedName, type ForumWithPicture, type TabName } from './feeds'

/** The posts and forums under the selected tab of the circle. */
export function useFeed() {
  const selectedTab = shallowRef<FeedName>('newest')

  const loadForums = () => FEEDS[selectedTab.value].loadForums()
  const forumsRequest = useRequest<ForumWithPicture[]>(loadForums, { immediate: false })
  const forums = computed(() => forumsRequest.data.value ?? [])
  // The user may have followed a forum on the forum's own page.
  onReturn(() => forumsRequest.reload())

  function loadPostsAndForums(pageRequest: { currentPage: number; pageSize: number }, feedName: FeedName) {
    // The forums are loaded whenever the posts start again from the first page, such as after a pull to refresh.
    if (pageRequest.currentPage === 1) void forumsRequest.reload()
    return FEEDS[feedName].loadPosts(pageRequest)
  }
  const posts = usePosts(loadPostsAndForums, { getFilter: () => selectedTab.value })

  function showFeed(feedName: FeedName) {
    selectedTab.value = feedName
    forumsRequest.reset()
    void posts.reload({ clear: true, scrollToTop: true })
  }
  // Likes, follows and moderators' rights are different for each user. After a logout, the tab may not be open to
  // guests, so the page returns to its first tab.
  watch(getUserId, () => showFeed('newest'))

  function selectTab(tab: TabName) {
    // This comes first, so that guests are also asked to log in when they tap the selected tab.
    const allowIosGuestBrowse = tab !== 'followed'
    if (!requireLoginAndPhone({ allowIosGuestBrowse })) return
    if (tab === selectedTab.value) return
    if (tab === 'rankings') void push('pages/cycle/listFocus/ListFocus')
    else showFeed(tab)
  }

  /**
   * What the server says about the current user. Right after a login, the latest response may still be about the
   * previous user, and is ignored.
   */
  const viewer = computed(() => {
    const latestViewer = posts.viewer.value
    // A response without an id can only be about the current user.
    const isCurrentUser = !latestViewer?.userId || latestViewer.userId === getUserId()
    return isCurrentUser ? latestViewer : undefined
  })

  // `isFetching` is true from the start, so its first change is the end of the first request.
  const isFirstLoad = shallowRef(true)
  function endFirstLoad() {
    isFirstLoad.value = false
  }
  watch(posts.isFetching, endFirstLoad, { once: true })

  /** False while the followed forums are still loading, and if they can't be loaded. */
  const followsNoForum = computed(() => selectedTab.value === 'followed' && forumsRequest.data.value?.length === 0)

  return { selectedTab, posts, viewer, forums, isFirstLoad, followsNoForum, selectTab }
}
