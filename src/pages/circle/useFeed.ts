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
  onReturn(forumsRequest.reload)

  function loadPosts(page: { currentPage: number; pageSize: number }, feedName: FeedName) {
    // The forums load at the same time as the first page of posts, which doesn't wait for them.
    if (page.currentPage === 1) void forumsRequest.reload()
    return FEEDS[feedName].loadPosts(page)
  }
  const posts = usePosts(loadPosts, { getFilter: () => selectedTab.value })

  function showFeed(feedName: FeedName) {
    selectedTab.value = feedName
    forumsRequest.reset()
    void posts.reload({ clear: true, scrollToTop: true })
  }
  // Likes, follows and moderators' rights are different for each user.
  watch(getUserId, () => showFeed('newest'))

  function selectTab(tab: TabName) {
    const mayGuestsOpen = tab !== 'followed'
    if (!requireLoginAndPhone({ allowIosGuestBrowse: mayGuestsOpen }) || tab === selectedTab.value) return
    if (tab === 'rankings') void push('pages/cycle/listFocus/ListFocus')
    else showFeed(tab)
  }

  /**
   * What the latest response says about the current user. After a login, that response may still be about the previous
   * user: then it is left out.
   */
  const viewer = computed(() => {
    const responseViewer = posts.viewer.value
    const isCurrentUser = (responseViewer?.userId ?? getUserId()) === getUserId()
    return isCurrentUser ? responseViewer : undefined
  })

  // The posts are being fetched from the start. So the first change means that the first request has succeeded or
  // failed.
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
