import { computed, shallowRef, watch } from 'vue'
import { usePosts } from '@/components/posts/usePosts'
import { useRequest } from '@/composables'
import { onReturn, push } from '@/navigation'
import { requireLoginAndPhoneNumber } from '@/store/gate'
import { getUserId, isLoggedIn } from '@/store/session'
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
    // `PostList` also reloads the posts by itself, for example after a pull to refresh. Each reload begins with the
    // first page, and the forums above the posts have to reload with it.
    if (pageRequest.currentPage === 1) void forumsRequest.reload()
    return FEEDS[feedName].loadPosts(pageRequest)
  }
  const posts = usePosts(loadPostsAndForums, { getFilter: () => selectedTab.value })

  function showFeed(feedName: FeedName) {
    selectedTab.value = feedName
    forumsRequest.reset()
    void posts.reload({ clear: true, scrollToTop: true })
  }
  watch(isLoggedIn, (isLoggedInNow) => {
    if (isLoggedInNow) {
      // What was loaded for a guest lacks the user's likes and rights. The user keeps their place in the list.
      void posts.reload()
    } else {
      showFeed('newest') // The selected tab may not be open to guests.
    }
  })

  function selectTab(tab: TabName) {
    const allowIosGuestBrowse = tab !== 'followed' // Guests follow nobody.
    // This comes first, so that it also applies to a tap on the selected tab.
    if (!requireLoginAndPhoneNumber({ allowIosGuestBrowse })) return
    if (tab === selectedTab.value) return
    if (tab === 'rankings') void push('pages/cycle/listFocus/ListFocus')
    else showFeed(tab)
  }

  /** What the server says about the current user. */
  const viewer = computed(() => {
    const latestViewer = posts.viewer.value
    // Until the posts have been reloaded after a login, the latest response is about the previous user.
    const isAboutPreviousUser = latestViewer?.userId && latestViewer.userId !== getUserId()
    return isAboutPreviousUser ? undefined : latestViewer
  })

  // `isFetching` is true from the start, so its first change is the end of the first request.
  const isFirstLoad = shallowRef(true)
  function endFirstLoad() {
    isFirstLoad.value = false
  }
  watch(posts.isFetching, endFirstLoad, { once: true })

  /**
   * Whether the user has opened the tab of the followed posts, but follows no forum. False until the forums have
   * loaded.
   */
  const followsNoForum = computed(() => selectedTab.value === 'followed' && forumsRequest.data.value?.length === 0)

  return { selectedTab, posts, viewer, forums, isFirstLoad, followsNoForum, selectTab }
}
