import { ref, shallowRef } from 'vue'
import { onReturn, onShow, usePage } from '@/navigation'
import { takeInitialVideo } from '@/services/content'
import { circleOpen } from '@/services/launch'
import { setPromoteId } from '@/services/promotion'
import { onLoginEnd, userId } from '@/store/session'
import type { InitialComment } from './comments/useComments'
import { openFavourite, useGridFavourites, useRecommendedVideos, type VideoFilter } from './lists'
import { useVideoPage } from './useDarkPage'
import type { Video } from './video'

type FeedTab = 'favourites' | 'recommended'
export const FEED_TABS = [
  { value: 'favourites', label: '收藏' },
  { value: 'recommended', label: '推荐' },
] as const
export const ALL_CATEGORIES = 0

/**
 * The two tabs of a page with short videos: the recommended ones, and the user's favourites. With `highlights`, both contain
 * the highlights of one class.
 */
export function useFeed(highlights?: { activityId: string; videoType: number }) {
  const { videoId, commentId, replyId, isSearch } = takeInitialVideo()
  const page = usePage()
  const { vId, promoteId } = page.query
  setPromoteId(promoteId)

  const sharedVideoId = Number(vId) > 0 ? Number(vId) : undefined
  /** The recommended videos start with this one, until the user chooses a category. */
  let initialVideoId = videoId ?? sharedVideoId
  /** The comments open at this one when the first video appears. */
  const initialComment = shallowRef<InitialComment>()
  if (videoId && commentId) initialComment.value = { videoId, commentId, replyId }

  const tab = ref<FeedTab>('recommended')
  const category = ref(ALL_CATEGORIES)
  const getFilter = (): VideoFilter => ({
    code: category.value || undefined,
    videoType: highlights?.videoType,
  })
  const recommended = useRecommendedVideos(() => ({ ...getFilter(), ...highlights, videoId: initialVideoId }), isSearch)
  const favourites = useGridFavourites(getFilter)
  const getVisibleList = () => (tab.value === 'favourites' ? favourites : recommended)

  async function chooseTab(newTab: FeedTab) {
    tab.value = newTab
    category.value = ALL_CATEGORIES
    initialComment.value = undefined
    await getVisibleList().reload({ clear: true })
  }

  /** Returns whether the category's videos could be loaded. */
  async function chooseCategory(code: number): Promise<boolean> {
    const list = getVisibleList()
    category.value = code
    if (list === recommended) {
      initialVideoId = undefined
      initialComment.value = undefined
    }
    await list.reload({ clear: true })
    return !list.errorMessage.value
  }

  let lastUserId = userId()
  /** Reloads the feed if it still shows the favourites and likes of another user. Returns whether that was so. */
  function resetForOtherUser(): boolean {
    const previousUserId = lastUserId
    lastUserId = userId()
    const isOtherUser = previousUserId !== undefined && previousUserId !== lastUserId
    if (isOtherUser) void chooseTab('recommended')
    return isOtherUser
  }

  useVideoPage()
  onShow(circleOpen)
  onReturn(() => {
    const wasReset = resetForOtherUser()
    if (!wasReset && tab.value === 'favourites') void favourites.reload()
  })
  // On iOS, the page stays open when the login ends. If the login page covers it a moment later, the same user may log in
  // again, so the feed is only reset on the return.
  onLoginEnd(() =>
    setTimeout(() => {
      if (page.view.isVisible) resetForOtherUser()
    }),
  )

  return {
    tab,
    category,
    recommended,
    favourites,
    initialComment,
    chooseTab,
    chooseCategory,
    openFavourite: (video: Video) => openFavourite(video, favourites.rows.value, getFilter()),
  }
}
export type Feed = ReturnType<typeof useFeed>
