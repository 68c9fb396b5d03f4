import { ref, shallowRef } from 'vue'
import { onReturn, onShow, usePage } from '@/navigation'
import { circleOpen as updateCircleTab } from '@/services/circleTab'
import { takeInitialVideo } from '@/services/shortVideos'
import { setPromoteId } from '@/services/promotion'
import { onLoginEnd, getUserId } from '@/store/session'
import { openFavorite, useGridFavorites } from './favorites'
import type { InitialComment } from './pager/useCommentSheet'
import { useRecommendedVideos } from './useRecommendedVideos'
import { useVideoPage } from './useVideoPage'
import type { Video } from './video'

export const FEED_TABS = [
  { value: 'favorites', label: '收藏' },
  { value: 'recommended', label: '推荐' },
] as const
type FeedTab = (typeof FEED_TABS)[number]['value']
export const ALL_CATEGORIES = 0

/**
 * The state of a page with two lists of short videos: the recommended ones, and the user's favorites. With
 * `highlights`, the page recommends the highlights of one class. The favorites are then the user's favorite highlights
 * of all classes.
 */
export function useFeed(highlights?: { activityId: string; videoType: number }) {
  const { videoId, commentId, replyId, isFromSearch } = takeInitialVideo()
  const { vId, promoteId } = usePage().query
  setPromoteId(promoteId)

  const sharedVideoId = Number(vId) > 0 ? Number(vId) : undefined
  /** The recommended videos start with this one, until the user filters them by category. */
  let initialVideoId = videoId ?? sharedVideoId
  /** The comment to which a notification leads. It opens once its video has loaded. */
  const initialComment = shallowRef<InitialComment>()
  if (videoId && commentId) initialComment.value = { videoId, commentId, replyId }

  const tab = ref<FeedTab>('recommended')
  const category = ref(ALL_CATEGORIES)
  const getFilter = () => ({
    code: category.value === ALL_CATEGORIES ? undefined : category.value,
    videoType: highlights?.videoType,
  })
  const getRecommendedFilter = () => ({
    ...getFilter(),
    activityId: highlights?.activityId,
    videoId: initialVideoId,
  })
  const recommended = useRecommendedVideos(getRecommendedFilter, isFromSearch)
  const favorites = useGridFavorites(getFilter)
  const getVisibleList = () => (tab.value === 'favorites' ? favorites : recommended)

  async function selectTab(newTab: FeedTab) {
    tab.value = newTab
    category.value = ALL_CATEGORIES
    initialComment.value = undefined
    await getVisibleList().reload({ clear: true })
  }

  /** Returns whether the category's videos could be loaded. */
  async function selectCategory(code: number): Promise<boolean> {
    const list = getVisibleList()
    category.value = code
    if (list === recommended) {
      initialVideoId = undefined
      initialComment.value = undefined
    }
    await list.reload({ clear: true })
    return !list.errorMessage.value
  }

  useVideoPage()
  onShow(updateCircleTab)
  const resetIfUserChanged = useResetOnUserChange(() => selectTab('recommended'))
  onReturn(() => {
    const wasReset = resetIfUserChanged()
    // The user may have removed favorites on the page that plays them.
    if (!wasReset && tab.value === 'favorites') void favorites.reload()
  })

  return {
    tab,
    category,
    recommended,
    favorites,
    initialComment,
    selectTab,
    selectCategory,
    openFavorite: (video: Video) => openFavorite(video, favorites.rows.value, getFilter()),
  }
}
export type Feed = ReturnType<typeof useFeed>

/**
 * Calls `reset` if the page still shows the favorites and likes of another user. Call the returned function when the
 * user returns to the page. It returns whether it has called `reset`.
 */
function useResetOnUserChange(reset: () => unknown) {
  const { view } = usePage()
  let lastUserId = getUserId()

  function resetIfUserChanged(): boolean {
    const previousUserId = lastUserId
    lastUserId = getUserId()
    const wasGuest = previousUserId === undefined
    // When a guest logs in, the videos stay.
    const hasUserChanged = !wasGuest && previousUserId !== lastUserId
    if (hasUserChanged) reset()
    return hasUserChanged
  }

  // When a login ends, the login page normally opens. The same user may log in again there, so nothing is reset before
  // they return. But on iOS, guests may use this page, so it can also stay on screen. After the timeout, it is clear
  // which of the two has happened.
  onLoginEnd(() =>
    setTimeout(() => {
      if (view.isVisible) resetIfUserChanged()
    }),
  )
  return resetIfUserChanged
}
