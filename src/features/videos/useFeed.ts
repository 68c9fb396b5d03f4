import { ref, shallowRef } from 'vue'
import { onReturn, onShow, usePage } from '@/navigation'
import { circleOpen } from '@/services/circleTab'
import { takeInitialVideo } from '@/services/shortVideos'
import { setPromoteId } from '@/services/promotion'
import { onLoginEnd, getUserId } from '@/store/session'
import { openFavorite, useGridFavorites } from './favorites'
import type { InitialComment } from './pager/useCommentSheet'
import { useRecommendedVideos } from './useRecommendedVideos'
import { useVideoPage } from './useDarkPage'
import type { VideoFilter } from './useVideoList'
import type { Video } from './video'

type FeedTab = 'favorites' | 'recommended'
export const FEED_TABS = [
  { value: 'favorites', label: '收藏' },
  { value: 'recommended', label: '推荐' },
] as const
export const ALL_CATEGORIES = 0

/**
 * A page with two lists of short videos: the recommended ones, and the user's favorites. With `highlights`, both contain only
 * the highlights of one class.
 */
export function useFeed(highlights?: { activityId: string; videoType: number }) {
  const { videoId, commentId, replyId, isSearch } = takeInitialVideo()
  const { vId, promoteId } = usePage().query
  setPromoteId(promoteId)

  const sharedVideoId = Number(vId) > 0 ? Number(vId) : undefined
  /** The recommended videos start with this one, until the user selects a category. */
  let initialVideoId = videoId ?? sharedVideoId
  /** When the first video appears, its comments open at this one. */
  const initialComment = shallowRef<InitialComment>()
  if (videoId && commentId) initialComment.value = { videoId, commentId, replyId }

  const tab = ref<FeedTab>('recommended')
  const category = ref(ALL_CATEGORIES)
  const getFilter = (): VideoFilter => ({
    code: category.value || undefined,
    videoType: highlights?.videoType,
  })
  const recommended = useRecommendedVideos(() => ({ ...getFilter(), ...highlights, videoId: initialVideoId }), isSearch)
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
  onShow(circleOpen) // Shows or hides the tab of the learning circle.
  const resetForOtherUser = useResetForOtherUser(() => selectTab('recommended'))
  onReturn(() => {
    const wasReset = resetForOtherUser()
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
 * Calls `reset` if the page still shows the favorites and likes of another user. Call the returned function when the user
 * returns to the page. It returns whether it has called `reset`.
 */
function useResetForOtherUser(reset: () => unknown) {
  const { view } = usePage()
  let lastUserId = getUserId()

  function resetForOtherUser(): boolean {
    const previousUserId = lastUserId
    lastUserId = getUserId()
    const isOtherUser = previousUserId !== undefined && previousUserId !== lastUserId
    if (isOtherUser) reset()
    return isOtherUser
  }

  // On iOS, the page can stay open for a guest when the login ends. The timeout lets the login page open first. If it does, the
  // page isn't reset yet, because the same user may log in again.
  onLoginEnd(() =>
    setTimeout(() => {
      if (view.isVisible) resetForOtherUser()
    }),
  )
  return resetForOtherUser
}
