import { ref, shallowRef } from 'vue'
import { onReturn, onShow, usePage } from '@/navigation'
import { updateCircleTab } from '@/services/circleTab'
import { takeInitialVideo } from '@/services/shortVideos'
import { setPromoter } from '@/services/promotion'
import { openFavorite, useGridFavorites } from './favorites'
import type { InitialComment } from './pager/useCommentSheet'
import { useRecommendedVideos } from './useRecommendedVideos'
import { useResetOnUserChange } from './useResetOnUserChange'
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
  // If a shared link has opened the page, the user follows whoever has shared it.
  setPromoter(usePage().query.promoteId)

  const { videoId, comment, isFromSearch } = takeStartingPoint()
  /** The server puts this video first, until the user selects a category. */
  let firstVideoId = videoId
  /** The comment to which a notification leads. It opens once its video has loaded. */
  const initialComment = shallowRef(comment)

  const tab = ref<FeedTab>('recommended')
  const category = ref(ALL_CATEGORIES)
  const getFilter = () => ({
    code: category.value === ALL_CATEGORIES ? undefined : category.value,
    videoType: highlights?.videoType,
  })
  const getRecommendedFilter = () => ({
    ...getFilter(),
    activityId: highlights?.activityId,
    videoId: firstVideoId,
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
    category.value = code
    if (tab.value === 'recommended') {
      firstVideoId = undefined // It may not belong to the category.
      initialComment.value = undefined
    }
    const list = getVisibleList()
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
 * Returns the video with which the page starts: the one that another page has stored for it, or the one in a shared
 * link. `comment` is set if a notification about a comment has led here.
 */
function takeStartingPoint(): { videoId?: number; comment?: InitialComment; isFromSearch?: boolean } {
  const { videoId, commentId, replyId, isFromSearch } = takeInitialVideo()
  if (videoId) return { videoId, comment: commentId ? { videoId, commentId, replyId } : undefined, isFromSearch }
  const linkedVideoId = Number(usePage().query.vId)
  return { videoId: linkedVideoId > 0 ? linkedVideoId : undefined }
}
